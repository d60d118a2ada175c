/*
 * Registers the room with RoomIdentifier, the one field that tells the four kinds of room apart.
 */
#include "world/BulletPastRoomController.h"

CLASS(BulletPastRoomController, Component, RoomIdentifier);

Routine BulletPastRoomController::HandleVirereIntro(Ref<Transform> bossTransform) { return NotBuiltYet(); }
Routine BulletPastRoomController::HandleVirereDeath(Ref<Transform> bossTransform) { return NotBuiltYet(); }
void BulletPastRoomController::TriggerBulletmanEnding() { NotBuiltYet(); }
