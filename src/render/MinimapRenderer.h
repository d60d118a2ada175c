#pragma once
#include "engine/Core.h"

class Texture;

// Shows the map's camera on a quad of the GUI.
class MinimapRenderer : public Component {
public:
    Ref<Transform> QuadTransform;
    Ref<Texture> MapMaskFullscreen;
    Ref<Texture> MapMaskSmallscreen;
};
