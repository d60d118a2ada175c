#pragma once
#include "engine/Core.h"
#include "engine/core/Asset.h"
#include "engine/gfx/Texture.h"
#include "render/BagelCollider.h"
#include "render/spkSpriteDefinition.h"

class IndexNeighborDependency;
class SimpleTilesetAnimationSequence;
class TextAsset;
enum class TilesetIndexMetadataTilesetFlagType : int;

struct AttachPointData {
    std::vector<spkSpriteDefinitionAttachPoint> attachPoints;
};
struct NeighborDependencyData {
    std::vector<Ref<IndexNeighborDependency>> neighborDependencies;
};

// The pictures that belong together, in shared textures. A sprite id is the place of a picture in the list.
class spkSpriteCollectionData : public Asset {
public:
    std::string spriteCollectionName;
    std::vector<spkSpriteDefinition> spriteDefinitions;
    std::vector<Ref<Material>> materials;
    std::vector<Ref<Texture>> textures;
    bool premultipliedAlpha = false;
    float invOrthoSize = 1;
    float halfTargetHeight = 1;

    // The pixels of every sprite are its collision mask.
    bool usesPixelMasks = false;
    // What is known of some sprites only: their ids, and in the same order the data.
    std::vector<int> SpriteIDsWithBagelColliders;
    std::vector<BagelColliderData> SpriteDefinedBagelColliders;
    std::vector<int> SpriteIDsWithAttachPoints;
    std::vector<AttachPointData> SpriteDefinedAttachPoints;
    std::vector<int> SpriteIDsWithNeighborDependencies;
    std::vector<NeighborDependencyData> SpriteDefinedIndexNeighborDependencies;
    std::vector<int> SpriteIDsWithAnimationSequences;
    std::vector<Ref<SimpleTilesetAnimationSequence>> SpriteDefinedAnimationSequences;

    // Draws with copies of the materials, which show the pictures in pngTextures if there are any; materialPngTextureId
    // chooses one for each material.
    bool needMaterialInstance = false;
    std::vector<Ref<TextAsset>> pngTextures;
    std::vector<int> materialPngTextureId;
    TextureFilter textureFilterMode = TextureFilter::Linear;

    // Stands for another collection on each platform.
    bool hasPlatformData = false;
    std::vector<std::string> spriteCollectionPlatforms;
    std::vector<std::string> spriteCollectionPlatformGUIDs;

    // The collection to use, ready for it: itself, or the one for this platform.
    spkSpriteCollectionData* inst();
    int Count() { return static_cast<int>(inst()->spriteDefinitions.size()); }

    int GetSpriteIdByName(const std::string& name, int defaultValue = 0);
    // Null when there is none.
    const spkSpriteDefinition* GetSpriteDefinition(const std::string& name);
    const spkSpriteDefinition* FirstValidDefinition();

    // Null for sprites of which nothing is known.
    const std::vector<BagelCollider>* GetBagelColliders(int spriteId) const;
    const std::vector<spkSpriteDefinitionAttachPoint>* GetAttachPoints(int spriteId) const;
    const std::vector<Ref<IndexNeighborDependency>>* GetDependencies(int spriteId) const;
    SimpleTilesetAnimationSequence* GetAnimationSequence(int spriteId) const;

    // The tiles that can play one of the roles, by id.
    std::vector<std::pair<int, TilesetIndexMetadata*>> GetIndicesForTileType(
        TilesetIndexMetadataTilesetFlagType flagType) const;
    // What stands for one of the materials when it is drawn; null for any other.
    Material* GetMaterialInst(const Material* material);
    // Numbers the materials of all definitions.
    void InitMaterialIds();

private:
    void Init();
    void MakeMaterialInstances();
    void MakePixelMasks();

    Ref<spkSpriteCollectionData> m_platformSpecificData;
    std::vector<Ref<Material>> m_materialInsts;
    std::unordered_map<std::string, int> m_spriteNameLookup;
    bool m_isInitialized = false;
    bool m_areMaterialIdsValid = false;
};
