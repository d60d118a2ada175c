/*
 * Takes an actor's contact fields out as one value and writes them back, so they can be swapped
 * for a time and restored.
 */
#include "ai/ContactSettings.h"

#include "actors/AIActor.h"

ContactSettings ContactSettings::Of(const AIActor& actor) {
    // Filled by position: the order has to match the struct's fields, as swapped floats or pools
    // would still compile.
    return {actor.CollisionKnockbackStrength, actor.CollisionDamage, actor.CollisionVFX,
            actor.NonActorCollisionVFX,       actor.DoDustUps,       actor.DustUpInterval};
}

void ContactSettings::ApplyTo(AIActor& actor) const {
    actor.CollisionKnockbackStrength = knockback;
    actor.CollisionDamage = damage;
    actor.CollisionVFX = vfx;
    actor.NonActorCollisionVFX = nonActorVfx;
    actor.DoDustUps = doDustUps;
    actor.DustUpInterval = dustUpInterval;
}

void ContactSettings::Replace(VFXPool& pool, GameObject* effect) {
    if (!effect) return;
    pool = {};
    pool.type = VFXPoolType::Single;
    pool.effects.resize(1);
    pool.effects[0].effects.resize(1);
    pool.effects[0].effects[0].effect = effect;
}
