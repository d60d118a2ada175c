/*
 * Registers a charge level's settings; previousChargeProjectile is left out of the list.
 */
#include "combat/guns/ProjectileModuleChargeProjectile.h"

CLASS(ProjectileModuleChargeProjectile, Object, ChargeTime, Projectile, UsedProperties, AmmoCost, VfxPool,
      LightIntensity, ScreenShake, OverrideShootAnimation, OverrideMuzzleFlashVfxPool, MegaReflection,
      AdditionalTonewellEvent);
