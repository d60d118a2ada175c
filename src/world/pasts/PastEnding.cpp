/*
 * Records a won past and plays its ending. RecordVictory stores the flags and the count, then
 * calls EndRun itself, so a caller needs only one of the two. Close runs Freeze and then
 * RollCredits, which can also be awaited one by one. The director object is the key of the time
 * stop, and its position stands in if there is no leading player.
 */
#include "world/pasts/PastEnding.h"

#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "core/shown/Book.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/CharacterSpecificTombrelFlags.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/RunEvents.h"
#include "run/StaticReferenceManager.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "run/WhoPlays.h"
#include "view/Pixelator.h"
#include "world/debris/DebrisObject.h"
#include "world/pasts/ConvictPastController.h"
#include "world/pasts/TimeTubeCreditsController.h"

void PastEnding::EndRun() {
    Book::RecordVictory();
    // Whoever no longer plays on is revived at the place where he lies.
    for (PlayerController* player : PlayersHere())
        if (!PlaysOn(player))
            GameManager::Instance()->StartRoutine(
                player, player->CoopResurrectInternal(player->transform()->Position(), nullptr, true, false));
}

void PastEnding::RecordVictory(PlayableCharacters hero, TombrelFlags bossKilled) {
    GameStatsManager* stats = GameStatsManager::Instance();
    stats->SetCharacterSpecificFlag(hero, CharacterSpecificTombrelFlags::KILLED_PAST, true);
    stats->RegisterStatChange(TrackedStats::TIMES_KILLED_PAST, 1);
    stats->SetFlag(bossKilled, true);
    EndRun();
}

void PastEnding::SweepFloor() {
    // Works on a copy, because destroying debris can change the shared list during the loop. A
    // piece may also vanish before its turn, hence the test.
    for (DebrisObject* debris : std::vector<Ref<DebrisObject>>(StaticReferenceManager::AllDebris.begin(),
                                                               StaticReferenceManager::AllDebris.end()))
        if (debris) debris->TriggerDestruction();
}

Routine PastEnding::Close(Ref<GameObject> director, bool flashesWhite) {
    co_await Freeze(director);
    co_await RollCredits(director, flashesWhite);
}

Routine PastEnding::Freeze(Ref<GameObject> director) {
    if (Pixelator* picture = Pixelator::Instance()) picture->FreezeFrame();
    OrvikTime::RegisterTimeScaleMultiplier(0, director);
    // Game time stands still here, so a wait in scaled time would not end. The multiplier is
    // lifted with the same key that set it.
    co_await InvariantSeconds(ConvictPastController::FREEZE_FRAME_DURATION);
    OrvikTime::ClearMultiplier(director);
}

Routine PastEnding::RollCredits(Ref<GameObject> director, bool flashesWhite, bool isPartnerLeftBehind) {
    constexpr float kFlashTime = 0.15f;
    Pixelator* picture = Pixelator::Instance();
    Ref<TimeTubeCreditsController> credits = New<TimeTubeCreditsController>();
    credits->ForceNoTimefallForCoop = isPartnerLeftBehind;
    credits->ClearDebris();
    if (flashesWhite && picture) picture->FadeToColor(kFlashTime, Color::White(), true, kFlashTime);
    const PlayerController* player = LeadingPlayer();
    Vector2 center = player ? player->sprite()->WorldCenter() : XY(director->transform()->Position());
    co_await credits->HandleTimeTubeCredits(center, false, nullptr, -1);

    while (GameManager::Instance()->IsPaused()) co_await NextFrame();
    // The level may have been left by now, and then the book stays shut.
    if (GameManager::InLevel()) Book::ShowEndOfRun(true);
    RunEvents::EndedWell(GoodEnding::PastWon);
}
