/*
 * Lists TrapSwitchState as the one field of the trap base; InstantiateObject() returns what
 * NotBuiltYet() gives.
 */
#include "world/TrapController.h"

CLASS(TrapController, DungeonPlaceableBehaviour, TrapSwitchState);

GameObject* TrapController::InstantiateObject(RoomHandler* targetRoom, IntVector2 location, bool deferConfiguration,
                                              int assignedPathIDx, int assignedPathStartNode) {
    return NotBuiltYet();
}
