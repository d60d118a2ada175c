#include "render/spkSpriteFromTexture.h"

#include "engine/gfx/Texture.h"

CLASS(spkSpriteFromTexture, Component, texture, spriteCollectionSize, anchor);

void spkSpriteFromTexture::Create(const spkSpriteCollectionSize& newSize, Texture* newTexture,
                                  spkBaseSpriteAnchor newAnchor) {
    NotBuiltYet();
}
