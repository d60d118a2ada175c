/*
 * Gathers the status effects a shot carries into one list, each with its chance and the way it is
 * applied. Nothing is rolled here; that is left to whoever reads the list.
 */
#include "combat/shots/HitEffects.h"

#include "actors/GameActorBleedEffect.h"
#include "actors/GameActorFireEffect.h"
#include "actors/GameActorFreezeEffect.h"
#include "actors/GameActorHealthEffect.h"
#include "actors/LastingEffects.h"
#include "combat/shots/Projectile.h"

std::vector<HitEffect> HitEffectsOf(const Projectile& shot) {
    std::vector<HitEffect> effects;
    auto add = [&effects](bool isApplied, const HitEffect& hit) {
        // A switched-on effect that has no effect object is left out, so readers needn't test for
        // null.
        if (isApplied && hit.effect) effects.push_back(hit);
    };
    // The order of these calls is the order of the list, so moving one changes which chance is
    // decided first.
    add(shot.AppliesPoison, {shot.healthEffect, shot.PoisonApplyChance});
    add(shot.AppliesSpeedModifier, {shot.speedEffect, shot.SpeedApplyChance});
    add(shot.AppliesCharm, {shot.charmEffect, shot.CharmApplyChance});
    add(shot.AppliesFreeze, {.effect = shot.freezeEffect, .chance = shot.FreezeApplyChance, .buildsUp = true});
    add(shot.AppliesCheese, {.effect = shot.cheeseEffect, .chance = shot.CheeseApplyChance, .buildsUp = true});
    add(shot.AppliesBleed,
        {.effect = shot.bleedEffect, .chance = shot.BleedApplyChance, .buildsUp = true, .isOfShot = true});
    add(shot.AppliesFire, {shot.fireEffect, shot.FireApplyChance});
    return effects;
}
