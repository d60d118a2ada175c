#pragma once
#include "view/ScreenShakeSettings.h"
#include "world/effects/VFXPool.h"

class Projectile;

// Which of a charge level's settings count, and what else it does.
FLAGS(ProjectileModuleChargeProjectileProperties, ammo = 1, vfx = 2, lightIntensity = 4, screenShake = 8,
      shootAnim = 16, muzzleFlash = 32, depleteAmmo = 64, delayedVFXClear = 128, disableChargePoof = 256,
      reflectBullets = 512, additionalTonewellEvent = 1024);

// A level that a held trigger reaches after some seconds. Without a projectile it fires nothing.
class ProjectileModuleChargeProjectile : public Object {
public:
    using Properties = ProjectileModuleChargeProjectileProperties;

    float ChargeTime = 0;
    Ref<::Projectile> Projectile;
    Properties UsedProperties{};
    int AmmoCost = 0;
    VFXPool VfxPool;
    float LightIntensity = 0;
    ScreenShakeSettings ScreenShake;
    std::string OverrideShootAnimation;
    VFXPool OverrideMuzzleFlashVfxPool;
    bool MegaReflection = false;
    std::string AdditionalTonewellEvent;

    // The level that the gun showed before this one.
    Ref<ProjectileModuleChargeProjectile> previousChargeProjectile;

    bool UsesAmmo() const { return HasFlag(UsedProperties, Properties::ammo); }
    bool UsesVfx() const { return HasFlag(UsedProperties, Properties::vfx); }
    bool UsesLightIntensity() const { return HasFlag(UsedProperties, Properties::lightIntensity); }
    bool UsesScreenShake() const { return HasFlag(UsedProperties, Properties::screenShake); }
    bool UsesOverrideShootAnimation() const { return HasFlag(UsedProperties, Properties::shootAnim); }
    bool UsesOverrideMuzzleFlashVfxPool() const { return HasFlag(UsedProperties, Properties::muzzleFlash); }
    // Empties the clips of the gun's other modules too.
    bool DepleteAmmo() const { return HasFlag(UsedProperties, Properties::depleteAmmo); }
    // Its effect stays while later levels show, until the charge ends.
    bool DelayedVFXDestruction() const { return HasFlag(UsedProperties, Properties::delayedVFXClear); }
    bool ReflectsIncomingBullets() const { return HasFlag(UsedProperties, Properties::reflectBullets); }
    bool UsesAdditionalTonewellEvent() const { return HasFlag(UsedProperties, Properties::additionalTonewellEvent); }
    bool ShouldDoChargePoof() const {
        return Projectile && ChargeTime > 0 && !HasFlag(UsedProperties, Properties::disableChargePoof);
    }
};
