#pragma once
#include "engine/Core.h"
#include "engine/math/AnimationCurve.h"

// A curve for other components to read.
class SimpleAnimationCurveHolder : public Component {
public:
    AnimationCurve curve;
};
