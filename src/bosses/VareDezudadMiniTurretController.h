/*
 * Declares a body part with its shooting data: a shoot point, a bullet name, timings and a field
 * of fire. It overrides the base's start, frame and aim hooks.
 */
#pragma once
#include "bosses/BodyPartController.h"

ENUM(VareDezudadMiniTurretControllerAimMode, AtPlayer = 0, Away = 1);

// A small turret on the tank.
class VareDezudadMiniTurretController : public BodyPartController {
public:
    using AimMode = VareDezudadMiniTurretControllerAimMode;

    Ref<GameObject> ShootPoint;
    std::string BulletName;
    float FireTime = 0;
    float ShotCooldown = 0;
    float MinCooldown = 0;
    float MaxCooldown = 0;
    float StartAngle = 0;  // of its field of fire
    float SweepAngle = 0;

    // Neither this nor OverrideAngle is in the CLASS list, so both begin from the values written
    // here.
    AimMode aimMode = AimMode::AtPlayer;
    // Empty means no override, which is not the same as an angle of 0.
    std::optional<float> OverrideAngle;

    void WhenStarted() override;
    void EachFrame() override;

protected:
    bool TryGetAimAngle(float& angle) const override;
};
