#pragma once
#include <vector>

#include "engine/math/Color.h"

struct GradientKey {
    float time = 0;
    Color color = Color::White();
};

// Colours blended from key to key, which stand in order of time. Outside the keys the nearest one's colour holds;
// without keys it is white.
struct Gradient {
    std::vector<GradientKey> keys;

    Color Evaluate(float time) const;
};
