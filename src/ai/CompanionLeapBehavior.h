#pragma once
#include "ai/AttackBehaviorBase.h"

class SpeculativeRigidbody;

ENUM(CompanionLeapBehaviorState, Idle = 0, Charging = 1, Leaping = 2);

// The base of attacks for which a companion leaves its way: it stops, leaps or lunges, and goes on as before.
class CompanionLeapBehavior : public AttackBehaviorBase {
public:
    using State = CompanionLeapBehaviorState;

    void EndContinuousUpdate() override;

protected:
    Vector2 Center() const;
    // The nearest point of what can be hit.
    Vector2 GetTargetPoint(const SpeculativeRigidbody& target) const;
    void SetVelocity(Vector2 velocity) const;
    void Prepare();
    void Crouch();  // and stands
    // Covers this way in this time, facing there.
    void Leap(Vector2 way, float seconds);
    void LeapOverPits();

    State m_state = State::Idle;
    float m_elapsed = 0;  // of the leap
    bool m_isOverPits = false;
};
