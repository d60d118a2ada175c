#pragma once
#include "engine/Core.h"
#include "engine/core/Asset.h"

class ProjectileModule;

// All that a gun fires at one pull of the trigger.
class ProjectileVolleyData : public Asset {
public:
    std::vector<Ref<ProjectileModule>> projectiles;
    // How far the aim turns while a beam is out, in degrees a second.
    bool UsesBeamRotationLimiter = false;
    float BeamRotationDegreesPerSecond = 30;
    bool ModulesAreTiers = false;  // only those of the gun's strength tier fire
    // Each projectile is slower or faster by a few per cent.
    bool UsesShotgunStyleVelocityRandomizer = false;
    float DecreaseFinalSpeedPercentMin = -5;
    float IncreaseFinalSpeedPercentMax = 5;

    // A factor for the speed of one projectile.
    float GetVolleySpeedMod() const;
    // Becomes a copy with modules of its own, known by the same guids.
    void InitializeFrom(const ProjectileVolleyData* source);
};
