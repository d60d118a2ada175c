#pragma once
#include "ai/BasicAttackBehavior.h"

class SpeculativeRigidbody;
class ZeziduravController;

ENUM(ZeziduravLaserBehaviorTrackingType, Follow = 0, ConstantTurn = 1);

// The one-eyed boss turns its beam after its target. Distances are units, angles degrees, times seconds.
class ZeziduravLaserBehavior : public BasicAttackBehavior {
public:
    using TrackingType = ZeziduravLaserBehaviorTrackingType;

    TrackingType trackingType = TrackingType::Follow;
    float initialAimOffset = 0;
    float chargeTime = 0;
    float firingTime = 0;
    float maxTurnRate = 0;  // how fast the beam's end moves, or the beam turns at a constant rate
    float turnRateAcceleration = 0;

    // Turns faster while the angle to the target, or its distance from the beam, is large.
    bool useDegreeCatchUp = false;
    float minDegreesForCatchUp = 0;
    float degreeCatchUpSpeed = 0;
    bool useUnitCatchUp = false;
    float minUnitForCatchUp = 0;
    float maxUnitForCatchUp = 0;
    float unitCatchUpSpeed = 0;

    // Goes on the same way for a while after it has reached the target.
    bool useUnitOvershoot = false;
    float minUnitForOvershoot = 0;
    float unitOvershootTime = 0;
    float unitOvershootSpeed = 0;

    void Start() override;
    void Upkeep() override;
    BehaviorResult Update() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;
    bool IsOverridable() const override { return false; }

private:
    enum class State { PreCharging, Charging, Firing };

    // The steps that the other peer repeats.
    void UseSkill();
    void PreCharging();
    void Charging();
    void Firing();
    float FollowTarget();
    float ShareAngle(float angle) const;

    Ref<ZeziduravController> m_zeziduravController;
    State m_state = State::PreCharging;
    float m_timer = 0;
    Vector2 m_targetPosition;
    Ref<SpeculativeRigidbody> m_backupTarget;  // the last one
    float m_currentUnitTurnRate = 0;           // of the beam's point at the target's distance
    float m_unitOvershootFixedDirection = 0;
    float m_unitOvershootTimer = 0;
};
