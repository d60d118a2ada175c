#include "guikit/qvSprite.h"

#include "guikit/qvAtlas.h"

CLASS(qvSprite, qvControl, atlas, spriteName, flip, fillDirection, fillAmount, invertFill, OverrideMaterial);

const qvAtlasItemInfo* qvSprite::SpriteInfo() { return Atlas() ? Atlas()->Item(spriteName) : nullptr; }

void qvSprite::OnSpriteNameChanged(const std::string& value) {
    Signal("OnSpriteNameChanged", {this, value});
    SpriteNameChanged(this, value);
}

void qvSprite::SetSpriteName(const std::string& value) { NotBuiltYet(); }
