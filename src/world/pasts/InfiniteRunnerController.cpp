/*
 * Sends a talking character on a long walk to another room. Placing him starts a routine that, one
 * frame later, detaches him from his room and takes the last injected room as the target;
 * StartQuest does nothing until that target is set.
 */
#include "world/pasts/InfiniteRunnerController.h"

#include "ai/Pathfinder.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/fsm/ScriptrailFsm.h"
#include "text/TalkDoerLite.h"
#include "text/actions/KnownActions.h"

CLASS(InfiniteRunnerController, OrvikBehaviour);

void InfiniteRunnerController::StartQuest() {
    if (!TargetRoom) return;
    constexpr int kWholeFloor = 1000;  // others give up much earlier
    // The limit is shared by whoever looks for a path, so it is raised for this one request and
    // put back at once.
    const int usual = std::exchange(Pathfinder::MaxSteps, kWholeFloor);
    talkDoer()->PathfindToPosition(TargetRoom->GetCenterCell().ToCenterVector2());
    Pathfinder::MaxSteps = usual;
}

void InfiniteRunnerController::ConfigureOnPlacement(RoomHandler* room) {
    StartRoutine(HandleDelayedInitialization(room));
}

// He leaves his room, and goes on when the players have left it too.
Routine InfiniteRunnerController::HandleDelayedInitialization(Ref<RoomHandler> room) {
    co_await NextFrame();
    room->TransferInteractableOwnershipToDungeon(talkDoer());
    transform()->SetParent(nullptr);
    if (room->injectionFrameData.empty()) co_return;
    TargetRoom = room->injectionFrameData.back();
    // The room checks in his dialogue must ask about the same room that he runs to.
    for (const Ref<ScriptState>& state : GetDungeonFSM()->states)
        for (ScriptAction* action : state->actions)
            if (auto* check = As<CheckRoomVisited>(action)) check->targetRoom = TargetRoom;
}
