#pragma once
#include "engine/Core.h"

// The colours that a light may take.
class SceneLightManager : public Component {
public:
    std::vector<Color> validColors;
};
