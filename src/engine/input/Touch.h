#pragma once
#include "engine/core/Enum.h"
#include "engine/math/Vector.h"

ENUM(TouchPhase, Began = 0, Moved = 1, Stationary = 2, Ended = 3, Canceled = 4);

// A finger on the screen, as this frame sees it. Positions are pixels from the bottom left.
struct Touch {
    int fingerId = 0;
    Vector2 position;
    Vector2 deltaPosition;
    float deltaTime = 0;  // since the last change, in seconds
    int tapCount = 1;     // 2 for the second of two quick taps in one place
    TouchPhase phase = TouchPhase::Began;
    float pressure = 1;
    float maximumPossiblePressure = 1;

    bool IsOver() const { return phase == TouchPhase::Ended || phase == TouchPhase::Canceled; }
};
