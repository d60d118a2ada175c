#pragma once
#include "ai/BehaviorBase.h"

class GameActor;

// A behaviour that chooses whom the creature fights.
class TargetBehaviorBase : public BehaviorBase {
protected:
    // Of whom it has to let go.
    static bool IsBeyondReach(const GameActor& target);
};
