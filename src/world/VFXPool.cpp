/*
 * Picks one complex from the pool for each spawn and forwards the call to it. The spawning methods
 * go through GetEffect(), whose null means that nothing is shown. The upkeep methods go to all
 * complexes instead, since earlier spawns may have come from any of them. The only state that the
 * choice changes is m_iterator, the turn of sequential pools.
 */
#include "world/VFXPool.h"

#include "engine/math/Random.h"

RECORD(VFXPool, type, effects);

// The pointer leads into effects, so it holds only until that list is changed. The check for an
// empty list comes first because the cases below index it and divide by its size.
VFXComplex* VFXPool::GetEffect() {
    if (effects.empty()) return nullptr;
    int count = static_cast<int>(effects.size());
    switch (type) {
        case VFXPoolType::None: return nullptr;
        // Both take the first complex and leave any others unused.
        case VFXPoolType::All:
        case VFXPoolType::Single: return &effects[0];
        case VFXPoolType::SequentialGroups: {
            VFXComplex* effect = &effects[m_iterator];
            // Three effects come in the order 0, 1, 2, 0. Asking uses up the turn, whether or not
            // the caller spawns anything.
            m_iterator = (m_iterator + 1) % count;
            return effect;
        }
        // Relies on Range() leaving out count itself, which would be one past the end.
        case VFXPoolType::RandomGroups: return &effects[Random::Range(0, count)];
    }
    // Reached only by a number that is none of the named types.
    Log::Warning("Unknown VFXPoolType {0}", ToText(type));
    return nullptr;
}

void VFXPool::SpawnAtPosition(float xPosition, float yPositionAtGround, float heightOffGround, float zRotation,
                              Transform* parent, std::optional<Vector2> sourceNormal,
                              std::optional<Vector2> sourceVelocity, bool keepReferences,
                              const SpawnMethod& spawnMethod, bool ignoresPools) {
    if (VFXComplex* effect = GetEffect())
        effect->SpawnAtPosition(xPosition, yPositionAtGround, heightOffGround, zRotation, parent, sourceNormal,
                                sourceVelocity, keepReferences, spawnMethod, ignoresPools);
}
void VFXPool::SpawnAtPosition(Vector3 position, float zRotation, Transform* parent, std::optional<Vector2> sourceNormal,
                              std::optional<Vector2> sourceVelocity, std::optional<float> heightOffGround,
                              bool keepReferences, const SpawnMethod& spawnMethod, spkBaseSprite* spriteParent,
                              bool ignoresPools) {
    if (VFXComplex* effect = GetEffect())
        effect->SpawnAtPosition(position, zRotation, parent, sourceNormal, sourceVelocity, heightOffGround,
                                keepReferences, spawnMethod, spriteParent, ignoresPools);
}
void VFXPool::SpawnAtTilemapPosition(Vector3 position, float yPositionAtGround, float zRotation, Vector2 sourceNormal,
                                     Vector2 sourceVelocity, bool keepReferences, const SpawnMethod& spawnMethod,
                                     bool ignoresPools) {
    // Splits the position into ground and height: y 12 over a ground at 10 spawns at 10 with a
    // height of 2. The z isn't used, and there is no parent.
    SpawnAtPosition(position.x, yPositionAtGround, position.y - yPositionAtGround, zRotation, nullptr, sourceNormal,
                    sourceVelocity, keepReferences, spawnMethod, ignoresPools);
}
void VFXPool::SpawnAtLocalPosition(Vector3 localPosition, float zRotation, Transform* parent,
                                   std::optional<Vector2> sourceNormal, std::optional<Vector2> sourceVelocity,
                                   bool keepReferences, const SpawnMethod& spawnMethod, bool ignoresPools) {
    if (VFXComplex* effect = GetEffect())
        effect->SpawnAtLocalPosition(localPosition, zRotation, parent, sourceNormal, sourceVelocity, keepReferences,
                                     spawnMethod, ignoresPools);
}
// Goes by the list and not by the type, so even a pool of type None is looked after.
void VFXPool::RemoveDespawnedVfx() {
    for (VFXComplex& effect : effects) effect.RemoveDespawnedVfx();
}

void VFXPool::DestroyAll() {
    for (VFXComplex& effect : effects) effect.DestroyAll();
}

void VFXPool::ForEach(const std::function<void(GameObject*)>& action) {
    for (VFXComplex& effect : effects) effect.ForEach(action);
}

void VFXPool::ToggleRenderers(bool value) {
    for (VFXComplex& effect : effects) effect.ToggleRenderers(value);
}

void VFXPool::SetHeightOffGround(float height) {
    for (VFXComplex& effect : effects) effect.SetHeightOffGround(height);
}
