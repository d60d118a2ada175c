#pragma once
#include "core/TimeInvariantBehaviour.h"

// How long the game holds its breath after a hit: from minFriction to maxFriction seconds, by the damage.
struct StickyFrictionManagerDamageFriction {
    bool enabled = false;
    float minFriction = 0, maxFriction = 0;
    float minDamage = 0, maxDamage = 0;
};

// Stops the game's time for a moment after hits, deaths and explosions.
class StickyFrictionManager : public TimeInvariantBehaviour {
public:
    using DamageFriction = StickyFrictionManagerDamageFriction;

    bool FrictionEnabled = true;
    DamageFriction enemyDamage;
    DamageFriction playerDamage;
    DamageFriction swordDamage;
    float enemyDeathFriction = 0.075f;
    float explosionFriction = 0.1f;

    // Made at the first use.
    static StickyFrictionManager* Instance();

    void RegisterPlayerDamageStickyFriction(float damage) { RegisterDamageStickyFriction(damage, playerDamage); }
    void RegisterOtherDamageStickyFriction(float damage) { RegisterDamageStickyFriction(damage, enemyDamage); }
    void RegisterSwordDamageStickyFriction(float damage) { RegisterDamageStickyFriction(damage, swordDamage); }
    void RegisterDamageStickyFriction(float damage, const DamageFriction& friction);
    void RegisterDeathStickyFriction();
    void RegisterExplosionStickyFriction();
    // In place of all others. The magnitude is the speed of time, which returns to normal at once or, with falloff,
    // over the length.
    void RegisterCustomStickyFriction(float length, float magnitude, bool falloff, bool ignoreFrictReduction = false);
};
