/*
 * Names the fields of MinorBreakable to CLASS, from what may break it, through shards, particles
 * and sounds, to what it leaves behind. SetGroupManager keeps a link to the group; the other
 * methods go to NotBuiltYet.
 */
#include "world/MinorBreakable.h"

#include "world/MinorBreakableGroupManager.h"

CLASS(MinorBreakable, OrvikBehaviour, OnlyBrokenByCode, onlyVulnerableToGunfire, OnlyPlayerProjectilesCanBreak,
      resistsExplosions, OnlyBreaksOnScreen, isInvulnerableToGameActors, isImpermeableToGameActors, stopsBullets,
      ForceSmallForCollisions, IgnoredForPotShotsModifier, breakStyle, shardClusters, ShardSpawnOffset,
      AdditionalSpawnedObjectHeight, heightOffGround, stainObject, AdditionalVFXObject, breakAnimName, breakAnimFrame,
      breakAudioEventName, destroyOnBreak, ForcedDestroyDelay, makeParallelOnBreak, hasParticulates,
      MinParticlesOnBurst, MaxParticlesOnBurst, ParticleSize, ParticleLifespan, ParticleMagnitude,
      ParticleMagnitudeVariance, ParticleColor, EmitStyle, ParticleType, canSpawnFairy, dropCoins, chanceToRain,
      explodesOnBreak, explosionData, goopsOnBreak, goopType, goopRadius, CastleReplacedWithWaterDrum, parentSurface,
      AdditionalDestabilizedObjects);

// A separate overload without a direction, for callers such as MirrorController that have none to
// give.
void MinorBreakable::Break() { NotBuiltYet(); }
void MinorBreakable::Break(Vector2 direction) { NotBuiltYet(); }
void MinorBreakable::CleanupCallbacks() { NotBuiltYet(); }
Vector2 MinorBreakable::CenterPoint() const { return NotBuiltYet(); }
void MinorBreakable::ConfigureOnPlacement(RoomHandler* room) { NotBuiltYet(); }
// Remembers the manager and does nothing else: the manager isn't told, and an earlier one is
// simply replaced. Null leaves it without a group.
void MinorBreakable::SetGroupManager(MinorBreakableGroupManager* groupManager) { m_groupManager = groupManager; }
