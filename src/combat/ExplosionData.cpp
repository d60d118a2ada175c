/*
 * Lists the settings of an explosion for the CLASS macro. They fall into groups, such as damage,
 * secret walls, force, delay, screen effects and freezing, and most groups pair a switch with the
 * numbers that go with it.
 */
#include "combat/ExplosionData.h"

CLASS(ExplosionData, Object, useDefaultExplosion, doDamage, forceUseThisRadius, damageRadius, damageToPlayer, damage,
      breakSecretWalls, secretWallsRadius, forcePreventSecretWallDamage, doDestroyProjectiles, doForce, pushRadius,
      force, debrisForce, preventPlayerForce, explosionDelay, usesComprehensiveDelay, comprehensiveDelay, effect,
      doScreenShake, ss, doStickyFriction, doExplosionRing, isFreezeExplosion, freezeRadius, freezeEffect,
      playDefaultSFX, IsChandelierExplosion, rotateEffectToNormal, ignoreList, overrideRangeIndicatorEffect);

float ExplosionData::GetDefinedDamageRadius() const { return NotBuiltYet(); }
void ExplosionData::CopyFrom(const ExplosionData* source) { NotBuiltYet(); }
