/*
 * Lists for the CLASS macro the flashes and effects, and a radial slow with separate times for
 * setting in, holding and fading out.
 */
#include "combat/InstantlyDamageAllProjectile.h"

CLASS(InstantlyDamageAllProjectile, Projectile, DoesWhiteFlash, DoesCameraFlash, DoesAmbientVFX, AmbientVFXTime,
      AmbientVFX, minTimeBetweenAmbientVFX, DamagedEnemyVFX, DoesRadialSlow, RadialSlowInTime, RadialSlowHoldTime,
      RadialSlowOutTime, RadialSlowTimeModifier);

void InstantlyDamageAllProjectile::Move() { NotBuiltYet(); }
