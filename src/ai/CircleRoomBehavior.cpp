#include "ai/CircleRoomBehavior.h"

CLASS(CircleRoomBehavior, MovementBehaviorBase, PathInterval, Radius, Direction);

void CircleRoomBehavior::Start() { NotBuiltYet(); }
void CircleRoomBehavior::Upkeep() { NotBuiltYet(); }
BehaviorResult CircleRoomBehavior::Update() { return NotBuiltYet(); }
