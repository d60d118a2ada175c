/*
 * Spawns what a projectile's hit shows on walls, on bodies and at its death. Each handler first
 * gives up if the spot is hidden. The impact handlers then spawn their ordinary pool and, when the
 * caller asks for it and HasProjectileDeathVFX is set, a death pool at the same place. Wall hits
 * for which no pool is filled fall back to the material of the room. Callers can replace the way
 * wall effects are spawned, while hits on bodies use SpawnVFXEnemy.
 */
#include "combat/shots/ProjectileImpactVFXPool.h"

#include "combat/shots/Projectile.h"
#include "dungeon/Dungeon.h"
#include "dungeon/tiles/DungeonMaterial.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"
#include "world/SpawnManager.h"

CLASS(ProjectileImpactVFXPool, Object, alwaysUseMidair, tileMapVertical, tileMapHorizontal, enemy,
      suppressMidairDeathVfx, overrideMidairDeathVFX, midairInheritsRotation, midairInheritsVelocity,
      midairInheritsFlip, overrideMidairZHeight, overrideEarlyDeathVfx, HasProjectileDeathVFX, deathTileMapVertical,
      deathTileMapHorizontal, deathEnemy, deathAny, CenterDeathVFXOnProjectile, suppressHitEffectsIfOffscreen);

// A filled death pool counts only with its flag set. It then rules out the room's material even
// for hits that play no death effect.
bool ProjectileImpactVFXPool::HasTileMapVerticalEffects() const {
    return tileMapVertical.type != VFXPoolType::None ||
           (HasProjectileDeathVFX && deathTileMapVertical.type != VFXPoolType::None);
}

bool ProjectileImpactVFXPool::HasTileMapHorizontalEffects() const {
    return tileMapHorizontal.type != VFXPoolType::None ||
           (HasProjectileDeathVFX && deathTileMapHorizontal.type != VFXPoolType::None);
}

// Hiding needs the flag, a running game manager and a camera; if one of them is missing, the
// effect is shown.
bool ProjectileImpactVFXPool::IsHidden(Vector2 position) const {
    if (!suppressHitEffectsIfOffscreen || !GameManager::HasInstance()) return false;
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    return camera && !camera->PointIsVisible(position, 0.05f);
}

// Null without a game manager, a dungeon or materials, so callers must check. The room's visual
// type serves directly as the index and has to lie within the list.
static DungeonMaterial* MaterialAt(Vector2 position) {
    const Dungeon* dungeon = GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr;
    if (!dungeon || dungeon->roomMaterialDefinitions.empty()) return nullptr;
    return dungeon->roomMaterialDefinitions[dungeon->data->GetRoomVisualTypeAtPosition(position)];
}

void ProjectileImpactVFXPool::HandleTileMapImpactVertical(Vector3 position, float heightOffGroundOffset, float rotation,
                                                          Vector2 sourceNormal, Vector2 sourceVelocity,
                                                          bool playProjectileDeathVfx, Transform* parent,
                                                          const SpawnMethod& overrideSpawnMethod,
                                                          const SpawnMethod& overrideDeathSpawnMethod) {
    if (IsHidden(position)) return;
    // Turns the room's effects as well as the pools' own, so a rotation of 0 reaches both as 90.
    // Horizontal hits pass theirs on unchanged.
    rotation += 90;
    if (!HasTileMapVerticalEffects()) {
        // The spawn overrides and the wish for death effects play no part in this fallback.
        if (DungeonMaterial* material = MaterialAt(position))
            material->SpawnRandomVertical(position, rotation, parent, sourceNormal, sourceVelocity);
        return;
    }
    // Splits y into a ground line and a height above it that add up to y again. With y 12.6 and an
    // offset of 0.5, the ground is 11.5 and the height 1.1; a larger offset lowers the ground and
    // raises the height equally.
    float ground = std::floor(position.y) - heightOffGroundOffset;
    tileMapVertical.SpawnAtPosition(position.x, ground, position.y - ground, rotation, parent, sourceNormal,
                                    sourceVelocity, false, overrideSpawnMethod);
    if (playProjectileDeathVfx && HasProjectileDeathVFX)
        deathTileMapVertical.SpawnAtPosition(position.x, ground, position.y - ground, rotation, parent, sourceNormal,
                                             sourceVelocity, false, overrideDeathSpawnMethod);
}

void ProjectileImpactVFXPool::HandleTileMapImpactHorizontal(Vector3 position, float rotation, Vector2 sourceNormal,
                                                            Vector2 sourceVelocity, bool playProjectileDeathVfx,
                                                            Transform* parent, const SpawnMethod& overrideSpawnMethod,
                                                            const SpawnMethod& overrideDeathSpawnMethod) {
    if (IsHidden(position)) return;
    if (!HasTileMapHorizontalEffects()) {
        if (DungeonMaterial* material = MaterialAt(position))
            material->SpawnRandomHorizontal(position, rotation, parent, sourceNormal, sourceVelocity);
        return;
    }
    // The position goes in whole, with the height left empty, as there is no ground line to split
    // off here.
    tileMapHorizontal.SpawnAtPosition(position, rotation, parent, sourceNormal, sourceVelocity, {}, false,
                                      overrideSpawnMethod);
    if (playProjectileDeathVfx && HasProjectileDeathVFX)
        deathTileMapHorizontal.SpawnAtPosition(position, rotation, parent, sourceNormal, sourceVelocity, {}, false,
                                               overrideDeathSpawnMethod);
}

void ProjectileImpactVFXPool::HandleEnemyImpact(Vector3 position, float rotation, Transform* enemyTransform,
                                                Vector2 sourceNormal, Vector2 sourceVelocity,
                                                bool playProjectileDeathVfx, bool isObject) {
    if (IsHidden(position)) return;
    std::optional<float> height;
    // The height stays empty at the default depth of 0.8; a global depth of 1.5 would be passed on
    // as 1.5. Comparing floats exactly works because a reset assigns the very same constant.
    if (Projectile::CurrentProjectileDepth != Projectile::c_DefaultProjectileDepth)
        height = Projectile::CurrentProjectileDepth;
    enemy.SpawnAtPosition(position, rotation, enemyTransform, sourceNormal, sourceVelocity, height, false,
                          isObject ? SpawnMethod(SpawnVFXEnemy) : SpawnMethod());
    // Goes through SpawnVFXEnemy whatever isObject says; that flag decides only about the ordinary
    // effect above.
    if (playProjectileDeathVfx && HasProjectileDeathVFX)
        deathEnemy.SpawnAtPosition(position, rotation, enemyTransform, sourceNormal, sourceVelocity, height, false,
                                   SpawnVFXEnemy);
}

// Doesn't look at HasProjectileDeathVFX, so whether a death effect is due is up to the caller.
void ProjectileImpactVFXPool::HandleProjectileDeathVFX(Vector3 position, float rotation, Transform* enemyTransform,
                                                       Vector2 sourceNormal, Vector2 sourceVelocity, bool isObject) {
    if (IsHidden(position)) return;
    deathAny.SpawnAtPosition(position, rotation, enemyTransform, sourceNormal, sourceVelocity, {}, false,
                             isObject ? SpawnMethod(SpawnVFXEnemy) : SpawnMethod());
}

// Has the form of a SpawnMethod, so that pools can call it for each effect they spawn.
GameObject* ProjectileImpactVFXPool::SpawnVFXEnemy(GameObject* effect, Vector3 position, Quaternion rotation,
                                                   bool ignoresPools) {
    GameObject* vfx = SpawnManager::SpawnVFX(effect, position, rotation, ignoresPools);
    // Only a spawned object with this tag and an animator gets the dust clip; others, null
    // included, are returned as they came.
    spkSpriteAnimator* animator =
        vfx && vfx->Tag() == "DefaultEnemyHitVFX" ? vfx->GetComponent<spkSpriteAnimator>() : nullptr;
    if (animator) {
        animator->deferNextStartClip = true;
        animator->Play("Dust_Impact_Enemy");
    }
    return vfx;
}
