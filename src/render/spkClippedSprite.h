#pragma once
#include "render/spkBaseSprite.h"

// A sprite of which a rectangle shows; its corners are shares of the untrimmed picture.
class spkClippedSprite : public spkBaseSprite {
public:
    Vector2 _clipBottomLeft;
    Vector2 _clipTopRight{1, 1};
    bool _createBoxCollider = false;

    Vector2 clipBottomLeft() const { return _clipBottomLeft; }
    void SetClipBottomLeft(Vector2 clipBottomLeft);
    Vector2 clipTopRight() const { return _clipTopRight; }
    void SetClipTopRight(Vector2 clipTopRight);

protected:
    void Build() override;
    void UpdateMaterial() override;
    void UpdateColors() override;
    void UpdateVertices() override;
    void UpdateGeometry() override;
    int GetCurrentVertexCount() const override;
};
