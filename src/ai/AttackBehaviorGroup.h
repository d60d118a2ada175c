#pragma once
#include "ai/AttackBehaviorBase.h"
#include "ai/IAttackBehaviorGroup.h"

class AttackBehaviorGroupAttackGroupItem : public Object {
public:
    std::string NickName;
    float Probability = 1;  // its weight among the others
    Ref<AttackBehaviorBase> Behavior;
};

// Of several attacks, one at a time: chosen by chance among those that are ready.
class AttackBehaviorGroup : public AttackBehaviorBase, public IAttackBehaviorGroup {
public:
    using AttackGroupItem = AttackBehaviorGroupAttackGroupItem;

    bool ShareCooldowns = false;  // ready only when all are
    std::vector<Ref<AttackGroupItem>> AttackBehaviors;

    AttackBehaviorBase* CurrentBehavior() const { return m_currentBehavior; }
    int Count() const override { return static_cast<int>(AttackBehaviors.size()); }
    AttackBehaviorBase* GetAttackBehavior(int index) const override { return AttackBehaviors[index]->Behavior; }

    void Init(GameObject* gameObject, AIActor* aiActor, AIShooter* aiShooter) override;
    void SetDeltaTime(float deltaTime) override;
    void Start() override;
    void Upkeep() override;
    bool OverrideOtherBehaviors() override;
    BehaviorResult Update() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;
    void OnActorPreDeath() override;
    void Destroy() override;
    bool UpdateEveryFrame() const override;
    bool IsOverridable() const override;
    bool IsReady() override;
    float GetMinReadyRange() override;
    float GetMaxRange() override;

private:
    Ref<AttackBehaviorBase> m_currentBehavior;
};
