/*
 * Fills an area given in pixels with repeated copies of one picture, cutting those at the right
 * and upper edges. MakeShape takes the geometry from a pair of override functions if both are set,
 * else from MakeTiles, and tilts the positions last in either case. A change of dimensions updates
 * vertices and collider, while a new anchor goes through Build.
 */
#include "render/spkTiledSprite.h"

#include "engine/math/Rect.h"

CLASS(spkTiledSprite, spkShapedSprite, _dimensions, _anchor);

void spkTiledSprite::SetDimensions(Vector2 dimensions) {
    // Equal dimensions cost nothing, so this may be called repeatedly with the same value.
    if (dimensions == _dimensions) return;
    _dimensions = dimensions;
    UpdateVertices();
    UpdateCollider();
}
void spkTiledSprite::SetAnchor(Anchor anchor) {
    _anchor = anchor;
    Build();
}

void spkTiledSprite::MakeShape(const spkSpriteDefinition& sprite, Shape& shape) {
    // Both are needed: the first tells how many vertices and indices there are, the second fills
    // the arrays sized from that.
    if (OverrideGetTiledSpriteGeomDesc && OverrideSetTiledSpriteGeom)
        MakeOverriddenShape(sprite, shape);
    else
        MakeTiles(sprite, shape);
    Tilt(shape.positions);
}

void spkTiledSprite::MakeOverriddenShape(const spkSpriteDefinition& sprite, Shape& shape) {
    int vertexCount = 0, indexCount = 0;
    OverrideGetTiledSpriteGeomDesc(vertexCount, indexCount, &sprite, _dimensions);
    shape.positions.resize(vertexCount);
    shape.uvs.resize(vertexCount);
    OverrideSetTiledSpriteGeom(shape.positions, shape.uvs, 0, shape.boundsCenter, shape.boundsExtents, &sprite, _scale,
                               _dimensions, _anchor, ColliderOffsetZ(), ColliderExtentZ());
    // Expects four vertices per rectangle in the order of the definition's corners. Index 7
    // belongs to the second rectangle: 7 / 6 * 4 = 4, plus indices[1] = 3, gives vertex 7.
    for (int i = 0; i < indexCount; ++i) shape.indices.push_back(i / 6 * 4 + spkSpriteDefinition::indices[i % 6]);
}

void spkTiledSprite::MakeTiles(const spkSpriteDefinition& sprite, Shape& shape) const {
    constexpr float kSmallest = 0.0001f;
    // Steps follow the untrimmed size, so the empty border of the source still separates the
    // copies, while picture is only the part that is drawn.
    Vector2 size = _dimensions * sprite.texelSize, tile = sprite.untrimmedBoundsDataExtents;
    Vector2 corner = -AnchorInArea(_anchor, _dimensions) * sprite.texelSize;
    Vector2 picture = sprite.position3 - sprite.position0;
    SetBox(shape, corner, size);
    // A tile without width or height would never advance the loops below. The box is already set
    // by then.
    if (tile.x <= kSmallest || tile.y <= kSmallest) return;
    for (float y = 0; size.y - y > kSmallest; y += tile.y) {
        for (float x = 0; size.x - x > kSmallest; x += tile.x) {
            // The share of the tile that still fits. An area 0.96 wide with tiles of 0.64 gets one
            // whole copy, then (0.96 - 0.64) / 0.64 = 0.5 of another. Size and texture part shrink
            // together, so the picture is cut and not squeezed.
            Vector2 part(std::min((size.x - x) / tile.x, 1.0f), std::min((size.y - y) / tile.y, 1.0f));
            shape.AddRectangle(sprite, {(corner + Vector2(x, y)) * _scale, picture * part * _scale}, {{}, part});
        }
    }
}

void spkTiledSprite::UpdateMaterial() {
    // An override material stays in place when the collection's material changes.
    if (!usesOverrideMaterial()) UseCollectionMaterial();
}
