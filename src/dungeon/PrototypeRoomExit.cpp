/*
 * Names the fields of a room's exit for the CLASS macro and holds its three point queries. Of
 * these, a const exit can be asked for GetExitAttachPoint alone.
 */
#include "dungeon/PrototypeRoomExit.h"

CLASS(PrototypeRoomExit, Object, exitDirection, exitType, exitGroup, containsDoor, specifiedDoor, exitLength,
      containedCells);

IntVector2 PrototypeRoomExit::GetExitAttachPoint() const { return NotBuiltYet(); }
IntVector2 PrototypeRoomExit::GetExitOrigin(int TotalExitLength) { return NotBuiltYet(); }
IntVector2 PrototypeRoomExit::GetHalfExitAttachPoint(int TotalExitLength) { return NotBuiltYet(); }
