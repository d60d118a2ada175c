#pragma once
#include "ai/MovementBehaviorBase.h"

// Waits, then runs straight to where its target was.
class WaitThenChargeBehavior : public MovementBehaviorBase {
public:
    float Delay = 0;

    void Start() override;
    void Upkeep() override;
    BehaviorResult Update() override;
};
