#pragma once
#include "render/spkBaseSprite.h"
#include "render/spkSpriteCollectionSize.h"

class Texture;

// Gives the sprite of its object a collection of one picture: a whole texture.
class spkSpriteFromTexture : public Component {
public:
    Ref<Texture> texture;
    spkSpriteCollectionSize spriteCollectionSize;
    spkBaseSpriteAnchor anchor = spkBaseSpriteAnchor::MiddleCenter;
    std::string CustomShaderResource;  // the shader to draw with; empty for the usual one

    void Create(const spkSpriteCollectionSize& newSize, Texture* newTexture, spkBaseSpriteAnchor newAnchor);

    void WhenCreated() override;
};
