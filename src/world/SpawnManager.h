#pragma once
#include "engine/Core.h"

class AIBulletBank;
class EphemeralObject;
class RoomHandler;
class GameActor;
class Projectile;
class SpeculativeRigidbody;
class spkBaseSprite;
enum class EphemeralObjectEphemeralPriority : int;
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
    // At the middle of the sprite, and moving with it when it is attached. Null when there is no effect.
    static GameObject* PlayEffectOnSprite(spkBaseSprite* sprite, GameObject* effect, Vector3 offset,
                                          bool attached = true);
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
    int CurrentObjects() const { return static_cast<int>(m_objects.size()); }
    // With a limit for each room: in that of the primary player.
    int CurrentObjectsInRoom() const;

    void WhenCreated() override;

private:
    static constexpr int MAX_OBJECTS_HIGH = 800, MAX_OBJECTS_MED = 300, MAX_OBJECTS_LOW = 50;
    // So many above the limit fade out one by one, and the rest at once.
    static constexpr int kSurplusForFrames = 50;
    // The most important first.
    using ClutterList = std::vector<EphemeralObject*>;

    void AddObject(EphemeralObject* obj);
    void RemoveObject(EphemeralObject* obj);
    void AddToRoom(EphemeralObject* obj);
    void RemoveFromRoom(EphemeralObject* obj);
    Routine RemoveSurplusObjects();
    // Lets those fade out that are too many around a new decal. Whether more important ones leave no place for it.
    bool ClearRoomForDecal(Vector2 pos, EphemeralObjectEphemeralPriority priority);

    static inline Ref<SpawnManager> s_instance;

    bool m_isRemovingObjects = false;
    ClutterList m_objects;
    std::unordered_map<EphemeralObject*, RoomHandler*> m_objectToRoomMap;
    std::unordered_map<RoomHandler*, ClutterList> m_objectsByRoom;
};
