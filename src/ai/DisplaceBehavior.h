#pragma once
#include "ai/ImageSummoningBehavior.h"

class BulletLimbController;

// Summons an image of the creature that fights beside it.
class DisplaceBehavior : public ImageSummoningBehavior {
public:
    float ImageHealthMultiplier = 1;       // of the creature's own health
    float InitialImageAttackDelay = 0.5f;  // of the first one, which is there at once

    void Start() override;
    void Upkeep() override;
    BehaviorResult Update() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;
    bool IsOverridable() const override { return false; }
    bool IsReady() override;

    // The steps of an attack that the other peer repeats by their names.
    void SpawnImage();
    void UseSkill() override;
    void UseSkill3();  // the first image is there

private:
    void HideChildAnimator() const;
    void ToggleLimbs(bool value) const;

    Ref<AIActor> m_image;
    bool m_hasInstantSpawned = false;
    std::vector<Ref<BulletLimbController>> m_limbControllers;
};
