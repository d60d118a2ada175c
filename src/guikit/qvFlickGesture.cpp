/*
 * Recognizes a quick stroke from mouse events. A press begins it, the first move turns Possible
 * into Began, and the release ends in Ended, with the event, or in Failed.
 */
#include "guikit/qvFlickGesture.h"

#include "engine/scene/Members.h"
#include "guikit/qvControl.h"

CLASS(qvFlickGesture, qvGestureBase, timeout, minDistance);
METHODS(qvFlickGesture, OnMouseDown, OnMouseHover, OnMouseMove, OnMouseUp, OnMultiTouch, OnMultiTouchEnd);
EVENTS(qvFlickGesture, FlickGesture);

using enum qvGestureState;

void qvFlickGesture::OnMouseDown(qvControl*, qvMouseEventArgs* args) {
    Begin(args->Position);
    m_hoverTime = StartTime;
}

void qvFlickGesture::OnMouseHover(qvControl*, qvMouseEventArgs* args) {
    // It has rested, and may only start from here.
    if (State == Possible && Time::UnscaledTime() - m_hoverTime >= timeout) Begin(args->Position);
}

void qvFlickGesture::OnMouseMove(qvControl*, qvMouseEventArgs* args) {
    // Noted in any state, as OnMouseHover measures rest from the last movement and not from the
    // press.
    m_hoverTime = Time::UnscaledTime();
    if (State != Possible && State != Began) return;
    State = Began;
    CurrentPosition = args->Position;
}

void qvFlickGesture::OnMouseUp(qvControl*, qvMouseEventArgs* args) {
    if (State != Began) return;
    CurrentPosition = args->Position;
    // With the default limits, a stroke of 30 in 0.2 s passes; 30 in 0.3 s or 20 in 0.2 s fails.
    if (TimeSinceStart() <= timeout && DistanceFromStart(CurrentPosition) >= minDistance) {
        m_deltaTime = TimeSinceStart();
        Announce(Ended, FlickGesture, "OnFlickGesture");
    } else {
        State = Failed;
    }
}
