/*
 * Six door methods that each hand straight to NotBuiltYet, without reading the room, plate or flag
 * they are given or changing the seal themselves.
 */
#include "dungeon/DungeonDoorController.h"

void DungeonDoorController::SetIsSealed(bool value) { NotBuiltYet(); }
void DungeonDoorController::DoSeal(RoomHandler* sourceRoom) { NotBuiltYet(); }
void DungeonDoorController::DoUnseal(RoomHandler* sourceRoom) { NotBuiltYet(); }
void DungeonDoorController::UnsealInternal(bool needSendNet) { NotBuiltYet(); }
void DungeonDoorController::AssignPressurePlate(PressurePlate* source) { NotBuiltYet(); }
void DungeonDoorController::SealInternal() { NotBuiltYet(); }
