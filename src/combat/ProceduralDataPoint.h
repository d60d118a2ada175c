#pragma once
#include "engine/Core.h"
#include "engine/math/AnimationCurve.h"

// A random value; the curve tells how likely each place between the ends is.
struct ProceduralDataPoint {
    float minValue = 0;
    float maxValue = 0;
    AnimationCurve distribution;

    float GetRandomValue() const;
    int GetRandomIntValue() const;
    // The value below which the share p of all draws lies.
    float GetSpecificValue(float p) const;
    int GetSpecificIntValue(float p) const;
};
