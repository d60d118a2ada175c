/*
 * Names the fields of MajorBreakable to CLASS: hit points and the rules for damage first, then
 * sprites and animations, then the item, the shards and the effects. The methods for damage,
 * breaking and the centre go to NotBuiltYet and touch none of these fields.
 */
#include "world/MajorBreakable.h"

CLASS(MajorBreakable, PersistentVFXManagerBehaviour, HitPoints, DamageReduction, MinHits, EnemyDamageOverride,
      ScaleWithEnemyHealth, isInvincible, TemporarilyInvulnerable, OnlyExplosions, IgnoreExplosions,
      InvulnerableToEnemyBullets, ImmuneToBeastMode, IsSecretDoor, GameActorMotionBreaks, PlayerRollingBreaks,
      destroyedOnBreak, childrenToDestroy, handlesOwnBreakAnimation, breakAnimation, handlesOwnPrebreakFrames,
      prebreakFrames, playsAnimationOnNotBroken, notBreakAnimation, usesTemporaryZeroHitPointsState,
      spriteNameToUseAtZeroHP, overrideSpriteNameToUseAtZeroHP, SpawnItemOnBreak, ItemIdToSpawnOnBreak, spawnShards,
      distributeShards, shardClusters, minShardPercentSpeed, maxShardPercentSpeed, shardBreakStyle, damageVfx,
      damageVfxMinTimeBetween, breakVfx, breakVfxParent, delayDamageVfx, HandlePathBlocking);

// What kind of source it is comes in two separate flags, so one hit can be both an enemy's and an
// explosion.
void MajorBreakable::ApplyDamage(float damage, Vector2 sourceDirection, bool isSourceEnemy, bool isExplosion,
                                 bool forceDamageOverride) {
    NotBuiltYet();
}
void MajorBreakable::Break(Vector2 sourceDirection, bool needSync) { NotBuiltYet(); }
Vector2 MajorBreakable::CenterPoint() const { return NotBuiltYet(); }
