/*
 * Declares a pool that offers the same spawning calls as a single complex, so that its users
 * needn't know how the choice is made. The type decides which complex GetEffect() returns, and the
 * calls for upkeep reach them all.
 */
#pragma once
#include "world/VFXComplex.h"

// GetEffect() has a case for each of these, so a new type needs one there too; until then it gives
// a warning and null.
ENUM(VFXPoolType, None = 0, All = 1, SequentialGroups = 2, RandomGroups = 3, Single = 4);

// The effects among which guns, enemies and props choose each time they show one. An empty pool shows nothing.
struct VFXPool {
    using SpawnMethod = VFXComplex::SpawnMethod;

    // As long as this is None the pool shows nothing, even when effects is filled.
    VFXPoolType type = VFXPoolType::None;
    std::vector<VFXComplex> effects;

    // The one whose turn it is, or null.
    VFXComplex* GetEffect();

    void SpawnAtPosition(float xPosition, float yPositionAtGround, float heightOffGround, float zRotation,
                         Transform* parent = nullptr, std::optional<Vector2> sourceNormal = {},
                         std::optional<Vector2> sourceVelocity = {}, bool keepReferences = false,
                         const SpawnMethod& spawnMethod = {}, bool ignoresPools = false);
    void SpawnAtPosition(Vector3 position, float zRotation = 0, Transform* parent = nullptr,
                         std::optional<Vector2> sourceNormal = {}, std::optional<Vector2> sourceVelocity = {},
                         std::optional<float> heightOffGround = {}, bool keepReferences = false,
                         const SpawnMethod& spawnMethod = {}, spkBaseSprite* spriteParent = nullptr,
                         bool ignoresPools = false);
    // The ground's y comes separately, and the height is worked out from the two. Normal and
    // velocity are required here.
    void SpawnAtTilemapPosition(Vector3 position, float yPositionAtGround, float zRotation, Vector2 sourceNormal,
                                Vector2 sourceVelocity, bool keepReferences = false,
                                const SpawnMethod& spawnMethod = {}, bool ignoresPools = false);
    void SpawnAtLocalPosition(Vector3 localPosition, float zRotation, Transform* parent,
                              std::optional<Vector2> sourceNormal = {}, std::optional<Vector2> sourceVelocity = {},
                              bool keepReferences = false, const SpawnMethod& spawnMethod = {},
                              bool ignoresPools = false);

    void RemoveDespawnedVfx();
    void DestroyAll();
    void ForEach(const std::function<void(GameObject*)>& action);
    void ToggleRenderers(bool value);
    void SetHeightOffGround(float height);

private:
    // A copy of the pool takes the turn along and then counts on its own.
    int m_iterator = 0;  // the next one of SequentialGroups
};
