/*
 * Recognizes a press that is let go within timeout and has not strayed beyond maxDistance.
 * Pressing begins the attempt, movement or a second touch can fail it, and letting go decides it.
 */
#include "guikit/qvTapGesture.h"

#include "engine/scene/Members.h"
#include "guikit/qvControl.h"

CLASS(qvTapGesture, qvGestureBase, timeout, maxDistance);
METHODS(qvTapGesture, OnMouseDown, OnMouseMove, OnMouseUp, OnMultiTouch);
EVENTS(qvTapGesture, TapGesture);

using enum qvGestureState;

void qvTapGesture::OnMouseDown(qvControl*, qvMouseEventArgs* args) { Begin(args->Position); }

void qvTapGesture::OnMouseMove(qvControl*, qvMouseEventArgs* args) {
    if (State != Possible && State != Began) return;
    CurrentPosition = args->Position;
    // Failing is final for this press; coming back to the start doesn't revive it.
    if (DistanceFromStart(CurrentPosition) > maxDistance) State = Failed;
}

void qvTapGesture::OnMouseUp(qvControl*, qvMouseEventArgs* args) {
    // A press that has already failed only clears the state when it is let go.
    if (State != Possible) {
        State = None;
    } else if (TimeSinceStart() <= timeout) {
        CurrentPosition = args->Position;
        Announce(Ended, TapGesture, "OnTapGesture");
    } else {
        State = Failed;
    }
}

void qvTapGesture::OnMultiTouch(qvControl*, qvTouchEventArgs*) { State = Failed; }
