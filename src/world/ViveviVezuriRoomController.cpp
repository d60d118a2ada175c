/*
 * Registers the room controller with its base class and its two tunable numbers, the shots and the
 * bounces.
 */
#include "world/ViveviVezuriRoomController.h"

CLASS(ViveviVezuriRoomController, DungeonPlaceableBehaviour, NumberShots, NumberBounces);

void ViveviVezuriRoomController::Activate(ScriptrailFsm* sourceFsm) { NotBuiltYet(); }
void ViveviVezuriRoomController::DoHandleReward() { NotBuiltYet(); }
void ViveviVezuriRoomController::ConfigureOnPlacement(RoomHandler* room) { NotBuiltYet(); }
