#pragma once
#include "core/IntVector2.h"
#include "core/OrvikBehaviour.h"

class Mesh;
class MeshRenderer;

ENUM(TileSpriteClipperClipMode, GroundDecal = 0, WallEnterer = 1, PitBounds = 2, ClipBelowY = 3);

// Cuts off what a sprite shows of itself beyond the cells where it belongs, or below a line, while it is enabled.
class TileSpriteClipper : public OrvikBehaviour {
public:
    using ClipMode = TileSpriteClipperClipMode;

    bool doOptimize = true;
    bool updateEveryFrame = false;
    ClipMode clipMode = ClipMode::GroundDecal;
    float clipY = 0;

    void DoClip();

    void WhenStarted() override { DoClip(); }
    void WhenEnabled() override { DoClip(); }
    void EachFrameLate() override;
    void WhenDisabled() override;

private:
    class Clip;
    bool IsShownIn(IntVector2 cell) const;

    Ref<MeshRenderer> m_renderer;
    Ref<Mesh> m_spriteMesh;  // which comes back afterwards
    Ref<Mesh> m_mesh;
};
