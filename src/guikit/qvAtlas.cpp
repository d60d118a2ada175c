#include "guikit/qvAtlas.h"

#include "engine/gfx/Material.h"
#include "engine/gfx/Texture.h"

CLASS(qvAtlas, Asset, material, items, replacementAtlas);
RECORD(qvAtlasItemInfo, name, region, border, rotated, sizeInPixels);

const qvAtlasItemInfo* qvAtlas::Item(std::string_view name) const {
    if (replacementAtlas) return replacementAtlas->Item(name);
    if (m_indexes.IsEmpty()) RebuildIndexes();
    const int* index = m_indexes.Find(name);
    return index ? &items[*index] : nullptr;
}

void qvAtlas::RebuildIndexes() const {
    m_indexes.Clear();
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
    return lhs == rhs || (lhs && rhs && lhs->material == rhs->material);
}
