#pragma once
#include "engine/Core.h"

class spkBaseSprite;

// What an effect object turns to.
ENUM(VFXAlignment, Fixed = 0, NormalAligned = 1, VelocityAligned = 2);

// One object of a composite effect.
struct VFXObject {
    Ref<GameObject> effect;
    bool orphaned = false;  // not parented, only scaled like the parent
    bool attached = true;   // its sprite follows the owner's sprite
    bool persistsOnDeath = false;
    bool usesZHeight = false;
    float zHeight = 0;
    VFXAlignment alignment = VFXAlignment::Fixed;
    bool destructible = false;
};

// What shows effects at a place. With keepReferences the owner can reach the objects afterwards.
struct VFXSource {
    // How an object is made; SpawnManager::SpawnVFX unless another way is given.
    using SpawnMethod =
        std::function<GameObject*(GameObject* effect, Vector3 position, Quaternion rotation, bool ignoresPools)>;
    struct Placement;

    virtual ~VFXSource() = default;

    void SpawnAtPosition(float xPosition, float yPositionAtGround, float heightOffGround, float zRotation = 0,
                         Transform* parent = nullptr, std::optional<Vector2> sourceNormal = {},
                         std::optional<Vector2> sourceVelocity = {}, bool keepReferences = false,
                         const SpawnMethod& spawnMethod = {}, bool ignoresPools = false);
    void SpawnAtPosition(Vector3 position, float zRotation = 0, Transform* parent = nullptr,
                         std::optional<Vector2> sourceNormal = {}, std::optional<Vector2> sourceVelocity = {},
                         std::optional<float> heightOffGround = {}, bool keepReferences = false,
                         const SpawnMethod& spawnMethod = {}, spkBaseSprite* spriteParent = nullptr,
                         bool ignoresPools = false);
    void SpawnAtTilemapPosition(Vector3 position, float yPositionAtGround, float zRotation, Vector2 sourceNormal,
                                Vector2 sourceVelocity, bool keepReferences = false,
                                const SpawnMethod& spawnMethod = {}, bool ignoresPools = false);
    void SpawnAtLocalPosition(Vector3 localPosition, float zRotation, Transform* parent,
                              std::optional<Vector2> sourceNormal = {}, std::optional<Vector2> sourceVelocity = {},
                              bool keepReferences = false, const SpawnMethod& spawnMethod = {},
                              bool ignoresPools = false);
    virtual void Spawn(const Placement& placement) = 0;

    // What was kept.
    virtual void ForEach(const std::function<void(GameObject*)>& action) = 0;
    virtual void RemoveDespawnedVfx() = 0;
    void DestroyAll();
    void ToggleRenderers(bool value);
    void SetHeightOffGround(float height);
};

// Objects that are spawned together for one effect.
struct VFXComplex : VFXSource {
    std::vector<VFXObject> effects;

    void Spawn(const Placement& placement) override;
    void ForEach(const std::function<void(GameObject*)>& action) override;
    void RemoveDespawnedVfx() override;

private:
    std::vector<Ref<GameObject>> m_spawnedObjects;
};
