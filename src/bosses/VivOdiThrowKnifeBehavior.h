#pragma once
#include "ai/BasicAttackBehavior.h"

class EngineAnimation;

// The dragon throws a knife, which comes alive where it sticks.
class VivOdiThrowKnifeBehavior : public BasicAttackBehavior {
public:
    float delay = 0;
    Ref<GameObject> ShootPoint;
    float angle = 0;
    Ref<EngineAnimation> mavroAnimation;  // moves the arm
    std::string mavroShootAnim;
    Ref<AIAnimator> aiAnimator;  // draws the hand
    std::string aiShootAnim;

    std::string AdditionalContrastParameter() const override;

    void Start() override;
    void Upkeep() override;
    BehaviorResult Update() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;
};
