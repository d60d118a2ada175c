#pragma once
#include "engine/Core.h"

class AIBulletBank;
class EphemeralObject;
class GameActor;
class Projectile;
class SpeculativeRigidbody;
struct BulletScriptSelector;

namespace Orvik::BulletScript {
class Bullet;
}

// Creates and removes what comes and goes: projectiles, effects, debris, decals. Each floor has one. What is needed
// often is taken from the pool of its template, unless ignoresPools. Without a manager most operations give null.
class SpawnManager : public Component {
public:
    // Under these the spawned objects are kept.
    Ref<Transform> Debris;
    Ref<Transform> Decals;
    Ref<Transform> ParticleSystems;
    Ref<Transform> Projectiles;
    Ref<Transform> VFX;
    int MaxObjects = 255;  // as the options say
    int MaxDecalPerArea = 5;
    int MaxDecalAreaWidth = 2;  // half the side of the area, in units
    bool UsesPerRoomObjectLimit = false;
    int MaxObjectsPerRoom = 100;

    static SpawnManager* Instance() { return s_instance; }
    static bool HasInstance() { return static_cast<bool>(s_instance); }
    static void SetInstance(SpawnManager* value) { s_instance = value; }

    static GameObject* Spawn(GameObject* original, Transform* parent, bool ignoresPools = false);
    static GameObject* Spawn(GameObject* original, Vector3 position, Quaternion rotation, Transform* parent,
                             bool ignoresPools = false);
    static GameObject* SpawnVFX(GameObject* original, bool ignoresPools = false);
    static GameObject* SpawnVFX(GameObject* original, Vector3 position, Quaternion rotation = {},
                                bool ignoresPools = false);
    static GameObject* SpawnProjectile(GameObject* original, Vector3 position, Quaternion rotation, bool ignoresPools);
    static GameObject* SpawnProjectile(const std::string& resourcePath, Vector3 position, Quaternion rotation);
    // Never pooled.
    static GameObject* SpawnDebris(GameObject* original, Vector3 position = {}, Quaternion rotation = {});
    static GameObject* SpawnParticleSystem(GameObject* original, Vector3 position = {}, Quaternion rotation = {});
    static GameObject* SpawnDecal(GameObject* original);
    // Null when there are too many more important decals around.
    static GameObject* SpawnDecal(GameObject* original, Vector3 position, Quaternion rotation, bool ignoresPools);

    // Gives a pooled object back, and destroys any other. Whether a pool took it.
    static bool Despawn(GameObject* instance);
    static bool IsSpawned(const GameObject* instance);
    static bool IsPooled(const GameObject* instance);

    // Runs a pattern that goes on without its owner: from the centre of the owner's hit box unless a position is given,
    // towards the players unless a direction is. The name is that of the killer on the game over screen.
    static void SpawnBulletScript(GameActor* owner, const BulletScriptSelector& bulletScript,
                                  std::optional<Vector2> pos = {}, std::optional<Vector2> direction = {},
                                  bool collidesWithEnemies = false, const std::string& ownerName = {});
    static void SpawnBulletScript(
        GameActor* owner, Vector2 pos, AIBulletBank* sourceBulletBank, const BulletScriptSelector& bulletScript,
        const std::string& ownerName, SpeculativeRigidbody* sourceRigidbody = nullptr,
        std::optional<Vector2> direction = {}, bool collidesWithEnemies = false,
        const Event<void(Orvik::BulletScript::Bullet* bullet, Projectile* projectile)>& onBulletCreated = {});

    // The clutter that is counted.
    static void RegisterEphemeralObject(EphemeralObject* obj);
    static void DeregisterEphemeralObject(EphemeralObject* obj);
    void ClearRectOfDecals(Vector2 minPos, Vector2 maxPos);
    // After the player has chosen another amount in the options.
    void OnDebrisQuantityChanged();

    void WhenCreated() override;

private:
    static inline Ref<SpawnManager> s_instance;
};
