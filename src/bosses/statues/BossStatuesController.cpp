/*
 * Holds the statues together as one boss. On creation it listens for each statue's death, counts
 * the living and turns hop heights and times into launch speeds and gravities; at the start it
 * hands out the level data. The patterns read its centre and speeds, set its overrides, and check
 * NumLivingStatues before they run.
 */
#include "bosses/statues/BossStatuesController.h"

#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "items/active/SilencerInstance.h"
#include "run/EncounterTrackable.h"
#include "run/GameStatsManager.h"
#include "run/TombrelFlags.h"
#include "world/games/TurboModeController.h"

CLASS(BossStatuesController, OrvikBehaviour, allStatues, levelData0, levelData1, levelData2, levelData3, groundedTime,
      moveSpeed, transitionMoveSpeed, moveHopHeight, moveHopTime, attackHopHeight, attackHopTime);

void BossStatuesController::WhenCreated() {
    for (BossStatueController* statue : allStatues)
        statue->healthHaver()->OnPreDeath.Add<&BossStatuesController::OnStatueDeath>(this);
    NumLivingStatues = static_cast<int>(allStatues.size());
    bulletBank()->CollidesWithEnemies = false;
    FindPatternCenter();
    // A hop of height h and time t needs speed 4h/t and gravity -8h/(t*t). With 1.5 and 0.33 that
    // is about 18.2 and -110: the speed is zero after 0.165 s, at height 1.5. Both times must be
    // above zero.
    MoveHopSpeed = 4 * moveHopHeight / moveHopTime;
    MoveGravity = -MoveHopSpeed / (moveHopTime / 2);
    AttackHopSpeed = 4 * attackHopHeight / attackHopTime;
    AttackGravity = -AttackHopSpeed / (attackHopTime / 2);
    moveSpeed = TurboModeController::MaybeModifyEnemyMovementSpeed(moveSpeed);
}

void BossStatuesController::WhenStarted() {
    FindPatternCenter();
    const std::array levels{&levelData0, &levelData1, &levelData2, &levelData3};
    // With fewer than four statues none gets level data; a fifth would get none either.
    if (allStatues.size() < levels.size()) return;
    for (size_t i = 0; i < levels.size(); ++i) allStatues[i]->SetLevelData(*levels[i]);
}

void BossStatuesController::FindPatternCenter() {
    const DungeonPlaceableBehaviour* placed = dungeonPlaceable();
    const Vector2 size = placed ? Vector2(placed->GetWidth(), placed->GetHeight()) : Vector2();
    m_patternCenter = Vector2(transform()->Position()) + size / 2;
}

void BossStatuesController::OnStatueDeath(Vector2) {
    for (BossStatueController* statue : allStatues)
        if (statue && statue->healthHaver()->IsAlive()) statue->LevelUp();
    // The encounter and the flag wait for the last death.
    if (--NumLivingStatues > 0) return;
    if (encounterTrackable()) encounterTrackable()->HandleEncounter();
    GameStatsManager::Instance()->SetFlag(TombrelFlags::BOSSKILLED_STATUES, true);
}

void BossStatuesController::ClearBullets(Vector2 centerPoint, float expandSpeed, float maxRadius) {
    StartRoutine(HandleSilence(centerPoint, expandSpeed, maxRadius));
}

Routine BossStatuesController::HandleSilence(Vector2 centerPoint, float expandSpeed, float maxRadius) {
    for (float radius = 0; radius < maxRadius;) {
        // The radius grows before the clearing, so the last pass may reach a little past
        // maxRadius. expandSpeed must be positive for the loop to end.
        radius += expandSpeed * Time::DeltaTime();
        SilencerInstance::DestroyBulletsInRange(centerPoint, radius, true, false);
        co_await NextFrame();
    }
}
