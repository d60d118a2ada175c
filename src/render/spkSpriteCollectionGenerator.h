#pragma once
#include "engine/math/Rect.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteCollectionData.h"
#include "render/spkSpriteCollectionSize.h"

// Makes collections at run time.
struct spkSpriteCollectionGenerator {
    // One sprite, "unnamed", from a part of a texture. The region and the anchor are pixels from the upper left corner,
    // of the texture and of the region.
    static Ref<spkSpriteCollectionData> CreateFromTexture(Texture* texture, const spkSpriteCollectionSize& size,
                                                          const Rect& region, Vector2 anchor,
                                                          const std::string& shaderName = "spk/BlendVertexColor");
    // The anchor's place in an area of that size, likewise.
    static Vector2 GetAnchorOffset(spkBaseSpriteAnchor anchor, float width, float height);
};
