#pragma once
#include "ai/MovementBehaviorBase.h"
#include "core/IntVector2.h"

// Goes from one place to the next without a plan.
class MoveErraticallyBehavior : public MovementBehaviorBase {
public:
    float PathInterval = 0.25f;
    float PointReachedPauseTime = 0;
    bool PreventFiringWhileMoving = false;
    float InitialDelay = 0;
    bool StayOnScreen = true;
    bool AvoidTarget = true;  // never goes past it
    bool UseTargetsRoom = false;

    void ResetPauseTimer() { m_pauseTimer = 0; }

    void Start() override;
    void Upkeep() override;
    BehaviorResult Update() override;
    bool AllowFearRunState() const override { return true; }

private:
    float m_pauseTimer = 0;
};
