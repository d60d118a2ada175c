#pragma once
#include "engine/Core.h"

// Keeps its object at the depth of its place and height.
class ObjectHeightController : public Component {
public:
    float heightOffGround = 0.5f;

    void EachFrame() override;
};
