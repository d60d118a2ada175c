#pragma once
#include "ai/BasicAttackBehavior.h"

// Slams the floor, so that pits open in it.
class BossFinalBulletVazerSlamBehavior : public BasicAttackBehavior {
public:
    int numTraps = 6;  // that stay while the boss is at full health
    std::string anim;

    void Slam();

    void Start() override;
    BehaviorResult Update() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;
};
