/*
 * Gives the CLASS macro the base and all seventeen fields of the header; one added there has to be
 * added here for the macro to know it.
 */
#include "combat/ChainLightningModifier.h"

CLASS(ChainLightningModifier, OrvikBehaviour, LinkVFXPrefab, damageTypes, RequiresSameProjectileClass,
      maximumLinkDistance, damagePerHit, damageCooldown, CanChainToAnyProjectile, UseForcedLinkProjectile,
      ForcedLinkProjectile, BackLinkProjectile, DamagesPlayers, DamagesEnemies, UsesDispersalParticles,
      DispersalDensity, DispersalMinCoherency, DispersalMaxCoherency, DispersalParticleSystemPrefab);
