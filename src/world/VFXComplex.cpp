/*
 * Lists the fields of VFXObject and VFXComplex in RECORD, a complex being a list of such objects.
 * The spawning methods and those for what was spawned pass straight to NotBuiltYet(). VFXPool
 * forwards its own calls to these, so the parameter lists have to stay in step with the ones
 * there.
 */
#include "world/VFXComplex.h"

RECORD(VFXObject, effect, orphaned, attached, persistsOnDeath, usesZHeight, zHeight, alignment, destructible);
RECORD(VFXComplex, effects);

void VFXComplex::SpawnAtPosition(float xPosition, float yPositionAtGround, float heightOffGround, float zRotation,
                                 Transform* parent, std::optional<Vector2> sourceNormal,
                                 std::optional<Vector2> sourceVelocity, bool keepReferences,
                                 const SpawnMethod& spawnMethod, bool ignoresPools) {
    NotBuiltYet();
}
// Here the height is optional, where the overload above demands one, and only this one takes a
// spriteParent.
void VFXComplex::SpawnAtPosition(Vector3 position, float zRotation, Transform* parent,
                                 std::optional<Vector2> sourceNormal, std::optional<Vector2> sourceVelocity,
                                 std::optional<float> heightOffGround, bool keepReferences,
                                 const SpawnMethod& spawnMethod, spkBaseSprite* spriteParent, bool ignoresPools) {
    NotBuiltYet();
}
// Takes no height at all, and the position is named as local.
void VFXComplex::SpawnAtLocalPosition(Vector3 localPosition, float zRotation, Transform* parent,
                                      std::optional<Vector2> sourceNormal, std::optional<Vector2> sourceVelocity,
                                      bool keepReferences, const SpawnMethod& spawnMethod, bool ignoresPools) {
    NotBuiltYet();
}
void VFXComplex::RemoveDespawnedVfx() { NotBuiltYet(); }
void VFXComplex::DestroyAll() { NotBuiltYet(); }
void VFXComplex::ForEach(const std::function<void(GameObject*)>& action) { NotBuiltYet(); }
void VFXComplex::ToggleRenderers(bool value) { NotBuiltYet(); }
void VFXComplex::SetHeightOffGround(float height) { NotBuiltYet(); }
