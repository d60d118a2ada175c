#pragma once
#include "engine/Core.h"

// A line that shows where something is going to strike. It grows to its length and, after Cleanup, shrinks and goes.
class LineReticleController : public Component {
public:
    float MinLength = 0;  // in units
    float Speed = 0;

    void Init(Vector3 pos, Quaternion rotation, float maxLength);
    void Cleanup();
};
