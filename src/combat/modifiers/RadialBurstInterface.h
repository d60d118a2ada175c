#pragma once
#include "combat/modifiers/PlayerItemProjectileInterface.h"

// Fires all around a player, in one ring or in waves. Angles are degrees, times seconds. With beams, NumberWaves is how
// long they last.
struct RadialBurstInterface {
    PlayerItemProjectileInterface ProjectileInterface;
    int MinToSpawnPerWave = 10;
    int MaxToSpawnPerWave = 10;
    int NumberWaves = 1;
    int NumberSubwaves = 1;
    float TimeBetweenWaves = 1;
    bool SpiralWaves = false;
    bool AlignFirstShot = false;
    float AlignOffset = 0;
    bool SweepBeams = false;
    float BeamSweepDegrees = 360;
    bool AimFirstAtNearestEnemy = false;
    bool FixOverlapCollision = false;
    bool ForceAllowGoop = false;

    Event<void(Projectile* projectile)> CustomPostProcessProjectile;

    void DoBurst(PlayerController* source, std::optional<Vector2> overrideSpawnPoint = {},
                 std::optional<Vector2> spawnPointOffset = {}) const;

private:
    // Where it comes from: from the source unless there is another point.
    struct Place {
        std::optional<Vector2> point;
        Vector2 offset;

        Vector2 From(Vector2 source) const { return point.value_or(source) + offset; }
    };

    void ImmediateBurst(const Projectile& original, PlayerController* source, const Place& place) const;
    static FreeRoutine HandleBurst(RadialBurstInterface burst, Ref<Projectile> original, Ref<PlayerController> source,
                                   Place place);
    void Fire(const Projectile& original, PlayerController* source, float angle, const Place& place) const;
    void InternalPostProcessProjectile(Projectile* projectile) const;
};
