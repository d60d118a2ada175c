#pragma once
#include "render/spkBaseSprite.h"

// A sprite of any size whose border keeps its own and whose middle stretches.
class spkSlicedSprite : public spkBaseSprite {
public:
    Vector2 _dimensions{50, 50};  // in pixels
    Anchor _anchor = Anchor::LowerLeft;
    Vector2 _anchorOffset;
    bool _borderOnly = false;
    bool _tileStretchedSprites = false;  // repeats the middle instead
    bool _createBoxCollider = false;
    // Shares of the picture's width and height.
    float borderTop = 0.2f, borderBottom = 0.2f, borderLeft = 0.2f, borderRight = 0.2f;
    float borderCornerBottom = 0;

    Vector2 dimensions() const { return _dimensions; }
    void SetDimensions(Vector2 dimensions);
    Anchor anchor() const { return _anchor; }
    void SetAnchor(Anchor anchor);
    Vector2 anchorOffset() const { return _anchorOffset; }
    void SetAnchorOffset(Vector2 anchorOffset);
    bool BorderOnly() const { return _borderOnly; }
    void SetBorderOnly(bool borderOnly);
    bool TileStretchedSprites() const { return _tileStretchedSprites; }
    void SetTileStretchedSprites(bool tileStretchedSprites);
    void SetBorder(float left, float bottom, float right, float top);

protected:
    void Build() override;
    void UpdateMaterial() override;
    void UpdateColors() override;
    void UpdateVertices() override;
    void UpdateGeometry() override;
    int GetCurrentVertexCount() const override;
};
