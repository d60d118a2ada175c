#pragma once
#include "engine/Core.h"

class spkTiledSprite;

// A fuse of straight pieces, which burns from the last one to the first.
class ChestFuseController : public Component {
public:
    std::vector<Ref<spkTiledSprite>> fuseSegmentsInOrderOfAppearance;

    void CalcLength();
    // From 0 to 1. Gives the place of the flame, if there is one.
    std::optional<Vector2> SetFuseCompletion(float t);

private:
    std::optional<Vector2> Burn(spkTiledSprite* segment, float length);

    float totalLength = -1;  // in pixels, once it is known
    float m_accumParticles = 0;
};
