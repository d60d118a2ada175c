#pragma once
#include "bulletscript/BulletScriptSelector.h"
#include "engine/math/AnimationCurve.h"

// The numbers of a projectile.
struct ProjectileData {
    // What reflected or misdirected enemy bullets deal to enemies at least, and enemy bullets to breakables.
    static constexpr float FixedFallbackDamageToEnemies = 10;
    static constexpr float FixedEnemyDamageToBreakables = 8;

    float damage = 2.5f;
    float speed = 10;  // units a second
    float range = 10;  // units
    float force = 10;  // knockback
    float damping = 0;
    // The curve gives the share of the speed over the duration.
    bool UsesCustomAccelerationCurve = false;
    AnimationCurve AccelerationCurve;
    float CustomAccelerationCurveDuration = 1;
    float IgnoreAccelCurveTime = 0;              // seconds before the curve begins; copies start without
    BulletScriptSelector onDestroyBulletScript;  // runs where the projectile ends

    ProjectileData() = default;
    ProjectileData(const ProjectileData& other) { SetAll(other); }
    ProjectileData(ProjectileData&& other) = default;
    ProjectileData& operator=(const ProjectileData& other) {
        SetAll(other);
        return *this;
    }
    ProjectileData& operator=(ProjectileData&& other) = default;

    void SetAll(const ProjectileData& other);
};
