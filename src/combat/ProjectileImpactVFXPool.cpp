/*
 * Groups the effects for impacts on walls, on enemies and in midair, and tells whether a hit on a
 * vertical or horizontal tile surface has an effect assigned. There are two layers: the plain
 * impact pools, and the death pools, which count only while HasProjectileDeathVFX is set. The
 * queries read the type of a pool and don't look at what it contains.
 */
#include "combat/ProjectileImpactVFXPool.h"

CLASS(ProjectileImpactVFXPool, Object, alwaysUseMidair, tileMapVertical, tileMapHorizontal, enemy,
      suppressMidairDeathVfx, overrideMidairDeathVFX, midairInheritsRotation, midairInheritsVelocity,
      midairInheritsFlip, overrideMidairZHeight, overrideEarlyDeathVfx, HasProjectileDeathVFX, deathTileMapVertical,
      deathTileMapHorizontal, deathEnemy, deathAny, CenterDeathVFXOnProjectile, suppressHitEffectsIfOffscreen);

// One of the two layers is enough. With tileMapVertical at None and deathTileMapVertical filled,
// the answer is simply the value of HasProjectileDeathVFX; with both at None it is false whatever
// the flag says.
bool ProjectileImpactVFXPool::HasTileMapVerticalEffects() const {
    return tileMapVertical.type != VFXPoolType::None ||
           (HasProjectileDeathVFX && deathTileMapVertical.type != VFXPoolType::None);
}

// The same test on the horizontal pair. Neither query looks at deathAny, so a pool that has
// nothing but deathAny filled answers false to both.
bool ProjectileImpactVFXPool::HasTileMapHorizontalEffects() const {
    return tileMapHorizontal.type != VFXPoolType::None ||
           (HasProjectileDeathVFX && deathTileMapHorizontal.type != VFXPoolType::None);
}

// Takes a height offset that the horizontal version doesn't have, so the two argument lists can't
// be swapped for one another.
void ProjectileImpactVFXPool::HandleTileMapImpactVertical(Vector3 position, float heightOffGroundOffset, float rotation,
                                                          Vector2 sourceNormal, Vector2 sourceVelocity,
                                                          bool playProjectileDeathVfx, Transform* parent,
                                                          const SpawnMethod& overrideSpawnMethod,
                                                          const SpawnMethod& overrideDeathSpawnMethod) {
    NotBuiltYet();
}
void ProjectileImpactVFXPool::HandleTileMapImpactHorizontal(Vector3 position, float rotation, Vector2 sourceNormal,
                                                            Vector2 sourceVelocity, bool playProjectileDeathVfx,
                                                            Transform* parent, const SpawnMethod& overrideSpawnMethod,
                                                            const SpawnMethod& overrideDeathSpawnMethod) {
    NotBuiltYet();
}
void ProjectileImpactVFXPool::HandleEnemyImpact(Vector3 position, float rotation, Transform* enemyTransform,
                                                Vector2 sourceNormal, Vector2 sourceVelocity,
                                                bool playProjectileDeathVfx, bool isObject) {
    NotBuiltYet();
}
void ProjectileImpactVFXPool::HandleProjectileDeathVFX(Vector3 position, float rotation, Transform* enemyTransform,
                                                       Vector2 sourceNormal, Vector2 sourceVelocity, bool isObject) {
    NotBuiltYet();
}
GameObject* ProjectileImpactVFXPool::SpawnVFXEnemy(GameObject* effect, Vector3 position, Quaternion rotation,
                                                   bool ignoresPools) {
    return NotBuiltYet();
}
