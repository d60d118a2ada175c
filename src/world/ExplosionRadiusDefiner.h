#pragma once
#include "engine/Core.h"

// On an explosion's effect: how far the explosion reaches.
class ExplosionRadiusDefiner : public Component {
public:
    float Radius = 3;
};
