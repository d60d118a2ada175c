#pragma once
#include "core/TimeInvariantBehaviour.h"

// How long the game holds its breath after a hit: from minFriction to maxFriction seconds, by the damage.
struct StickyFrictionManagerDamageFriction {
    bool enabled = false;
    float minFriction = 0, maxFriction = 0;
    float minDamage = 0, maxDamage = 0;
};

// One moment in which time goes slower, or stands still.
struct StickyFrictionModifier {
    float length;     // in seconds of real time, as long as the player's options want it
    float magnitude;  // the speed of time
    bool usesFalloff;
    float elapsed = 0;

    StickyFrictionModifier(float length, float magnitude, bool falloff);
    float GetCurrentMagnitude() const;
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

    void InvariantUpdate(float realDeltaTime) override;
    void WhenDestroyed() override;

private:
    static constexpr float FRICTION_REDUCTION_TIME = 0.5f;
    static constexpr float FRICTION_REDUCTION_FALLOFF = 0.5f;

    void InternalRegisterFrict(StickyFrictionModifier modifier, bool ignoreFrictReduction);
    Routine ReduceNextFriction();

    std::vector<StickyFrictionModifier> m_fricts;
    float m_currentMinFriction = 0;  // time doesn't go slower than this while an earlier moment is still remembered
};
