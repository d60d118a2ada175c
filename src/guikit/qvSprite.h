#pragma once
#include "engine/math/Mathf.h"
#include "engine/math/Rect.h"
#include "guikit/qvControl.h"
#include "guikit/qvSpriteStyle.h"

class Material;
struct qvAtlasItemInfo;

// How a sprite is to be drawn into render data.
struct qvSpriteRenderOptions {
    qvAtlas* atlas = nullptr;
    const qvAtlasItemInfo* spriteInfo = nullptr;
    Color32 color;
    float pixelsToUnits = 0;
    Vector2 size;    // in pixels
    Vector3 offset;  // of the upper left corner from the control's pivot, in pixels
    qvSpriteFlip flip = qvSpriteFlip::None;
    qvFillDirection fillDirection = qvFillDirection::Horizontal;
    float fillAmount = 1;
    bool invertFill = false;
};

// A sprite of an atlas, or a part of it.
class qvSprite : public qvControl {
public:
    using RenderOptions = qvSpriteRenderOptions;

    // Appends it; the material is the caller's.
    static void renderSprite(qvRenderData* renderData, const RenderOptions& options);
    // Appends a rectangle that shows a region of the texture, flipped and filled as the options say.
    static void renderQuad(qvRenderData* renderData, std::array<Vector3, 4> corners, const Rect& region,
                           const RenderOptions& options);
    // Appends a sprite, whose borders keep their size, at an offset from the control's upper left corner.
    static void renderPart(qvRenderData* renderData, const qvControl* control, qvAtlas* atlas,
                           const qvAtlasItemInfo* sprite, RenderOptions options);
    // Fills the control with one. Draws nothing without it.
    static void renderBackground(qvRenderData* renderData, const qvControl* control, qvAtlas* atlas,
                                 const qvAtlasItemInfo* sprite, Color32 color);

    Event<PropertyChangedEventHandler<const std::string&>> SpriteNameChanged;

    Ref<qvAtlas> atlas;
    std::string spriteName;
    qvSpriteFlip flip = qvSpriteFlip::None;
    qvFillDirection fillDirection = qvFillDirection::Horizontal;
    float fillAmount = 1;  // how much is drawn, 0 to 1
    bool invertFill = false;
    Ref<Material> OverrideMaterial;  // in place of the atlas's

    qvAtlas* Atlas() { return AtlasOrDefault(atlas); }
    void SetAtlas(qvAtlas* value) { ChangeAtlas(atlas, value); }
    const std::string& SpriteName() const { return spriteName; }
    // A control without a size takes that of the sprite.
    void SetSpriteName(const std::string& value);
    // Null when the atlas has no such sprite.
    const qvAtlasItemInfo* SpriteInfo() const;
    qvSpriteFlip Flip() const { return flip; }
    void SetFlip(qvSpriteFlip value) { Change(flip, value); }
    qvFillDirection FillDirection() const { return fillDirection; }
    void SetFillDirection(qvFillDirection value) { Change(fillDirection, value); }
    float FillAmount() const { return fillAmount; }
    void SetFillAmount(float value) {
        if (!Mathf::Approximately(value, fillAmount)) Change(fillAmount, Mathf::Clamp01(value));
    }
    bool InvertFill() const { return invertFill; }
    void SetInvertFill(bool value) { Change(invertFill, value); }

    virtual void OnSpriteNameChanged(const std::string& value);
    Vector2 CalculateMinimumSize() const override;
    void OnLocalize() override;
    void OnRebuildRenderData() override;
    void WhenCreated() override;

protected:
    RenderOptions OptionsFor(const qvAtlasItemInfo* sprite) const;

private:
    void TakeSizeOfSprite();
};
