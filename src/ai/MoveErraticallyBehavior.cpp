#include "ai/MoveErraticallyBehavior.h"

CLASS(MoveErraticallyBehavior, MovementBehaviorBase, PathInterval, PointReachedPauseTime, PreventFiringWhileMoving,
      InitialDelay, StayOnScreen, AvoidTarget, UseTargetsRoom);

void MoveErraticallyBehavior::Start() { NotBuiltYet(); }
void MoveErraticallyBehavior::Upkeep() { NotBuiltYet(); }
BehaviorResult MoveErraticallyBehavior::Update() { return NotBuiltYet(); }
