#pragma once
#include "engine/Core.h"

class BeamController;
class ProjectileModuleChargeProjectile;

// Where a module of a gun stands: its clip, burst, charge and beam.
class ModuleShootData : public Object {
public:
    bool onCooldown = false;
    float nextShotTime = 0;  // when it would come at sixty pictures a second, unless there are so many
    bool needsReload = false;
    int numberShotsFired = 0;  // of the clip
    int numberShotsFiredThisBurst = 0;
    int numberShotsActiveReload = 0;  // that still have the bonus of an active reload
    float chargeTime = 0;
    bool chargeFired = false;  // in this pull of the trigger
    Ref<ProjectileModuleChargeProjectile> lastChargeProjectile;
    float activeReloadDamageModifier = 1;
    float alternateAngleSign = 1;
    Ref<BeamController> beam;
    int beamKnockbackID = 0;
    float angleForShot = 0;  // with which the beam began
};
