#pragma once
#include "ai/LongAttack.h"
#include "bulletscript/BulletScriptSelector.h"

class PowderSkullParticleController;
struct CollisionData;

ENUM(DorezAzuvuvUzavaRollBehaviorRollState, None = 0, Charge = 1, Rolling = 2, Stopping = 3);

// The skull rolls off and bounces from wall to wall.
class DorezAzuvuvUzavaRollBehavior : public LongAttack {
public:
    using RollState = DorezAzuvuvUzavaRollBehaviorRollState;

    std::vector<float> startingAngles = {45, 135, 225, 315};
    float rollSpeed = 9;
    int numBounces = 3;
    BulletScriptSelector collisionBulletScript;
    Ref<PowderSkullParticleController> trailParticleSystem;

    void Start() override;
    void Upkeep() override;
    void BeginAttack() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;

    // The steps that the other peer repeats by their names.
    void UseSkill();   // winds up
    void UseSkill6();  // meets a wall
    void Slam();       // so hard that it counts, and bullets fly

private:
    void OnCollision(CollisionData* collision);
    void TakeRollingShape(bool value) const;
    void Roll(Vector2 velocity) const;
    void StopRolling();

    RollState m_state = RollState::None;
    float m_cachedVelocityFraction = 0;
    float m_timeSinceLastBounce = 0;
    float m_rollTime = 0;
    int m_bounces = 0;
    float m_startingAngle = 0;
};
