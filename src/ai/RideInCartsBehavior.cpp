#include "ai/RideInCartsBehavior.h"

CLASS(RideInCartsBehavior, MovementBehaviorBase);

void RideInCartsBehavior::Upkeep() { NotBuiltYet(); }
BehaviorResult RideInCartsBehavior::Update() { return NotBuiltYet(); }
