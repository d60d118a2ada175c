#pragma once
#include "ai/CompositeAttackBehavior.h"

ENUM(SequentialAttackBehaviorGroupState, Idle = 0, Update = 1, ContinuousUpdate = 2, Cooldown = 3);

// Several attacks, one after the other.
class SequentialAttackBehaviorGroup : public CompositeAttackBehavior {
public:
    using State = SequentialAttackBehaviorGroupState;

    bool RunInClass = false;  // while the creature does other things too
    std::vector<Ref<AttackBehaviorBase>> AttackBehaviors;
    // The pause after each but the last. Without them, the next one begins when the last is ready again.
    std::vector<float> OverrideCooldowns;

    int Count() const override { return static_cast<int>(AttackBehaviors.size()); }
    AttackBehaviorBase* GetAttackBehavior(int index) const override { return AttackBehaviors[index]; }

    bool OverrideOtherBehaviors() override;
    BehaviorResult Update() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;
    bool UpdateEveryFrame() const override;
    bool IsOverridable() const override;

private:
    AttackBehaviorBase* CurrentBehavior() const;
    bool StepBehaviors();
    bool IsPausing();

    int m_currentIndex = -1;
    float m_overrideCooldownTimer = 0;  // counts up
    State m_state = State::Idle;
};
