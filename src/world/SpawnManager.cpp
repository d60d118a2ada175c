#include "world/SpawnManager.h"

#include "engine/scene/Pool.h"
#include "run/OrvikResources.h"

CLASS(SpawnManager, Component, Debris, Decals, ParticleSystems, Projectiles, VFX, MaxObjects, MaxDecalPerArea,
      MaxDecalAreaWidth, UsesPerRoomObjectLimit, MaxObjectsPerRoom);

GameObject* SpawnManager::Spawn(GameObject* original, Transform* parent, bool ignoresPools) {
    return Spawn(original, {}, {}, parent, ignoresPools);
}
GameObject* SpawnManager::Spawn(GameObject* original, Vector3 position, Quaternion rotation, Transform* parent,
                                bool ignoresPools) {
    if (!IsAlive(original)) {
        Log::Error("There is no template to spawn an object from.");
        return nullptr;
    }
    return ignoresPools ? GameObject::Instantiate(original, position, rotation, parent)
                        : Pool::Of(original)->Take(position, rotation, parent);
}

GameObject* SpawnManager::SpawnVFX(GameObject* original, bool ignoresPools) {
    return SpawnVFX(original, {}, {}, ignoresPools);
}
GameObject* SpawnManager::SpawnVFX(GameObject* original, Vector3 position, Quaternion rotation, bool ignoresPools) {
    return s_instance ? Spawn(original, position, rotation, s_instance->VFX, ignoresPools) : nullptr;
}
GameObject* SpawnManager::SpawnProjectile(GameObject* original, Vector3 position, Quaternion rotation,
                                          bool ignoresPools) {
    return s_instance ? Spawn(original, position, rotation, nullptr, ignoresPools) : nullptr;
}
GameObject* SpawnManager::SpawnProjectile(const std::string& resourcePath, Vector3 position, Quaternion rotation) {
    return Spawn(OrvikResources::Load(resourcePath), position, rotation, nullptr, true);
}
GameObject* SpawnManager::SpawnDebris(GameObject* original, Vector3 position, Quaternion rotation) {
    return s_instance ? Spawn(original, position, rotation, nullptr, true) : nullptr;
}
GameObject* SpawnManager::SpawnParticleSystem(GameObject* original, Vector3 position, Quaternion rotation) {
    return s_instance ? Spawn(original, position, rotation, s_instance->ParticleSystems, true) : nullptr;
}
GameObject* SpawnManager::SpawnDecal(GameObject* original) { return NotBuiltYet(); }
GameObject* SpawnManager::SpawnDecal(GameObject* original, Vector3 position, Quaternion rotation, bool ignoresPools) {
    return NotBuiltYet();
}

bool SpawnManager::Despawn(GameObject* instance) {
    if (IsPooled(instance)) {
        Pool::Holding(instance)->GiveBack(instance);
        return true;
    }
    if (IsAlive(instance)) instance->Destroy();
    return false;
}
bool SpawnManager::IsSpawned(const GameObject* instance) {
    const Pool* pool = Pool::Holding(instance);
    return pool && pool->IsTaken(instance);
}
bool SpawnManager::IsPooled(const GameObject* instance) { return Pool::Holding(instance) != nullptr; }

void SpawnManager::SpawnBulletScript(GameActor* owner, const BulletScriptSelector& bulletScript,
                                     std::optional<Vector2> pos, std::optional<Vector2> direction,
                                     bool collidesWithEnemies, const std::string& ownerName) {
    NotBuiltYet();
}
void SpawnManager::SpawnBulletScript(
    GameActor* owner, Vector2 pos, AIBulletBank* sourceBulletBank, const BulletScriptSelector& bulletScript,
    const std::string& ownerName, SpeculativeRigidbody* sourceRigidbody, std::optional<Vector2> direction,
    bool collidesWithEnemies,
    const Event<void(Orvik::BulletScript::Bullet* bullet, Projectile* projectile)>& onBulletCreated) {
    NotBuiltYet();
}
void SpawnManager::RegisterEphemeralObject(EphemeralObject* obj) { NotBuiltYet(); }
void SpawnManager::DeregisterEphemeralObject(EphemeralObject* obj) { NotBuiltYet(); }
void SpawnManager::ClearRectOfDecals(Vector2 minPos, Vector2 maxPos) { NotBuiltYet(); }
void SpawnManager::OnDebrisQuantityChanged() { NotBuiltYet(); }
void SpawnManager::WhenCreated() {
    s_instance = this;
    OnDebrisQuantityChanged();
}
