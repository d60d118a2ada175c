#pragma once
#include "core/IntVector2.h"

// One step of a move: a pixel along one axis, and its share of the time.
struct PixelColliderStepData {
    IntVector2 deltaPos;
    float deltaTime = 0;
};
