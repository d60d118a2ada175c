/*
 * Ties the two limits of a double tap to the mouse handlers; leaving the control or touching it
 * with several fingers gives up a first press that still waits.
 */
#pragma once
#include "guikit/qvGestureBase.h"

// Two presses in one place, soon after each other.
class qvDoubleTapGesture : public qvGestureBase {
public:
    Event<qvGestureEventHandler<qvDoubleTapGesture>> DoubleTapGesture;

    // Both limits are inclusive: a second press exactly at the timeout or at the maximum distance
    // still counts.
    float timeout = 0.5f;
    float maxDistance = 35;

    float Timeout() const { return timeout; }
    void SetTimeout(float value) { timeout = value; }
    float MaximumDistance() const { return maxDistance; }
    void SetMaximumDistance(float value) { maxDistance = value; }

    void OnMouseDown(qvControl* source, qvMouseEventArgs* args);
    void OnMouseLeave() { endGesture(); }
    void OnMultiTouch() { endGesture(); }
    void OnMultiTouchEnd() { endGesture(); }

private:
    void endGesture();
};
