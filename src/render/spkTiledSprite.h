#pragma once
#include "render/spkShapedSprite.h"

// A sprite of any size that repeats its picture.
class spkTiledSprite : public spkShapedSprite {
public:
    Vector2 _dimensions{50, 50};  // in pixels
    Anchor _anchor = Anchor::LowerLeft;

    // Other shapes, such as bent beams: how many vertices and indices there are, and where they lie.
    std::function<void(int& numVertices, int& numIndices, const spkSpriteDefinition* spriteDef, Vector2 dimensions)>
        OverrideGetTiledSpriteGeomDesc;
    std::function<void(std::span<Vector3> positions, std::span<Vector2> uvs, int offset, Vector3& boundsCenter,
                       Vector3& boundsExtents, const spkSpriteDefinition* spriteDef, Vector3 scale, Vector2 dimensions,
                       Anchor anchor, float colliderOffsetZ, float colliderExtentZ)>
        OverrideSetTiledSpriteGeom;

    Vector2 dimensions() const { return _dimensions; }
    void SetDimensions(Vector2 dimensions);
    Anchor anchor() const { return _anchor; }
    void SetAnchor(Anchor anchor);

protected:
    void UpdateMaterial() override;
    void MakeShape(const spkSpriteDefinition& sprite, Shape& shape) override;

private:
    void MakeOverriddenShape(const spkSpriteDefinition& sprite, Shape& shape);
    void MakeTiles(const spkSpriteDefinition& sprite, Shape& shape) const;
};
