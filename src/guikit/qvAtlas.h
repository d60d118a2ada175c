#pragma once
#include "engine/Core.h"
#include "engine/core/Asset.h"
#include "engine/core/Dictionary.h"
#include "engine/math/Rect.h"
#include "guikit/qvRectOffset.h"

class Material;
class Texture;
class spkSpriteCollectionData;

// One sprite of an atlas.
struct qvAtlasItemInfo {
    std::string name;
    Rect region;  // of the texture, 0 to 1 from its lower left
    qvRectOffset border;
    bool rotated = false;
    Vector2 sizeInPixels;

    bool operator==(const qvAtlasItemInfo& other) const { return name == other.name; }
};

// The sprites of the GUI by name, all in one texture. A replacement answers in its stead.
class qvAtlas : public Asset {
public:
    using ItemInfo = qvAtlasItemInfo;

    Ref<Material> material;
    std::vector<ItemInfo> items;
    Ref<qvAtlas> replacementAtlas;
    // Its pictures are sprites here too, drawn with the material; items of the same name add their borders to them.
    Ref<spkSpriteCollectionData> collection;

    void WhenLoaded() override;
    // Null when there is none. Good until items change.
    const ItemInfo* Item(std::string_view name) const;
    const std::vector<ItemInfo>& Items() const { return Last().items; }
    int Count() const { return static_cast<int>(Items().size()); }
    ::Material* Material() const { return Last().material; }
    void SetMaterial(::Material* value);
    ::Texture* Texture() const;
    qvAtlas* Replacement() const { return replacementAtlas; }
    void SetReplacement(qvAtlas* atlas) { replacementAtlas = atlas; }
    // To be called after items were changed.
    void RebuildIndexes() const;

    // The same one, or two that share a material.
    static bool Equals(const qvAtlas* lhs, const qvAtlas* rhs);

private:
    const qvAtlas& Last() const { return replacementAtlas ? replacementAtlas->Last() : *this; }

    mutable Dictionary<std::string, int> m_indexes;
};
