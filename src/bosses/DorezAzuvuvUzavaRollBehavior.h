/*
 * Declares a rolling attack as a BasicAttackBehavior, with its settings as public fields and the
 * behaviour steps as overrides.
 */
#pragma once
#include "ai/BasicAttackBehavior.h"
#include "bulletscript/BulletScriptSelector.h"

// Naming the class is enough here, since the header only holds a Ref to it.
class PowderSkullParticleController;

// The skull rolls off and bounces from wall to wall.
class DorezAzuvuvUzavaRollBehavior : public BasicAttackBehavior {
public:
    // The defaults lie 90 apart, 45 + 90 = 135 and so on up to 315, which gives the four
    // diagonals.
    std::vector<float> startingAngles = {45, 135, 225, 315};
    float rollSpeed = 9;
    int numBounces = 3;
    BulletScriptSelector collisionBulletScript;
    Ref<PowderSkullParticleController> trailParticleSystem;

    void Start() override;
    void Upkeep() override;
    BehaviorResult Update() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;
};
