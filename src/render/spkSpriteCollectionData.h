#pragma once
#include "engine/Core.h"
#include "engine/core/Asset.h"
#include "physics/BagelCollider.h"
#include "render/spkSpriteDefinition.h"

class IndexNeighborDependency;
class SimpleTilesetAnimationSequence;
class Texture;
enum class TilesetIndexMetadataTilesetFlagType : int;

// The pictures that belong together, in shared textures. A sprite id is the place of a picture in the list.
class spkSpriteCollectionData : public Asset {
public:
    std::string spriteCollectionName;
    std::vector<spkSpriteDefinition> spriteDefinitions;
    std::vector<Ref<Material>> materials;
    std::vector<Ref<Texture>> textures;
    bool premultipliedAlpha = false;
    bool needMaterialInstance = false;  // has materials of its own, made from the authored ones
    bool shouldGenerateTilemapReflectionData = false;
    float invOrthoSize = 1;
    float halfTargetHeight = 1;

    // The collection itself, ready for use.
    spkSpriteCollectionData* inst();
    int Count() const { return static_cast<int>(spriteDefinitions.size()); }

    int GetSpriteIdByName(const std::string& name, int defaultValue = 0) const;
    // Null when there is none.
    const spkSpriteDefinition* GetSpriteDefinition(const std::string& name) const;
    const spkSpriteDefinition* FirstValidDefinition() const;

    // What is known of some sprites only; null for the others.
    const std::vector<BagelCollider>* GetBagelColliders(int spriteId) const;
    const std::vector<spkSpriteDefinitionAttachPoint>* GetAttachPoints(int spriteId) const;
    const std::vector<Ref<IndexNeighborDependency>>* GetDependencies(int spriteId) const;
    SimpleTilesetAnimationSequence* GetAnimationSequence(int spriteId) const;

    // The tiles that can play one of the roles, by id.
    std::vector<std::pair<int, TilesetIndexMetadata*>> GetIndicesForTileType(
        TilesetIndexMetadataTilesetFlagType flagType) const;
    void InitMaterialIds();
};
