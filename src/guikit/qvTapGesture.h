/*
 * Holds the limits of a tap, which are read while a press is under way, so a change affects that
 * press too.
 */
#pragma once
#include "guikit/qvGestureBase.h"

// A short press in one place.
class qvTapGesture : public qvGestureBase {
public:
    Event<qvGestureEventHandler<qvTapGesture>> TapGesture;

    // In seconds; a press of exactly this length still counts.
    float timeout = 0.25f;
    // Measured straight from the starting point, not along the path.
    float maxDistance = 25;

    float Timeout() const { return timeout; }
    void SetTimeout(float value) { timeout = value; }
    float MaximumDistance() const { return maxDistance; }
    void SetMaximumDistance(float value) { maxDistance = value; }

    void OnMouseDown(qvControl* source, qvMouseEventArgs* args);
    void OnMouseMove(qvControl* source, qvMouseEventArgs* args);
    void OnMouseUp(qvControl* source, qvMouseEventArgs* args);
    void OnMultiTouch(qvControl* source, qvTouchEventArgs* args);
};
