/*
 * Lists for the CLASS macro the flashes, the sticky friction and the effects that go with the hit.
 */
#include "combat/InstantDamageOneEnemyProjectile.h"

CLASS(InstantDamageOneEnemyProjectile, Projectile, DoesWhiteFlash, DoesCameraFlash, DoesStickyFriction,
      StickyFrictionDuration, DoesAmbientVFX, AmbientVFXTime, AmbientVFX, minTimeBetweenAmbientVFX, DamagedEnemyVFX);

void InstantDamageOneEnemyProjectile::Move() { NotBuiltYet(); }
