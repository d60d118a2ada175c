/*
 * Keeps the time of the last clean-up and moves it to now when a handler finds it longer ago than
 * its threshold. Only the boss card handlers also ask for a skipped frame, and only when their 20
 * seconds have passed.
 */
#include "run/OrvikMemory.h"

#include "bosses/common/GenericIntroDoer.h"
#include "run/GameManager.h"

namespace OrvikMemory {
float LastGcTime = 0;

void DoCollect() { LastGcTime = static_cast<float>(Time::SecondsSinceStart()); }
void MaybeDoCollect() { DoCollect(); }
bool CheckTime(float threshold) { return Time::SecondsSinceStart() - LastGcTime > threshold; }

static void CollectAfter(float threshold) {
    if (CheckTime(threshold)) MaybeDoCollect();
}

void HandleBossCardSkip() {
    if (!CheckTime(20)) return;
    MaybeDoCollect();
    GenericIntroDoer::SkipFrame = true;
}
void HandleBossCardFlashAnticipation() { HandleBossCardSkip(); }
// Seven enemies need more than 360 seconds, eight more than 240.
void HandleRoomEntered(int numOfEnemies) { CollectAfter(numOfEnemies < 8 ? 360 : 240); }
void HandleGamePaused() {
    if (GameManager::IsLocalCoop()) CollectAfter(360);
}
void HandleTeleportation() { CollectAfter(300); }
}  // namespace OrvikMemory
