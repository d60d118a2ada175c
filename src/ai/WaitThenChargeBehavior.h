#pragma once
#include "ai/MovementBehaviorBase.h"

// Waits, then runs straight to where its target was.
class WaitThenChargeBehavior : public MovementBehaviorBase {
public:
    float Delay = 0;

    void Start() override;
    void Upkeep() override;
    BehaviorResult Update() override;

private:
    float m_delayTimer = 0;
    std::optional<float> m_chargeDirection;  // once it runs
};
