#include "world/quests/AncientPistolController.h"

#include "dungeon/rooms/RoomHandler.h"
#include "text/TalkDoerLite.h"

CLASS(AncientPistolController, OrvikBehaviour);

void AncientPistolController::ConfigureOnPlacement(RoomHandler* room) {
    StartRoutine(HandleDelayedInitialization(room));
}

// It goes along with the players, so it belongs to no room.
Routine AncientPistolController::HandleDelayedInitialization(Ref<RoomHandler> room) {
    co_await NextFrame();
    room->TransferInteractableOwnershipToDungeon(talkDoer());
    transform()->SetParent(nullptr);  // else it would sleep as soon as they have left this one
    const auto& rooms = room->injectionFrameData;
    if (rooms.size() > 1) RoomSequence.assign(rooms.begin() + 1, rooms.end());
    RoomSequenceEnemies.assign(RoomSequence.size(), true);
    if (RoomSequence.empty())
        Log::Error("Failed to initialize Ancient Pistol1");
    else
        RoomSequenceEnemies.back() = false;
}
