#include "guikit/qvTextureSprite.h"

#include "engine/gfx/Material.h"
#include "engine/gfx/Texture.h"

CLASS(qvTextureSprite, qvControl, texture, material, flip, fillDirection, fillAmount, invertFill, cropRect, cropImage,
      OverrideMaterial);

void qvTextureSprite::OnTextureChanged(::Texture* value) {
    SignalHierarchy("OnTextureChanged", {this, value});
    TextureChanged(this, value);
}

void qvTextureSprite::SetTexture(::Texture* value) { NotBuiltYet(); }
void qvTextureSprite::SetMaterial(::Material* value) { NotBuiltYet(); }
void qvTextureSprite::SetCropRect(const Rect& value) { NotBuiltYet(); }
void qvTextureSprite::OnRebuildRenderData() { NotBuiltYet(); }
