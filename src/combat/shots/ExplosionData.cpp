/*
 * Settles how far an explosion reaches and copies explosion settings from one object to another.
 * The reach may come from the effect object, which can carry a component with a radius of its own,
 * or from the data itself.
 */
#include "combat/shots/ExplosionData.h"

#include "actors/GameActorFreezeEffect.h"
#include "physics/SpeculativeRigidbody.h"

// On an explosion's effect: how far the explosion reaches.
class ExplosionRadiusDefiner : public Component {
public:
    float Radius = 3;
};
CLASS(ExplosionRadiusDefiner, Component, Radius);

CLASS(ExplosionData, Object, useDefaultExplosion, doDamage, forceUseThisRadius, damageRadius, damageToPlayer, damage,
      breakSecretWalls, secretWallsRadius, forcePreventSecretWallDamage, doDestroyProjectiles, doForce, pushRadius,
      force, debrisForce, preventPlayerForce, explosionDelay, usesComprehensiveDelay, comprehensiveDelay, effect,
      doScreenShake, ss, doStickyFriction, doExplosionRing, isFreezeExplosion, freezeRadius, freezeEffect,
      playDefaultSFX, IsChandelierExplosion, rotateEffectToNormal, ignoreList, overrideRangeIndicatorEffect);

float ExplosionData::GetDefinedDamageRadius() const {
    // The effect's radius wins unless forceUseThisRadius is set. With the defaults, an effect
    // whose definer says 3 gives 3; without an effect or a definer, or when forced, the result is
    // damageRadius, 4.5.
    const auto* definer = !forceUseThisRadius && effect ? effect->GetComponent<ExplosionRadiusDefiner>() : nullptr;
    return definer ? definer->Radius : damageRadius;
}

// The source must not be null. Fields that have no line here, such as preventPlayerForce and
// comprehensiveDelay, keep the target's values, so a new field needs its own line if copies are to
// carry it.
void ExplosionData::CopyFrom(const ExplosionData* source) {
    doDamage = source->doDamage;
    forceUseThisRadius = source->forceUseThisRadius;
    damageRadius = source->damageRadius;
    damageToPlayer = source->damageToPlayer;
    damage = source->damage;
    breakSecretWalls = source->breakSecretWalls;
    secretWallsRadius = source->secretWallsRadius;
    doDestroyProjectiles = source->doDestroyProjectiles;
    doForce = source->doForce;
    pushRadius = source->pushRadius;
    force = source->force;
    debrisForce = source->debrisForce;
    explosionDelay = source->explosionDelay;
    effect = source->effect;
    doScreenShake = source->doScreenShake;
    ss = source->ss;
    doStickyFriction = source->doStickyFriction;
    doExplosionRing = source->doExplosionRing;
    isFreezeExplosion = source->isFreezeExplosion;
    freezeRadius = source->freezeRadius;
    freezeEffect = source->freezeEffect;
    playDefaultSFX = source->playDefaultSFX;
    IsChandelierExplosion = source->IsChandelierExplosion;
    // Bodies the target ignored before are dropped, and the source's are not taken over.
    ignoreList.clear();
}
