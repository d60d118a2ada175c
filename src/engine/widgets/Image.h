#pragma once
#include "engine/widgets/Widget.h"

class Sprite;

// Sliced: the sprite's borders keep their size. Tiled: it is repeated. Filled: a part of it is shown.
ENUM(ImageMode, Whole, Sliced, Tiled, Filled);
// Where a filled image grows to as its amount rises.
ENUM(ImageFill, Right, Left, Up, Down, Clockwise, CounterClockwise);

// A sprite on a canvas; without one, a plain rectangle.
class Image : public Widget {
public:
    Ref<Sprite> sprite;
    ImageMode mode = ImageMode::Whole;
    bool keepsShape = false;  // a whole or filled sprite isn't stretched, but made as large as fits
    float borderScale = 1;    // units a pixel of a sliced sprite's borders
    ImageFill fill = ImageFill::Right;
    float fillAmount = 1;         // 0 to 1
    float fillStart = 0;          // in degrees clockwise from the top, for round fills
    float alphaHitThreshold = 0;  // less opaque parts take no pointers

    void SetSprite(Sprite* value);
    void SetMode(ImageMode value) { Change(mode, value); }
    void SetFillAmount(float amount) { Change(fillAmount, amount); }
    void SetAlphaHitThreshold(float alpha) { alphaHitThreshold = alpha; }
    // A unit for each pixel of the sprite.
    void SetNativeSize();

    bool IsHit(Vector2 point) override;

protected:
    void Draw(WidgetMesh& mesh) override;
    Texture* TextureToDraw() const override;

private:
    Rect ShownRect() const;
    void DrawSliced(WidgetMesh& mesh) const;
    void DrawTiled(WidgetMesh& mesh) const;
    void DrawFilled(WidgetMesh& mesh) const;
    void DrawRoundFill(WidgetMesh& mesh, float amount) const;
};
