#pragma once
#include "core/OrvikBehaviour.h"

ENUM(TileSpriteClipperClipMode, GroundDecal = 0, WallEnterer = 1, PitBounds = 2, ClipBelowY = 3);

// Cuts off what a sprite shows of itself beyond the cells where it belongs, or below a line, while it is enabled.
class TileSpriteClipper : public OrvikBehaviour {
public:
    using ClipMode = TileSpriteClipperClipMode;

    bool doOptimize = true;
    bool updateEveryFrame = false;
    ClipMode clipMode = ClipMode::GroundDecal;
    float clipY = 0;
};
