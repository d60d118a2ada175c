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

    // The area below the curve, and the place up to which the given part of it lies.
    float FullIntegortion() const;
    float PartialIntegortion(float target) const;
};
