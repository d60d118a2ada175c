#pragma once
#include "ai/BasicAttackBehavior.h"

class BulletLimbController;

ENUM(DisplaceBehaviorState, Idle = 0, Summoning = 1);

// Summons an image of the creature that fights beside it.
class DisplaceBehavior : public BasicAttackBehavior {
public:
    using State = DisplaceBehaviorState;

    float ImageHealthMultiplier = 1;       // of the creature's own health
    float InitialImageAttackDelay = 0.5f;  // of the first one, which is there at once
    std::string Anim;

    void Start() override;
    void Upkeep() override;
    BehaviorResult Update() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;
    bool IsOverridable() const override { return false; }
    bool IsReady() override;

    // The steps of an attack that the other peer repeats by their names.
    void SpawnImage();
    void UseSkill();   // begins to summon
    void UseSkill3();  // the first image is there

private:
    void HideChildAnimator() const;
    void ToggleLimbs(bool value) const;

    State m_state = State::Idle;
    Ref<AIActor> m_image;
    bool m_hasInstantSpawned = false;
    std::vector<Ref<BulletLimbController>> m_limbControllers;
};
