#include "world/VFXPool.h"

#include "engine/math/Random.h"

RECORD(VFXPool, type, effects);

VFXComplex* VFXPool::GetEffect() {
    if (effects.empty()) return nullptr;
    int count = static_cast<int>(effects.size());
    switch (type) {
        case VFXPoolType::None: return nullptr;
        case VFXPoolType::All:
        case VFXPoolType::Single: return &effects[0];
        case VFXPoolType::SequentialGroups: {
            VFXComplex* effect = &effects[m_iterator];
            m_iterator = (m_iterator + 1) % count;
            return effect;
        }
        case VFXPoolType::RandomGroups: return &effects[Random::Range(0, count)];
    }
    Log::Warning("Unknown VFXPoolType {0}", ToText(type));
    return nullptr;
}

void VFXPool::SpawnAtPosition(float xPosition, float yPositionAtGround, float heightOffGround, float zRotation,
                              Transform* parent, std::optional<Vector2> sourceNormal,
                              std::optional<Vector2> sourceVelocity, bool keepReferences,
                              const SpawnMethod& spawnMethod, bool ignoresPools) {
    NotBuiltYet();
}
void VFXPool::SpawnAtPosition(Vector3 position, float zRotation, Transform* parent, std::optional<Vector2> sourceNormal,
                              std::optional<Vector2> sourceVelocity, std::optional<float> heightOffGround,
                              bool keepReferences, const SpawnMethod& spawnMethod, spkBaseSprite* spriteParent,
                              bool ignoresPools) {
    NotBuiltYet();
}
void VFXPool::SpawnAtTilemapPosition(Vector3 position, float yPositionAtGround, float zRotation, Vector2 sourceNormal,
                                     Vector2 sourceVelocity, bool keepReferences, const SpawnMethod& spawnMethod,
                                     bool ignoresPools) {
    NotBuiltYet();
}
void VFXPool::SpawnAtLocalPosition(Vector3 localPosition, float zRotation, Transform* parent,
                                   std::optional<Vector2> sourceNormal, std::optional<Vector2> sourceVelocity,
                                   bool keepReferences, const SpawnMethod& spawnMethod, bool ignoresPools) {
    NotBuiltYet();
}
void VFXPool::RemoveDespawnedVfx() { NotBuiltYet(); }
void VFXPool::DestroyAll() { NotBuiltYet(); }
void VFXPool::ForEach(const std::function<void(GameObject*)>& action) { NotBuiltYet(); }
void VFXPool::ToggleRenderers(bool value) { NotBuiltYet(); }
void VFXPool::SetHeightOffGround(float height) { NotBuiltYet(); }
