#pragma once
#include "guikit/qvControl.h"
#include "guikit/qvSpriteStyle.h"

class Material;
struct qvAtlasItemInfo;

// A sprite of an atlas, or a part of it.
class qvSprite : public qvControl {
public:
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
    const qvAtlasItemInfo* SpriteInfo();
    qvSpriteFlip Flip() const { return flip; }
    void SetFlip(qvSpriteFlip value) { Change(flip, value); }
    qvFillDirection FillDirection() const { return fillDirection; }
    void SetFillDirection(qvFillDirection value) { Change(fillDirection, value); }
    float FillAmount() const { return fillAmount; }
    void SetFillAmount(float value) { Change(fillAmount, std::clamp(value, 0.0f, 1.0f)); }
    bool InvertFill() const { return invertFill; }
    void SetInvertFill(bool value) { Change(invertFill, value); }

    virtual void OnSpriteNameChanged(const std::string& value);
};
