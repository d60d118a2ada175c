/*
 * Groups the sealing of a room with its event handling; each method passes straight to
 * NotBuiltYet, with no state or arguments read.
 */
#include "dungeon/RoomHandler.h"

void RoomHandler::SealRoom() { NotBuiltYet(); }
void RoomHandler::UnsealRoom(bool isSnyc) { NotBuiltYet(); }
bool RoomHandler::WillSealOnEntry() const { return NotBuiltYet(); }
bool RoomHandler::UnsealConditionsMet() const { return NotBuiltYet(); }
void RoomHandler::ProcessRoomEvents(RoomEventTriggerCondition eventCondition) { NotBuiltYet(); }
void RoomHandler::HandleRoomAction(RoomEventTriggerAction action) { NotBuiltYet(); }
