#pragma once
#include "ai/BasicAttackBehavior.h"

class AttackBehaviorGroup;

// The dragon's last stand: it attacks from a group of its own, and shows its heart in between.
class VivOdiNearDeathBehavior : public BasicAttackBehavior {
public:
    float DamageTime = 5;  // how long the heart can be hit
    Ref<AIAnimator> LeftHandAnimator;
    Ref<AIAnimator> RightHandAnimator;
    Ref<AIAnimator> WingsAnimator;
    Ref<AIAnimator> EyesAnimator;
    Ref<AttackBehaviorGroup> Attacks;

    void Init(GameObject* gameObject, AIActor* aiActor, AIShooter* aiShooter) override;
    void SetDeltaTime(float deltaTime) override;
    void Start() override;
    void Upkeep() override;
    BehaviorResult Update() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;
    void OnActorPreDeath() override;
    bool IsOverridable() const override { return false; }
    bool IsReady() override;
};
