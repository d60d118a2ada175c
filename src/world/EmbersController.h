#pragma once
#include "engine/Core.h"

// Lets embers swirl, around vortices of a grid and around those that bosses add.
class EmbersController : public Component {
public:
    std::vector<Vector4> AdditionalVortices;  // x, y, scale, speed
    float VortexScale = 1.5f;
    float VortexSpeed = 2;
};
