#pragma once
#include "ai/BasicAttackBehavior.h"

// The base of attacks that last for a while, and have a step in each frame.
class LongAttack : public BasicAttackBehavior {
public:
    BehaviorResult Update() override;

protected:
    // Once it is ready.
    virtual void BeginAttack() = 0;
};
