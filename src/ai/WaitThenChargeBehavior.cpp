#include "ai/WaitThenChargeBehavior.h"

CLASS(WaitThenChargeBehavior, MovementBehaviorBase, Delay);

void WaitThenChargeBehavior::Start() { NotBuiltYet(); }
void WaitThenChargeBehavior::Upkeep() { NotBuiltYet(); }
BehaviorResult WaitThenChargeBehavior::Update() { return NotBuiltYet(); }
