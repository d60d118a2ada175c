#pragma once
#include "actors/CoreDamageTypes.h"
#include "engine/Core.h"
#include "engine/core/Asset.h"
#include "world/effects/VFXPool.h"

class GameActorCharmEffect;
class GameActorCheeseEffect;
class GameActorFireEffect;
class GameActorHealthEffect;
class GameActorSpeedEffect;
class Texture;

ENUM(GoopDefinitionGoopIgnitionMode, NONE = 0, IGNITE = 1, DOUSE = 2);

// What projectiles of some damage types do to a goop.
struct GoopDefinitionGoopDamageTypeInteraction {
    CoreDamageTypes damageType{};
    bool electrifiesGoop = false;
    bool freezesGoop = false;
    GoopDefinitionGoopIgnitionMode ignitionMode = GoopDefinitionGoopIgnitionMode::NONE;
};

// One kind of floor liquid: oil, poison, water, fire, webs. Times are seconds, damage to enemies is for a second.
class GoopDefinition : public Asset {
public:
    using GoopDamageTypeInteraction = GoopDefinitionGoopDamageTypeInteraction;

    Ref<Texture> goopTexture;
    Ref<Texture> worldTexture;  // the frozen look
    bool usesWorldTextureByDefault = false;
    Color32 baseColor32{255, 255, 255};

    bool usesLifespan = true;
    float lifespan = 10;
    float fadePeriod = 2;  // the last part of it, in which the goop is harmless
    Color32 fadeColor32{128, 128, 128, 0};
    float lifespanRadialReduction = 3;  // less life at the rim

    bool damagesPlayers = false;
    float damageToPlayers = 0.5f;
    float delayBeforeDamageToPlayers = 0.5f;
    CoreDamageTypes damageTypes{};
    bool damagesEnemies = false;
    float damagePerSecondtoEnemies = 10;
    std::vector<GoopDamageTypeInteraction> goopDamageTypeInteractions;

    bool usesAmbientGoopFX = false;
    float ambientGoopFXChance = 0.01f;
    VFXPool ambientGoopFX;
    bool usesAcidAudio = false;
    bool isOily = false;
    bool usesWaterVfx = true;  // under the feet of those who walk in it
    bool eternal = false;      // no other goop covers it
    bool usesOverrideOpaqueness = false;
    float overrideOpaqueness = 0.5f;

    bool CanBeIgnited = false;
    float igniteSpreadTime = 0.1f;
    bool SelfIgnites = false;
    float selfIgniteDelay = 0.5f;
    bool ignitionChangesLifetime = false;
    float ignitedLifetime = 5;
    bool playerStepsChangeLifetime = false;
    float playerStepsLifetime = 2;
    float fireDamagePerSecondToEnemies = 10;
    bool fireBurnsEnemies = true;
    Ref<GameActorFireEffect> fireEffect;
    Color32 igniteColor32{255, 128, 128};  // beside the fire
    Color32 fireColor32{255, 0, 0};
    bool UsesGreenFire = false;

    bool CanBeElectrified = false;
    float electrifiedDamageToPlayer = 0.5f;
    float electrifiedDamagePerSecondToEnemies = 10;
    float electrifiedTime = 2;

    bool CanBeFrozen = false;
    float freezeLifespan = 10;
    float freezeSpreadTime = 0.1f;
    Color32 prefreezeColor32{238, 240, 255};  // beside the frost
    Color32 frozenColor32{238, 240, 255};

    // On entering, or in every frame inside.
    bool AppliesSpeedModifier = false;
    bool AppliesSpeedModifierContinuously = false;
    Ref<GameActorSpeedEffect> SpeedModifierEffect;
    bool AppliesDamageOverTime = false;
    Ref<GameActorHealthEffect> HealthModifierEffect;
    bool DrainsAmmo = false;
    float PercentAmmoDrainPerSecond = 0.1f;
    bool AppliesCharm = false;
    Ref<GameActorCharmEffect> CharmModifierEffect;
    bool AppliesCheese = false;
    Ref<GameActorCheeseEffect> CheeseModifierEffect;

    // Of a cell at this part of the way from the centre to the rim.
    float GetLifespan(float radialFraction) const;
};
