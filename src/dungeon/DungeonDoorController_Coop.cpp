/*
 * Five methods of the door whose bodies are a single call to NotBuiltYet. They read no arguments,
 * and the coroutine returns what that call gives.
 */
#include "dungeon/DungeonDoorController.h"

void DungeonDoorController::Net_OpenDoor(Vector2 targetVec, bool northSouth) { NotBuiltYet(); }
void DungeonDoorController::UnsealForNet(Vector3 pos, bool haveBoss) { NotBuiltYet(); }
Routine DungeonDoorController::DoCoopArrowWhilePlayerIsNear(Ref<PlayerController> nearPlayer) { return NotBuiltYet(); }
void DungeonDoorController::HandleNetPlayers(bool flipped, bool needPull) { NotBuiltYet(); }
void DungeonDoorController::HandleCoopPlayers(bool flipped) { NotBuiltYet(); }
