#include "render/spkSpriteCollectionData.h"

#include "engine/gfx/Material.h"

RECORD(spkSpriteDefinitionAttachPoint, name, position, angle);
CLASS(spkSpriteCollectionData, Asset, spriteCollectionName, spriteDefinitions, materials, textures, premultipliedAlpha,
      needMaterialInstance, shouldGenerateTilemapReflectionData, invOrthoSize, halfTargetHeight);

spkSpriteCollectionData* spkSpriteCollectionData::inst() { return NotBuiltYet(); }
int spkSpriteCollectionData::GetSpriteIdByName(const std::string& name, int defaultValue) const {
    return NotBuiltYet();
}
const spkSpriteDefinition* spkSpriteCollectionData::GetSpriteDefinition(const std::string& name) const {
    return NotBuiltYet();
}
const spkSpriteDefinition* spkSpriteCollectionData::FirstValidDefinition() const { return NotBuiltYet(); }
const std::vector<BagelCollider>* spkSpriteCollectionData::GetBagelColliders(int spriteId) const {
    return NotBuiltYet();
}
const std::vector<spkSpriteDefinitionAttachPoint>* spkSpriteCollectionData::GetAttachPoints(int spriteId) const {
    return NotBuiltYet();
}
const std::vector<Ref<IndexNeighborDependency>>* spkSpriteCollectionData::GetDependencies(int spriteId) const {
    return NotBuiltYet();
}
SimpleTilesetAnimationSequence* spkSpriteCollectionData::GetAnimationSequence(int spriteId) const {
    return NotBuiltYet();
}
std::vector<std::pair<int, TilesetIndexMetadata*>> spkSpriteCollectionData::GetIndicesForTileType(
    TilesetIndexMetadataTilesetFlagType flagType) const {
    return NotBuiltYet();
}
void spkSpriteCollectionData::InitMaterialIds() { NotBuiltYet(); }
