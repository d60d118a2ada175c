#include "run/LostSession.h"

#include "net/GameNetPortal.h"
#include "net/RelayService.h"
#include "run/CommonUtil.h"
#include "run/DataCenterComponent.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/RunFloor.h"
#include "run/SavedRun.h"

bool LostSession::LeavesRunToPlayer() {
    const GameManager& game = *GameManager::Instance();
    const bool playsOn = RelayService::Instnace()->IsAlone() && !RelayService::isWaitPlayerSelect && !game.IsFoyer();
    return GameNetPortal::IsMultiplayerMode() && playsOn && !DataCenterComponent::IsWeekChallenge() &&
           !CommonUtil::IsBossRushMode(game.CurrentGameMode()) && !GameManager::HasValidMidGameSave();
}

// In the run's order. Null where he is led elsewhere, or to a plan of its own.
static const RunFloor* FindNextFloor(const GameManager& game) {
    const int next = game.NextLevelIndex();
    if (!game.InjectedLevelName.empty() || !game.InjectedFlowPath.empty() || next >= std::ssize(game.dungeonFloors))
        return nullptr;
    const RunFloor* floor = RunFloor::FindByScene(game.dungeonFloors[next]->dungeonSceneName);
    return floor && floor->Depth() > RunFloor::Current().Depth() ? floor : nullptr;
}

bool LostSession::GoOnAlone() {
    GameManager& game = *GameManager::Instance();
    const RunFloor* next = LeavesRunToPlayer() ? FindNextFloor(game) : nullptr;
    if (!next || !SavedRun::TakeFromSession(*next)) return false;
    Log::Message("The run of the lost session goes on alone");
    game.SetIsLoadingLevel(false);
    Foyer::GoesOnWithRun = true;
    GameManager::LeaveToModeSelect(false, true, false);
    return true;
}
