#include "ai/RangedMovementBehavior.h"

CLASS(RangedMovementBehavior, MovementBehaviorBase, SpecifyRange, MinActiveRange, MaxActiveRange);

bool RangedMovementBehavior::InRange() const { return NotBuiltYet(); }
