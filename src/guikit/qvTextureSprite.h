#pragma once
#include "engine/math/Mathf.h"
#include "engine/math/Rect.h"
#include "guikit/qvControl.h"
#include "guikit/qvSpriteStyle.h"

class Material;
class Texture;

// A picture that stands in no atlas.
class qvTextureSprite : public qvControl {
public:
    Event<PropertyChangedEventHandler<::Texture*>> TextureChanged;

    Ref<::Texture> texture;
    Ref<::Material> material;  // made when it is missing
    qvSpriteFlip flip = qvSpriteFlip::None;
    qvFillDirection fillDirection = qvFillDirection::Horizontal;
    float fillAmount = 1;  // how much is drawn, 0 to 1
    bool invertFill = false;
    Rect cropRect{0, 0, 1, 1};  // the part of the picture, in its pixels
    bool cropImage = false;
    Ref<::Material> OverrideMaterial;

    ::Texture* Texture() const { return texture; }
    // A control without a size takes that of the picture.
    void SetTexture(::Texture* value);
    ::Material* Material() const { return material; }
    void SetMaterial(::Material* value);
    // The control's own copy, which draws it.
    ::Material* RenderMaterial() const { return renderMaterial; }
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
    bool CropTexture() const { return cropImage; }
    void SetCropTexture(bool value) { Change(cropImage, value); }
    const Rect& CropRect() const { return cropRect; }
    void SetCropRect(const Rect& value);

    virtual void OnTextureChanged(::Texture* value);
    void OnRebuildRenderData() override;
    void WhenCreated() override;

    Ref<::Material> renderMaterial;

private:
    void TakeSizeOfTexture();
    void ensureMaterial();
    // Of the texture, 0 to 1.
    Rect ShownRegion() const;
};
