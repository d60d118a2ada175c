#pragma once
#include "ai/AttackBehaviorBase.h"
#include "ai/IAttackBehaviorGroup.h"

// Several attacks at once.
class SimultaneousAttackBehaviorGroup : public AttackBehaviorBase, public IAttackBehaviorGroup {
public:
    std::vector<Ref<AttackBehaviorBase>> AttackBehaviors;  // the same from the start on

    int Count() const override { return static_cast<int>(AttackBehaviors.size()); }
    AttackBehaviorBase* GetAttackBehavior(int index) const override { return AttackBehaviors[index]; }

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
};
