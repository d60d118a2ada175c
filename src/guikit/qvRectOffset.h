#pragma once
#include "engine/Core.h"

// Distances from the four edges of a control, in pixels.
class qvRectOffset : public Object {
public:
    int left = 0;
    int right = 0;
    int top = 0;
    int bottom = 0;
};
