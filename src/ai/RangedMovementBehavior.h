#pragma once
#include "ai/MovementBehaviorBase.h"

// Movement that may be limited to some distances from the target.
class RangedMovementBehavior : public MovementBehaviorBase {
public:
    bool SpecifyRange = false;
    float MinActiveRange = 0;
    float MaxActiveRange = 0;

    bool InRange() const;
};
