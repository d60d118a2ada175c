#pragma once
#include "render/spkShapedSprite.h"

// A sprite of which a rectangle shows; its corners are shares of the untrimmed picture.
class spkClippedSprite : public spkShapedSprite {
public:
    Vector2 _clipBottomLeft;
    Vector2 _clipTopRight{1, 1};

    Vector2 clipBottomLeft() const { return _clipBottomLeft; }
    void SetClipBottomLeft(Vector2 clipBottomLeft);
    Vector2 clipTopRight() const { return _clipTopRight; }
    void SetClipTopRight(Vector2 clipTopRight);
    Rect ClipRect() const { return Rect::FromMinMax(_clipBottomLeft, _clipTopRight); }
    void SetClipRect(const Rect& clipRect);

protected:
    void UpdateMaterial() override;
    void MakeShape(const spkSpriteDefinition& sprite, Shape& shape) override;
};
