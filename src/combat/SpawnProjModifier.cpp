/*
 * Names SpawnProjModifier's base, Component, and its fields to the CLASS macro. The fields come in
 * groups: first those for projectiles spawned in flight, then those for projectiles spawned on
 * collision, and last what the spawned projectiles inherit and the sound event.
 */
#include "combat/SpawnProjModifier.h"

CLASS(SpawnProjModifier, Component, PostprocessSpawnedProjectiles, spawnProjectilesInFlight, projectileToSpawnInFlight,
      inFlightSpawnCooldown, inFlightSpawnAngle, InFlightSourceTransform, usesComplexSpawnInFlight, numToSpawnInFlight,
      fireRandomlyInAngle, inFlightAimAtEnemies, inFlightSpawnAnimation, spawnProjectilesOnCollision,
      collisionSpawnStyle, doOverrideObjectCollisionSpawnStyle, overrideObjectSpawnStyle,
      spawnCollisionProjectilesOnBounce, projectileToSpawnOnCollision, UsesMultipleCollisionSpawnProjectiles,
      collisionSpawnProjectiles, numberToSpawnOnCollison, startAngle, randomRadialStartAngle, spawnOnObjectCollisions,
      alignToSurfaceNormal, spawnProjecitlesOnDieInAir, SpawnedProjectilesInheritData,
      SpawnedProjectilesInheritAppearance, SpawnedProjectileScaleModifier, spawnAudioEvent);

void SpawnProjModifier::SpawnCollisionProjectiles(Vector2 contact, Vector2 normal,
                                                  SpeculativeRigidbody* collidedRigidbody, bool hitObject) {
    NotBuiltYet();
}
