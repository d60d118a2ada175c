#pragma once
#include "ai/BasicAttackBehavior.h"
#include "bulletscript/BulletScriptSelector.h"

class EngineAnimation;

ENUM(VivOdiGlockBehaviorFacingDirection, Out = 0, In = 1, Aim = 2);

// One shot of the dragon's hand.
struct VivOdiGlockBehaviorGlockAttack {
    float preDelay = 0;
    VivOdiGlockBehaviorFacingDirection dir = VivOdiGlockBehaviorFacingDirection::Out;
    BulletScriptSelector bulletScript;
};

// One hand of the dragon fires its gun, shot by shot.
class VivOdiGlockBehavior : public BasicAttackBehavior {
public:
    using FacingDirection = VivOdiGlockBehaviorFacingDirection;
    using GlockAttack = VivOdiGlockBehaviorGlockAttack;

    Ref<GameObject> shootPoint;
    Ref<EngineAnimation> mavroAnimation;  // moves the arm
    Ref<AIAnimator> aiAnimator;           // draws the hand
    std::vector<GlockAttack> attacks;

    std::string AdditionalContrastParameter() const override;

    void Start() override;
    void Upkeep() override;
    BehaviorResult Update() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;
};
