/*
 * Declares the flick recognizer, with its two limits and the times its mouse handlers work with.
 */
#pragma once
#include "guikit/qvGestureBase.h"

// A quick stroke, let go while it moves.
class qvFlickGesture : public qvGestureBase {
public:
    Event<qvGestureEventHandler<qvFlickGesture>> FlickGesture;

    float timeout = 0.25f;
    float minDistance = 25;

    float Timeout() const { return timeout; }
    void SetTimeout(float value) { timeout = value; }
    float MinimumDistance() const { return minDistance; }
    void SetMinimumDistance(float value) { minDistance = value; }
    // Seconds that the last one took.
    float DeltaTime() const { return m_deltaTime; }

    void OnMouseDown(qvControl* source, qvMouseEventArgs* args);
    void OnMouseHover(qvControl* source, qvMouseEventArgs* args);
    void OnMouseMove(qvControl* source, qvMouseEventArgs* args);
    void OnMouseUp(qvControl* source, qvMouseEventArgs* args);
    void OnMultiTouch() { endGesture(); }
    void OnMultiTouchEnd() { endGesture(); }

private:
    // With None, moves, hovering and the release start nothing, so a stroke broken by a
    // multi-touch needs a new press.
    void endGesture() { State = qvGestureState::None; }

    // Written before the event is announced, so listeners read the time of the current flick.
    float m_deltaTime = 0;
    float m_hoverTime = 0;  // when it moved last
};
