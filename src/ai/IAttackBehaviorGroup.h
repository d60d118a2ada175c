#pragma once

class AttackBehaviorBase;

// An attack that is made of others.
struct IAttackBehaviorGroup {
    virtual ~IAttackBehaviorGroup() = default;
    virtual int Count() const = 0;
    virtual AttackBehaviorBase* GetAttackBehavior(int index) const = 0;
};
