#pragma once
#include "world/effects/VFXPool.h"

// What shows where a projectile hits or ends.
class ProjectileImpactVFXPool : public Object {
public:
    using SpawnMethod = VFXPool::SpawnMethod;

    bool alwaysUseMidair = false;  // hits look like the end in mid-air
    VFXPool tileMapVertical;       // on the face of a wall
    VFXPool tileMapHorizontal;
    VFXPool enemy;

    bool suppressMidairDeathVfx = false;
    Ref<GameObject> overrideMidairDeathVFX;
    bool midairInheritsRotation = false;
    bool midairInheritsVelocity = false;
    bool midairInheritsFlip = false;
    int overrideMidairZHeight = -1;  // -1 keeps the effect's own
    Ref<GameObject> overrideEarlyDeathVfx;

    // These show in addition to those of the hit.
    bool HasProjectileDeathVFX = false;
    VFXPool deathTileMapVertical;
    VFXPool deathTileMapHorizontal;
    VFXPool deathEnemy;
    VFXPool deathAny;
    bool CenterDeathVFXOnProjectile = false;
    bool suppressHitEffectsIfOffscreen = false;

    bool HasTileMapVerticalEffects() const;
    bool HasTileMapHorizontalEffects() const;

    // Without effects of their own, walls show those of the room's material.
    void HandleTileMapImpactVertical(Vector3 position, float heightOffGroundOffset, float rotation,
                                     Vector2 sourceNormal, Vector2 sourceVelocity, bool playProjectileDeathVfx,
                                     Transform* parent = nullptr, const SpawnMethod& overrideSpawnMethod = {},
                                     const SpawnMethod& overrideDeathSpawnMethod = {});
    void HandleTileMapImpactHorizontal(Vector3 position, float rotation, Vector2 sourceNormal, Vector2 sourceVelocity,
                                       bool playProjectileDeathVfx, Transform* parent = nullptr,
                                       const SpawnMethod& overrideSpawnMethod = {},
                                       const SpawnMethod& overrideDeathSpawnMethod = {});
    void HandleEnemyImpact(Vector3 position, float rotation, Transform* enemyTransform, Vector2 sourceNormal,
                           Vector2 sourceVelocity, bool playProjectileDeathVfx, bool isObject = false);
    void HandleProjectileDeathVFX(Vector3 position, float rotation, Transform* enemyTransform, Vector2 sourceNormal,
                                  Vector2 sourceVelocity, bool isObject = false);

private:
    bool IsHidden(Vector2 position) const;
    static GameObject* SpawnVFXEnemy(GameObject* effect, Vector3 position, Quaternion rotation, bool ignoresPools);
};
