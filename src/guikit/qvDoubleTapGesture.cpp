/*
 * Waits with a first press as a possible gesture and announces the double tap on a second one that
 * is soon and close enough.
 */
#include "guikit/qvDoubleTapGesture.h"

#include "engine/scene/Members.h"
#include "guikit/qvControl.h"

CLASS(qvDoubleTapGesture, qvGestureBase, timeout, maxDistance);
METHODS(qvDoubleTapGesture, OnMouseDown, OnMouseLeave, OnMultiTouch, OnMultiTouchEnd);
EVENTS(qvDoubleTapGesture, DoubleTapGesture);

using enum qvGestureState;

void qvDoubleTapGesture::OnMouseDown(qvControl*, qvMouseEventArgs* args) {
    bool isSecond =
        State == Possible && TimeSinceStart() <= timeout && DistanceFromStart(args->Position) <= maxDistance;
    // A press that is too late or too far becomes a new first one, so it can still pair with the
    // next.
    if (!isSecond) {
        Begin(args->Position);
        return;
    }
    StartPosition = CurrentPosition = args->Position;
    Announce(Began, DoubleTapGesture, "OnDoubleTapGesture");
    // Leaves the Possible state, so that a third press starts anew instead of making another
    // double tap.
    endGesture();
}

void qvDoubleTapGesture::endGesture() {
    if (State == Possible)
        State = Cancelled;
    else
        State = IsUnderWay() ? Ended : None;
}
