/*
 * Prepares a collection of sprites on first use and looks things up in it. inst() chooses between
 * this collection and the one for the platform, and has the chosen one make its pixel masks and
 * materials once. Searches by name and InitMaterialIds go through inst() themselves. The getters
 * that take a sprite id, as well as GetMaterialInst and GetIndicesForTileType, read this object's
 * own lists, so they have to be called on what inst() returned. Data that only some sprites have
 * is kept in pairs of lists, one of ids and one of data in the same order.
 */
#include "render/spkSpriteCollectionData.h"

#include "core/IntVector2.h"
#include "engine/content/TextAsset.h"
#include "engine/gfx/Material.h"
#include "engine/math/Mathf.h"
#include "render/IndexNeighborDependency.h"
#include "render/SimpleTilesetAnimationSequence.h"
#include "render/TilesetIndexMetadata.h"
#include "render/spkSystem.h"

RECORD(AttachPointData, attachPoints);
RECORD(NeighborDependencyData, neighborDependencies);
CLASS(spkSpriteCollectionData, Asset, spriteCollectionName, spriteDefinitions, materials, textures, premultipliedAlpha,
      invOrthoSize, halfTargetHeight, usesPixelMasks, SpriteIDsWithBagelColliders, SpriteDefinedBagelColliders,
      SpriteIDsWithAttachPoints, SpriteDefinedAttachPoints, SpriteIDsWithNeighborDependencies,
      SpriteDefinedIndexNeighborDependencies, SpriteIDsWithAnimationSequences, SpriteDefinedAnimationSequences,
      needMaterialInstance, pngTextures, materialPngTextureId, textureFilterMode, hasPlatformData,
      spriteCollectionPlatforms, spriteCollectionPlatformGUIDs);

spkSpriteCollectionData* spkSpriteCollectionData::inst() {
    // Loaded once and then kept. If loading gives nothing, this collection serves instead, and the
    // next call tries again.
    if (hasPlatformData && !m_platformSpecificData) {
        const std::string& guid =
            spkSystem::inst()->ChooseGUID(spriteCollectionPlatforms, spriteCollectionPlatformGUIDs);
        m_platformSpecificData = spkSystem::LoadResourceByGUID<spkSpriteCollectionData>(guid);
    }
    spkSpriteCollectionData* used = m_platformSpecificData ? m_platformSpecificData.Get() : this;
    if (!used->m_isInitialized) used->Init();
    return used;
}

void spkSpriteCollectionData::Init() {
    // Set first, so that a call of inst() during the preparation wouldn't start it again.
    m_isInitialized = true;
    if (usesPixelMasks) MakePixelMasks();
    if (needMaterialInstance) return MakeMaterialInstances();
    // Without instances of its own, each definition uses the shared material itself.
    for (spkSpriteDefinition& definition : spriteDefinitions) definition.materialInst = definition.material;
}

// Makes a mask of the size of the untrimmed picture, with bits only for the trimmed part, whose
// corner and size are stored along with it.
static BagelCollider MaskOf(const spkSpriteDefinition& sprite, Texture& texture) {
    auto pixels = [&](float x, float y) {
        // From units to pixels: 1.5 units at a texel size of 0.0625 are 24 pixels.
        return IntVector2(Mathf::RoundToInt(x / sprite.texelSize.x), Mathf::RoundToInt(y / sprite.texelSize.y));
    };
    Bounds whole = sprite.GetUntrimmedBounds(), trimmed = sprite.GetBounds();
    IntVector2 frame = pixels(whole.Size().x, whole.Size().y), size = pixels(trimmed.Size().x, trimmed.Size().y);
    // Counted from the left and from the top. If the whole picture reaches up to 2 and the trimmed
    // one to 1.5, at a texel size of 0.0625, minY is 8.
    IntVector2 corner = pixels(trimmed.Min().x - whole.Min().x, whole.Max().y - trimmed.Max().y);
    BagelCollider mask(frame.x, frame.y);
    mask.minX = corner.x;
    mask.minY = corner.y;
    mask.actualWidth = size.x;
    mask.actualHeight = size.y;
    int left = Mathf::RoundToInt(sprite.uvs[2].x * static_cast<float>(texture.Width()));
    // uvs[2] is taken as the upper left corner, and rows are counted upwards in the texture. An
    // edge at 0.5 of a height of 256 is 128, so the first row below it is 127.
    int top = Mathf::RoundToInt(sprite.uvs[2].y * static_cast<float>(texture.Height())) - 1;
    // Row by row from the top, so a pixel is found at row * actualWidth + column. Whatever isn't
    // fully transparent counts as solid.
    for (int row = 0; row < size.y; ++row)
        for (int column = 0; column < size.x; ++column)
            mask.bagelCollider.push_back(texture.Pixel(left + column, top - row).a > 0);
    return mask;
}

void spkSpriteCollectionData::MakePixelMasks() {
    for (size_t i = 0; i < spriteDefinitions.size(); ++i) {
        const spkSpriteDefinition& sprite = spriteDefinitions[i];
        Texture* texture = sprite.material ? sprite.material->MainTexture() : nullptr;
        // Such a sprite gets no entry, and GetBagelColliders finds no mask for it.
        if (!texture || sprite.uvs.size() < 4) continue;
        // Both lists must grow together. An entry that was there before for the same sprite wins,
        // because the search takes the first.
        SpriteIDsWithBagelColliders.push_back(static_cast<int>(i));
        SpriteDefinedBagelColliders.push_back({{MaskOf(sprite, *texture)}});
    }
}

void spkSpriteCollectionData::MakeMaterialInstances() {
    std::vector<Ref<Texture>> decoded;
    for (const Ref<TextAsset>& png : pngTextures) {
        try {
            decoded.push_back(Texture::FromImage(png->Text(), png->Name()));
            decoded.back()->filter = textureFilterMode;
        } catch (const DataError& error) {
            Log::Error("{0}", error.text);
            // An empty place for the picture that failed, so that the numbers in
            // materialPngTextureId still fit those after it.
            decoded.emplace_back();
        }
    }
    for (size_t i = 0; i < materials.size(); ++i) {
        Ref<Material> copy = materials[i] ? materials[i]->Copy() : nullptr;
        // A material without an entry takes the first picture. When there are no pictures at all,
        // the copy keeps its texture.
        size_t picture = i < materialPngTextureId.size() ? materialPngTextureId[i] : 0;
        if (copy && picture < decoded.size()) copy->SetMainTexture(decoded[picture]);
        // Null is added too: the instances must stand at the same index as their materials, which
        // GetMaterialInst relies on.
        m_materialInsts.push_back(copy);
    }
    // As an unsigned number a negative materialId is huge, so the one comparison turns away both
    // ends of the range; such a definition keeps the materialInst it had.
    for (spkSpriteDefinition& definition : spriteDefinitions)
        if (static_cast<size_t>(definition.materialId) < m_materialInsts.size())
            definition.materialInst = m_materialInsts[definition.materialId];
}

Material* spkSpriteCollectionData::GetMaterialInst(const Material* material) {
    // The instances exist only after Init, so this needs a collection that inst() has prepared. A
    // null or unknown material gives null.
    for (size_t i = 0; i < materials.size(); ++i)
        if (material && materials[i] == material) return needMaterialInstance ? m_materialInsts[i] : materials[i];
    return nullptr;
}

void spkSpriteCollectionData::InitMaterialIds() {
    spkSpriteCollectionData* used = inst();
    if (used->m_areMaterialIdsValid) return;
    std::unordered_map<Material*, int> ids;
    // The first material that exists, for definitions whose own isn't in the list. With null, A
    // and B the ids are 1 for A and 2 for B, and an unknown one gets 1.
    int fallback = -1;
    for (int i = 0; i < static_cast<int>(used->materials.size()); ++i) {
        if (!used->materials[i]) continue;
        if (fallback < 0) fallback = i;
        // A material that is listed twice gets its last index.
        ids[used->materials[i]] = i;
    }
    // The flag stays unset, so the next call tries again.
    if (fallback < 0) return Log::Error("Init material ids failed.");
    for (spkSpriteDefinition& definition : used->spriteDefinitions) {
        auto found = ids.find(definition.material);
        definition.materialId = found == ids.end() ? fallback : found->second;
    }
    used->m_areMaterialIdsValid = true;
}

int spkSpriteCollectionData::GetSpriteIdByName(const std::string& name, int defaultValue) {
    spkSpriteCollectionData* used = inst();
    std::unordered_map<std::string, int>& lookup = used->m_spriteNameLookup;
    // Built at the first search. Of several sprites with one name the last is found, and names
    // that change later aren't noticed.
    if (lookup.empty())
        for (size_t i = 0; i < used->spriteDefinitions.size(); ++i)
            lookup[used->spriteDefinitions[i].name] = static_cast<int>(i);
    auto found = lookup.find(name);
    return found == lookup.end() ? defaultValue : found->second;
}

const spkSpriteDefinition* spkSpriteCollectionData::GetSpriteDefinition(const std::string& name) {
    int id = GetSpriteIdByName(name, -1);
    // Points into the list of definitions, so it holds only as long as that list isn't changed.
    return id < 0 ? nullptr : &inst()->spriteDefinitions[id];
}

const spkSpriteDefinition* spkSpriteCollectionData::FirstValidDefinition() {
    const std::vector<spkSpriteDefinition>& definitions = inst()->spriteDefinitions;
    auto found = std::ranges::find_if(definitions, &spkSpriteDefinition::Valid);
    return found == definitions.end() ? nullptr : &*found;
}

// Finds the data at the same place as the id. With ids 4 and 9, sprite 9 gives data[1]; sprite 5
// isn't found, which gives place 2, beyond the data, and so null. The data must therefore not be
// longer than the ids.
template <class T>
static const T* FindData(const std::vector<int>& ids, const std::vector<T>& data, int spriteId) {
    size_t place = std::ranges::find(ids, spriteId) - ids.begin();
    return place < data.size() ? &data[place] : nullptr;
}

const std::vector<BagelCollider>* spkSpriteCollectionData::GetBagelColliders(int spriteId) const {
    auto* data = FindData(SpriteIDsWithBagelColliders, SpriteDefinedBagelColliders, spriteId);
    return data ? &data->bagelColliders : nullptr;
}
const std::vector<spkSpriteDefinitionAttachPoint>* spkSpriteCollectionData::GetAttachPoints(int spriteId) const {
    auto* data = FindData(SpriteIDsWithAttachPoints, SpriteDefinedAttachPoints, spriteId);
    return data ? &data->attachPoints : nullptr;
}
const std::vector<Ref<IndexNeighborDependency>>* spkSpriteCollectionData::GetDependencies(int spriteId) const {
    auto* data = FindData(SpriteIDsWithNeighborDependencies, SpriteDefinedIndexNeighborDependencies, spriteId);
    return data ? &data->neighborDependencies : nullptr;
}
SimpleTilesetAnimationSequence* spkSpriteCollectionData::GetAnimationSequence(int spriteId) const {
    auto* data = FindData(SpriteIDsWithAnimationSequences, SpriteDefinedAnimationSequences, spriteId);
    return data ? data->Get() : nullptr;
}

std::vector<std::pair<int, TilesetIndexMetadata*>> spkSpriteCollectionData::GetIndicesForTileType(
    TilesetIndexMetadataTilesetFlagType flagType) const {
    std::vector<std::pair<int, TilesetIndexMetadata*>> found;
    for (size_t i = 0; i < spriteDefinitions.size(); ++i) {
        TilesetIndexMetadata* metadata = spriteDefinitions[i].metadata;
        // The types are sets of bits, and one in common is enough: a type of 6 is found with a
        // flag of 2 or 4, but not with 1.
        if (metadata && static_cast<int>(metadata->type) & static_cast<int>(flagType))
            found.emplace_back(static_cast<int>(i), metadata);
    }
    return found;
}
