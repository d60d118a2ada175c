#pragma once
#include "ai/AttackBehaviorBase.h"

// Several attacks, one after the other.
class SequentialAttackBehaviorGroup : public AttackBehaviorBase {
public:
    bool RunInClass = false;  // while the creature does other things too
    std::vector<Ref<AttackBehaviorBase>> AttackBehaviors;
    std::vector<float> OverrideCooldowns;  // the waits between them; none when empty

    int Count() const { return static_cast<int>(AttackBehaviors.size()); }
    AttackBehaviorBase* GetAttackBehavior(int index) const { return AttackBehaviors[index]; }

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
