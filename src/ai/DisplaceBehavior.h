#pragma once
#include "ai/BasicAttackBehavior.h"

// Summons an image of the creature that fights beside it.
class DisplaceBehavior : public BasicAttackBehavior {
public:
    float ImageHealthMultiplier = 1;  // of the creature's own health
    float InitialImageAttackDelay = 0.5f;
    std::string Anim;

    void Start() override;
    void Upkeep() override;
    BehaviorResult Update() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;
    bool IsOverridable() const override { return false; }
    bool IsReady() override;
};
