/*
 * Copies volleys together with their modules and draws the factor by which a projectile's speed
 * varies.
 */
#include "combat/guns/ProjectileVolleyData.h"

#include "combat/guns/ProjectileModule.h"
#include "engine/math/Random.h"

CLASS(ProjectileVolleyData, Asset, projectiles, UsesBeamRotationLimiter, BeamRotationDegreesPerSecond, ModulesAreTiers,
      UsesShotgunStyleVelocityRandomizer, DecreaseFinalSpeedPercentMin, IncreaseFinalSpeedPercentMax);

float ProjectileVolleyData::GetVolleySpeedMod() const {
    if (!UsesShotgunStyleVelocityRandomizer) return 1;
    // The bounds are percentages around 1: a draw of -3 gives 0.97, and the defaults of -5 and 5
    // keep it between 0.95 and 1.05. Each call draws anew.
    return 1 + Random::Range(DecreaseFinalSpeedPercentMin, IncreaseFinalSpeedPercentMax) / 100;
}

void ProjectileVolleyData::InitializeFrom(const ProjectileVolleyData* source) {
    UsesBeamRotationLimiter = source->UsesBeamRotationLimiter;
    BeamRotationDegreesPerSecond = source->BeamRotationDegreesPerSecond;
    ModulesAreTiers = source->ModulesAreTiers;
    UsesShotgunStyleVelocityRandomizer = source->UsesShotgunStyleVelocityRandomizer;
    DecreaseFinalSpeedPercentMin = source->DecreaseFinalSpeedPercentMin;
    IncreaseFinalSpeedPercentMax = source->IncreaseFinalSpeedPercentMax;
    // The clones gather in a vector of their own before they replace the old modules, so the
    // source may even be this volley itself. Their CloneSourceIndex goes back to -1, since no
    // index is passed.
    std::vector<Ref<ProjectileModule>> clones;
    for (ProjectileModule* module : source->projectiles) clones.push_back(ProjectileModule::CreateClone(module));
    projectiles = std::move(clones);
}
