#pragma once
#include "combat/Projectile.h"

// A missile that seeks its target in curves.
class RobotechProjectile : public Projectile {
public:
    float angularAcceleration = 220;
    float searchTime = 0.5f;
    bool canLoseTarget = true;
    bool reacquiresTargets = false;
    bool targetAcquisitionRandom = false;
    float counterCurveChance = 0.66f;
    float counterCurveDuration = 0.2f;
    float counterCurveMaxDistance = 7;
    float initialDumfireTime = 0;
    bool selectRandomAutoAimTarget = false;

    std::optional<Vector2> initialOverrideTargetPoint;

    // Curves that way for so long, then goes on seeking.
    void ForceCurveDirection(Vector2 dirVec, float duration);
    void SetNewShooter(SpeculativeRigidbody* newShooter) override;
    void WhenStarted() override;
    void EachFrame() override;

protected:
    void Move() override;
};
