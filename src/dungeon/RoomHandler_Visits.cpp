/*
 * Groups what concerns a room being seen, entered, left and teleported to or from. Each method
 * goes straight to NotBuiltYet, so no call order or shared state is set up between them.
 */
#include "dungeon/RoomHandler.h"

void RoomHandler::SetVisibility(VisibilityStatus value) { NotBuiltYet(); }

void RoomHandler::SetRevealedOnMap(bool value) { NotBuiltYet(); }

bool RoomHandler::CanTeleportFromRoom() const { return NotBuiltYet(); }

bool RoomHandler::CanTeleportToRoom() const { return NotBuiltYet(); }

void RoomHandler::PlayerEnter(PlayerController* playerEntering) { NotBuiltYet(); }

void RoomHandler::PlayerInCell(PlayerController* p, IntVector2 playerCellPosition) { NotBuiltYet(); }

void RoomHandler::PlayerExit(PlayerController* playerExiting) { NotBuiltYet(); }

void RoomHandler::OnBecameVisible(PlayerController* p) { NotBuiltYet(); }

void RoomHandler::OnBecameInvisible(PlayerController* p) { NotBuiltYet(); }

bool RoomHandler::SetRoomActive(bool active) { return NotBuiltYet(); }

void RoomHandler::OnEntered(PlayerController* p) { NotBuiltYet(); }

void RoomHandler::OnExited(PlayerController* p) { NotBuiltYet(); }

float RoomHandler::UpdateOcclusionData(PlayerController* p, float visibility, bool useFloodFill) {
    return NotBuiltYet();
}

// The player comes as a Ref here, unlike the plain pointers that the enter, exit and visibility
// methods take.
Routine RoomHandler::DeferredMarkVisibleRoomsActive(Ref<PlayerController> p) { return NotBuiltYet(); }
