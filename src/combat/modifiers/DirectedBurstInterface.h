#pragma once
#include "combat/modifiers/PlayerItemProjectileInterface.h"

// Fires a fan from a player, at once or in waves. Angles are degrees, times seconds. With beams, NumberWaves is how
// long they last.
struct DirectedBurstInterface {
    PlayerItemProjectileInterface ProjectileInterface;
    int MinToSpawnPerWave = 10;
    int MaxToSpawnPerWave = 10;
    int NumberWaves = 1;
    float TimeBetweenWaves = 1;
    bool SpiralWaves = false;
    float AngleSubtended = 30;
    bool UseShotgunStyleVelocityModifier = false;
    bool ForceAllowGoop = false;

    void DoBurst(PlayerController* source, float aimAngle) const;

private:
    static FreeRoutine HandleBurst(DirectedBurstInterface burst, Ref<Projectile> original, Ref<PlayerController> source,
                                   float aimAngle);
    float AngleOf(int shot, int count, float aimAngle) const;
    void Fire(const Projectile& original, PlayerController* source, float angle) const;
    void AddHoming(const PlayerController& source, Projectile* projectile) const;
};
