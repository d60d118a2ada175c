#pragma once
#include "ai/AttackBehaviorBase.h"

// An attack that is made of others, which hear all that it hears. They also tell the other peer what happens.
class CompositeAttackBehavior : public AttackBehaviorBase {
public:
    virtual int Count() const = 0;
    virtual AttackBehaviorBase* GetAttackBehavior(int index) const = 0;

    void Init(GameObject* gameObject, AIActor* aiActor, AIShooter* aiShooter) override;
    void SetDeltaTime(float deltaTime) override;
    void Start() override;
    void Upkeep() override;
    void EndContinuousUpdate() override {}
    void OnActorPreDeath() override;
    void Destroy() override;
    bool IsReady() override;
    float GetMinReadyRange() override;
    float GetMaxRange() override;

protected:
    // Also true when there are none.
    template <class Question>
    bool AreAll(Question&& question) const {
        for (int i = 0; i < Count(); ++i)
            if (AttackBehaviorBase* member = GetAttackBehavior(i); member && !question(member)) return false;
        return true;
    }
    template <class Question>
    bool IsAny(Question&& question) const {
        return !AreAll([&](AttackBehaviorBase* member) { return !question(member); });
    }
    template <class Callback>
    void ForEach(Callback&& callback) const {
        for (int i = 0; i < Count(); ++i)
            if (AttackBehaviorBase* member = GetAttackBehavior(i)) callback(member);
    }
};
