#pragma once
#include "ai/LongAttack.h"

class AttackBehaviorGroup;
class AutoAimTarget;
class BulletScriptSource;
class HealthHaver;
class HitEffectHandler;
class VivOdiController;
class VivOdiHeadController;

ENUM(VivOdiNearDeathBehaviorState, Inactive = 0, Attacking = 1, WeakIntro = 2, Weak = 3, WeakOutro = 4);

// The dragon's last stand: it attacks from a group of its own, and shows its heart in between. Nothing else can be hit.
class VivOdiNearDeathBehavior : public LongAttack {
public:
    using State = VivOdiNearDeathBehaviorState;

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
    void BeginAttack() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;
    void OnActorPreDeath() override;
    bool IsOverridable() const override { return false; }
    bool IsReady() override;
    AttackBehaviorBase* Inner() const override;

    // The steps that the other peer repeats: the beginning, the opening of the weak window and its being open, its
    // closing, and the next attack.
    void UseSkill();
    void UseSkill2();
    void UseSkill3();
    void UseSkill4();
    void UseSkill5();

private:
    void LaunchAttack();
    void SetHeartEffectChance(float chance) const;
    void EndLimbAnimations() const;
    void StartHeartbeat(const char* pattern);
    void StopHeartbeat();

    Ref<VivOdiController> m_vivodi;
    Ref<VivOdiHeadController> m_head;
    Ref<AIAnimator> m_headAnimator;
    Ref<AutoAimTarget> m_heartAutoAimTarget;
    Ref<HealthHaver> m_healthHaver;
    Ref<BulletScriptSource> m_heartbeat;
    Ref<HitEffectHandler> m_hitEffectHandler;
    State m_state = State::Inactive;
    float m_timer = 0;
};
