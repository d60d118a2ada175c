/*
 * Hands the run of a lost session to the player who is left. LeavesRunToPlayer checks whether that
 * is possible, and GoOnAlone checks it again, takes the run over at its next floor and leaves for
 * the mode select.
 */
#include "run/LostSession.h"

#include "net/GameNetPortal.h"
#include "net/RelayService.h"
#include "run/CommonUtil.h"
#include "run/DataCenterComponent.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/RunFloor.h"
#include "run/SavedRun.h"

// In the run's order. Null where he is led elsewhere, or to a plan of its own, and where the run ends.
static const RunFloor* FindNextFloor(const GameManager& game) {
    const RunFloor& here = RunFloor::Current();
    const int next = game.NextLevelIndex();
    if (!game.InjectedLevelName.empty() || !game.InjectedFlowPath.empty() || here.Has(FloorTrait::Won) ||
        next >= std::ssize(game.dungeonFloors))
        return nullptr;
    const RunFloor* floor = RunFloor::FindByScene(game.dungeonFloors[next]->dungeonSceneName);
    // Only a deeper floor counts as next: from depth 3, one of depth 3 or 2 gives null.
    return floor && floor->Depth() > here.Depth() ? floor : nullptr;
}

bool LostSession::LeavesRunToPlayer() {
    const GameManager& game = *GameManager::Instance();
    const bool playsOn = RelayService::Instnace()->IsAlone() && !RelayService::isWaitPlayerSelect && !game.IsFoyer();
    return GameNetPortal::IsMultiplayerMode() && playsOn && !DataCenterComponent::IsWeekChallenge() &&
           !CommonUtil::IsBossRushMode(game.CurrentGameMode()) && FindNextFloor(game) &&
           !GameManager::HasValidMidGameSave();
}

bool LostSession::GoOnAlone() {
    GameManager& game = *GameManager::Instance();
    // The first check has found a next floor, so the pointer can be dereferenced here. If either
    // step fails, nothing below has happened yet.
    if (!LeavesRunToPlayer() || !SavedRun::TakeFromSession(*FindNextFloor(game))) return false;
    Log::Message("The run of the lost session goes on alone");
    game.SetIsLoadingLevel(false);
    // Set before leaving, so that it already holds when the foyer comes up.
    Foyer::GoesOnWithRun = true;
    GameManager::LeaveToModeSelect(false, true, false);
    return true;
}
