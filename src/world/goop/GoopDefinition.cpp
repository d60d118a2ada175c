/*
 * Lists the fields of the goop types for the engine and works out how long a cell lives.
 */
#include "world/goop/GoopDefinition.h"

#include "engine/math/Mathf.h"

RECORD(GoopDefinitionGoopDamageTypeInteraction, damageType, electrifiesGoop, freezesGoop, ignitionMode);
CLASS(GoopDefinition, Asset, goopTexture, worldTexture, usesWorldTextureByDefault, baseColor32, usesLifespan, lifespan,
      fadePeriod, fadeColor32, lifespanRadialReduction, damagesPlayers, damageToPlayers, delayBeforeDamageToPlayers,
      damageTypes, damagesEnemies, damagePerSecondtoEnemies, goopDamageTypeInteractions, usesAmbientGoopFX,
      ambientGoopFXChance, ambientGoopFX, usesAcidAudio, isOily, usesWaterVfx, eternal, usesOverrideOpaqueness,
      overrideOpaqueness, CanBeIgnited, igniteSpreadTime, SelfIgnites, selfIgniteDelay, ignitionChangesLifetime,
      ignitedLifetime, playerStepsChangeLifetime, playerStepsLifetime, fireDamagePerSecondToEnemies, fireBurnsEnemies,
      fireEffect, igniteColor32, fireColor32, UsesGreenFire, CanBeElectrified, electrifiedDamageToPlayer,
      electrifiedDamagePerSecondToEnemies, electrifiedTime, CanBeFrozen, freezeLifespan, freezeSpreadTime,
      prefreezeColor32, frozenColor32, AppliesSpeedModifier, AppliesSpeedModifierContinuously, SpeedModifierEffect,
      AppliesDamageOverTime, HealthModifierEffect, DrainsAmmo, PercentAmmoDrainPerSecond, AppliesCharm,
      CharmModifierEffect, AppliesCheese, CheeseModifierEffect);

// With the default lifespan of 10 and reduction of 3, the centre gets 10 seconds, a cell halfway
// 8.5 and the rim 7. A reduction larger than the lifespan would give the rim a negative life.
float GoopDefinition::GetLifespan(float radialFraction) const {
    // So large that taking frame times from it changes nothing in float, and such goop doesn't run
    // out by itself.
    if (!usesLifespan) return std::numeric_limits<float>::max();
    return Mathf::Lerp(lifespan, lifespan - lifespanRadialReduction, radialFraction);
}
