/*
 * Answers for sprites by name, from items of its own and from the pictures of a collection that
 * are merged in on loading. Lookups go through an index from names to places in the list, built on
 * first use. With a replacement set, lookups and material changes go on to it, along the whole
 * chain.
 */
#include "guikit/qvAtlas.h"

#include "engine/gfx/Material.h"
#include "engine/gfx/Texture.h"
#include "engine/math/Mathf.h"
#include "render/spkSpriteCollectionData.h"

CLASS(qvAtlas, Asset, material, items, replacementAtlas, collection);
RECORD(qvAtlasItemInfo, name, region, border, rotated, sizeInPixels);

void qvAtlas::WhenLoaded() {
    if (!collection || !material || collection->textures.empty()) return;
    ::Texture* texture = collection->textures[0];
    material->SetMainTexture(texture);
    for (const spkSpriteDefinition& picture : collection->spriteDefinitions) {
        // The first and the last of four corners are taken as the region's opposite ends.
        if (picture.uvs.size() != 4) continue;
        // An item that exists already keeps its border and gets only region and size from the
        // picture; others are added at the end.
        auto item = std::ranges::find(items, picture.name, &ItemInfo::name);
        if (item == items.end())
            item = items.insert(item, {.name = picture.name, .region = {}, .border = {}, .sizeInPixels = {}});
        item->region = Rect::FromMinMax(picture.uvs[0], picture.uvs[3]);
        // Rounded, as parts of a texture rarely multiply back to exact pixels; 0.125 of 256 is 32.
        item->sizeInPixels = {Mathf::Round(item->region.width * static_cast<float>(texture->Width())),
                              Mathf::Round(item->region.height * static_cast<float>(texture->Height()))};
    }
}

const qvAtlasItemInfo* qvAtlas::Item(std::string_view name) const {
    if (replacementAtlas) return replacementAtlas->Item(name);
    // Empty means not built yet. Later changes to the items go unnoticed until RebuildIndexes is
    // called.
    if (m_indexes.IsEmpty()) RebuildIndexes();
    const int* index = m_indexes.Find(name);
    return index ? &items[*index] : nullptr;
}

void qvAtlas::RebuildIndexes() const {
    m_indexes.Clear();
    // Of items with the same name the last one wins.
    for (size_t i = 0; i < items.size(); ++i) m_indexes[items[i].name] = static_cast<int>(i);
}

void qvAtlas::SetMaterial(::Material* value) {
    if (replacementAtlas)
        replacementAtlas->SetMaterial(value);
    else
        material = value;
}

Texture* qvAtlas::Texture() const { return Material() ? Material()->MainTexture() : nullptr; }

bool qvAtlas::Equals(const qvAtlas* lhs, const qvAtlas* rhs) {
    // Compares the atlases' own materials, not those of their replacements.
    return lhs == rhs || (lhs && rhs && lhs->material == rhs->material);
}
