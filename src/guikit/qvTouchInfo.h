/*
 * Carries the state of one finger in one report, put together from single values or taken from an
 * engine Touch.
 */
#pragma once
#include "engine/input/Touch.h"

// A finger as the kit's input source reports it.
struct qvTouchInfo {
    int fingerId = 0;
    Vector2 position;
    Vector2 rawPosition;
    Vector2 deltaPosition;
    float deltaTime = 0;  // since the last report
    int tapCount = 0;
    TouchPhase phase = TouchPhase::Began;

    qvTouchInfo() = default;
    // The raw position starts out equal to the position, so whoever moves the touch later has to
    // set both, as the mouse source does.
    qvTouchInfo(int fingerID, TouchPhase phase, int tapCount, Vector2 position, Vector2 positionDelta, float timeDelta)
        : fingerId(fingerID),
          position(position),
          rawPosition(position),
          deltaPosition(positionDelta),
          deltaTime(timeDelta),
          tapCount(tapCount),
          phase(phase) {}
    explicit qvTouchInfo(const Touch& touch)
        : fingerId(touch.fingerId),
          position(touch.position),
          deltaPosition(touch.deltaPosition),
          deltaTime(touch.deltaTime),
          tapCount(touch.tapCount),
          phase(touch.phase) {}
};
