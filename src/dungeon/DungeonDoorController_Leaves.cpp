/*
 * Five more door methods that consist of one NotBuiltYet call each and touch neither their
 * arguments nor the door's fields themselves.
 */
#include "dungeon/DungeonDoorController.h"

void DungeonDoorController::Open(bool flipped) { NotBuiltYet(); }
void DungeonDoorController::Close() { NotBuiltYet(); }
void DungeonDoorController::SetState(bool openState, bool flipped) { NotBuiltYet(); }
void DungeonDoorController::OnRigidbodyCollision(CollisionData* collision) { NotBuiltYet(); }
void DungeonDoorController::UpdateDoorDepths() { NotBuiltYet(); }
