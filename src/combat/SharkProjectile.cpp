/*
 * Registers the settings of the shark and gives it its own start, movement and enemy hit effects.
 */
#include "combat/SharkProjectile.h"

// CurrentTarget is public but not listed, as it changes during a flight.
CLASS(SharkProjectile, Projectile, enemyNotKilledPool, animData, waterGoop, goopRadius, angularAcceleration,
      ParticlesPrefab, CanCrossPits);

void SharkProjectile::WhenStarted() { NotBuiltYet(); }
void SharkProjectile::Move() { NotBuiltYet(); }
void SharkProjectile::HandleHitEffectsEnemy(SpeculativeRigidbody* rigidbody, CollisionData* lcr,
                                            bool playProjectileDeathVfx) {
    NotBuiltYet();
}
