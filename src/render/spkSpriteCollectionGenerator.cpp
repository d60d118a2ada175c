/*
 * Builds a sprite collection around a single rectangle of a texture while the program runs.
 * CreateFromTexture turns the pixel region and anchor into corners in units and has UVsOf work out
 * the matching texture coordinates. One material is shared by the collection and its sprite.
 * GetAnchorOffset supplies anchors in the form CreateFromTexture expects, with y counted
 * downwards, so the two are meant to be used together.
 */
#include "render/spkSpriteCollectionGenerator.h"

#include "engine/gfx/Material.h"

// Swaps the upper and lower rows of the three by three anchor grid and keeps the column, because y
// runs downwards here. Anchor 7 becomes (2 - 2) * 3 + 1 = 1, while the middle one, 4, stays 4. The
// formula holds for anchor values 0 to 8.
Vector2 spkSpriteCollectionGenerator::GetAnchorOffset(spkBaseSpriteAnchor anchor, float width, float height) {
    int place = static_cast<int>(anchor), fromAbove = (2 - place / 3) * 3 + place % 3;
    return AnchorInArea(static_cast<spkBaseSpriteAnchor>(fromAbove), {width, height});
}

// Regions count y from the top but v grows upwards, hence the "1 -". In a texture 256 high, a
// region from y 0 to 64 spans v from about 1 down to 0.75. The inset of a thousandth of a pixel
// keeps the edges just inside the region. The order matches position0 to position3.
static std::vector<Vector2> UVsOf(const Rect& region, const Texture& texture) {
    constexpr float kInset = 0.001f;
    auto width = static_cast<float>(texture.Width()), height = static_cast<float>(texture.Height());
    float left = (region.x + kInset) / width, right = (region.XMax() - kInset) / width;
    float top = 1 - (region.y + kInset) / height, bottom = 1 - (region.YMax() - kInset) / height;
    return {{left, bottom}, {right, bottom}, {left, top}, {right, top}};
}

Ref<spkSpriteCollectionData> spkSpriteCollectionGenerator::CreateFromTexture(Texture* texture,
                                                                             const spkSpriteCollectionSize& size,
                                                                             const Rect& region, Vector2 anchor,
                                                                             const std::string& shaderName) {
    // Without a texture there is no size to divide by, so callers get null and must check for it.
    if (!texture) return nullptr;
    Ref<spkSpriteCollectionData> collection = New<spkSpriteCollectionData>();
    collection->invOrthoSize = 1 / size.OrthoSize();
    collection->halfTargetHeight = size.TargetHeight() / 2;
    Ref<Material> material = New<Material>(Shader::Find(shaderName));
    material->SetMainTexture(texture);
    collection->materials = {material};
    collection->textures = {texture};

    // Units per pixel. With the default size this is 2 * 0.5 / 100 = 0.01.
    float scale = 2 * size.OrthoSize() / size.TargetHeight();
    // The lower left corner relative to the anchor, which becomes the origin. A 64 by 64 region
    // with anchor (32, 32) at scale 0.01 gives corner (-0.32, -0.32) and extent (0.64, 0.64).
    Vector2 corner = Vector2(-anchor.x, anchor.y - region.height) * scale, extent = region.Size() * scale;
    spkSpriteDefinition sprite;
    // Valid() takes an empty name for an unused definition, so the sprite needs some name.
    sprite.name = "unnamed";
    sprite.position0 = corner;
    sprite.position1 = {corner.x + extent.x, corner.y};
    sprite.position2 = {corner.x, corner.y + extent.y};
    sprite.position3 = corner + extent;
    // Nothing is trimmed from the region, so both pairs of bounds are equal. The extents are the
    // whole size, not half of it.
    sprite.boundsDataCenter = sprite.untrimmedBoundsDataCenter = corner + extent / 2;
    sprite.boundsDataExtents = sprite.untrimmedBoundsDataExtents = extent;
    sprite.texelSize = {scale, scale};
    sprite.uvs = UVsOf(region, *texture);
    // The same material as materials[0], which agrees with the definition's default materialId of
    // 0.
    sprite.material = material;
    collection->spriteDefinitions = {sprite};
    return collection;
}
