#pragma once
#include "render/spkBaseSprite.h"

// A sprite of any size that repeats its picture.
class spkTiledSprite : public spkBaseSprite {
public:
    Vector2 _dimensions{50, 50};  // in pixels
    Anchor _anchor = Anchor::LowerLeft;
    bool _createBoxCollider = false;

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
    void Build() override;
    void UpdateMaterial() override;
    void UpdateColors() override;
    void UpdateVertices() override;
    void UpdateGeometry() override;
    int GetCurrentVertexCount() const override;
};
