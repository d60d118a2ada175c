#pragma once
#include "core/OrvikBehaviour.h"

class TileSpriteClipper;

// One of the dragon's arms, which breathes with the body. Its sprites may be clipped where the pit's edge hides them.
class VivOdiArmController : public OrvikBehaviour {
public:
    Ref<GameObject> shoulder;
    std::vector<Ref<GameObject>> balls;  // the joints, from the shoulder on
    Ref<GameObject> hand;
    std::vector<int> offsets = {0, -3, -5, -6, -5, -3};  // of the shoulder in pixels, over the body's animation

    void ClipArmSprites() { SetClipArmSprites(true); }
    void UnclipArmSprites() { SetClipArmSprites(false); }
    void SetClipArmSprites(bool clip);
    void ClipHandSprite() { SetClipHandSprite(true); }
    void UnclipHandSprite() { SetClipHandSprite(false); }
    void SetClipHandSprite(bool clip);

    void WhenStarted() override;

private:
    void BodySpriteChanged(spkBaseSprite* body);

    Ref<spkBaseSprite> shoulderSprite;
    Ref<TileSpriteClipper> handSpriteClipper;
    std::vector<Ref<TileSpriteClipper>> armSpriteClippers;  // of the balls
};
