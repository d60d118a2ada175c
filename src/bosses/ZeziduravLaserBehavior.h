#pragma once
#include "ai/BasicAttackBehavior.h"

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
};
