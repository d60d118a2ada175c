/*
 * Turns a press that stays in place into a hold. A mouse press makes it Possible, EachFrame
 * announces the start once minTime has passed, and a release, a move too far or several fingers
 * end it.
 */
#include "guikit/qvHoldGesture.h"

#include "engine/scene/Members.h"
#include "guikit/qvControl.h"

CLASS(qvHoldGesture, qvGestureBase, minTime, maxDistance);
METHODS(qvHoldGesture, OnMouseDown, OnMouseMove, OnMouseUp, OnMultiTouch);
EVENTS(qvHoldGesture, HoldGestureStart, HoldGestureEnd);

using enum qvGestureState;

float qvHoldGesture::HoldLength() const { return State == Began ? TimeSinceStart() : 0; }

void qvHoldGesture::EachFrame() {
    if (State == Possible && TimeSinceStart() >= minTime) Announce(Began, HoldGestureStart, "OnHoldGestureStart");
}

void qvHoldGesture::OnMouseDown(qvControl*, qvMouseEventArgs* args) { Begin(args->Position); }

void qvHoldGesture::OnMouseMove(qvControl*, qvMouseEventArgs* args) {
    if (State != Possible && State != Began) return;
    CurrentPosition = args->Position;
    // Measured from where the press began, so slow drift adds up; with 25, a distance of 25 still
    // holds and 26 gives up.
    if (DistanceFromStart(CurrentPosition) > maxDistance) GiveUp();
}

void qvHoldGesture::OnMouseUp(qvControl*, qvMouseEventArgs* args) {
    if (State == Began) {
        CurrentPosition = args->Position;
        Announce(Ended, HoldGestureEnd, "OnHoldGestureEnd");
    }
    State = None;
}

void qvHoldGesture::OnMultiTouch(qvControl*, qvTouchEventArgs*) { GiveUp(); }

// A hold that was announced also gets its end event, with State at Cancelled rather than Ended.
void qvHoldGesture::GiveUp() {
    if (State == Began)
        Announce(Cancelled, HoldGestureEnd, "OnHoldGestureEnd");
    else
        State = Failed;
}
