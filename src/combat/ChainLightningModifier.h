/*
 * Holds the settings of lightning between projectiles: how it looks, what it may link to and whom
 * it hurts. It has no methods of its own, only defaults.
 */
#pragma once
#include "actors/CoreDamageTypes.h"
#include "core/OrvikBehaviour.h"

// Links projectiles by lightning that hurts who is in the way.
class ChainLightningModifier : public OrvikBehaviour {
public:
    Ref<GameObject> LinkVFXPrefab;
    CoreDamageTypes damageTypes = CoreDamageTypes::None;
    bool RequiresSameProjectileClass = false;
    float maximumLinkDistance = 8;
    float damagePerHit = 5;
    float damageCooldown = 1;
    bool CanChainToAnyProjectile = false;
    bool UseForcedLinkProjectile = false;
    Ref<Projectile> ForcedLinkProjectile;
    Ref<Projectile> BackLinkProjectile;
    // By default enemies alone are hurt; the two flags are independent, so both sides can be.
    bool DamagesPlayers = false;
    bool DamagesEnemies = true;
    bool UsesDispersalParticles = false;
    float DispersalDensity = 3;
    float DispersalMinCoherency = 0.2f;
    float DispersalMaxCoherency = 1;
    Ref<GameObject> DispersalParticleSystemPrefab;
};
