/*
 * Declares an attack made of members that run side by side, which callers reach through Count and
 * GetAttackBehavior.
 */
#pragma once
#include "ai/CompositeAttackBehavior.h"
#include "ai/IAttackBehaviorGroup.h"

// Several attacks at once.
class SimultaneousAttackBehaviorGroup : public CompositeAttackBehavior, public IAttackBehaviorGroup {
public:
    // Start sizes m_finished by this list and the loops index both alike, so a member added later
    // would have no flag.
    std::vector<Ref<AttackBehaviorBase>> AttackBehaviors;  // the same from the start on

    int Count() const override { return static_cast<int>(AttackBehaviors.size()); }
    AttackBehaviorBase* GetAttackBehavior(int index) const override { return AttackBehaviors[index]; }

    void Start() override;
    bool OverrideOtherBehaviors() override;
    BehaviorResult Update() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;
    bool UpdateEveryFrame() const override;
    bool IsOverridable() const override;

private:
    // Not bool, because std::exchange needs a real reference to an element, and std::vector<bool>
    // hands out proxies.
    std::vector<char> m_finished;  // of each member
};
