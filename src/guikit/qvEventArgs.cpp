/*
 * Builds the objects that tell controls about focus, keys and touches. A touch is presented as a
 * left mouse button event, with its taps as clicks and its movement fitted to the length of the
 * frame.
 */
#include "guikit/qvEventArgs.h"

#include "core/OrvikTime.h"
#include "engine/input/KeyCode.h"
#include "guikit/qvControl.h"

CLASS(qvControlEventArgs, Object);
CLASS(qvFocusEventArgs, qvControlEventArgs);
CLASS(qvDragEventArgs, qvControlEventArgs);
CLASS(qvKeyEventArgs, qvControlEventArgs);
CLASS(qvMouseEventArgs, qvControlEventArgs);
CLASS(qvTouchEventArgs, qvMouseEventArgs);

qvControlEventArgs::qvControlEventArgs(qvControl* source) : Source(source) {}

qvFocusEventArgs::qvFocusEventArgs(qvControl* gotFocus, qvControl* lostFocus, bool allowScrolling)
    : qvControlEventArgs(gotFocus), LostFocus(lostFocus), AllowScrolling(allowScrolling) {}

std::string qvKeyEventArgs::ToString() const {
    return Format("Key: {0}, Control: {1}, Shift: {2}, Alt: {3}", ToText(KeyCode), Control, Shift, Alt);
}

Vector2 MovementInFrame(const qvTouchInfo& touch) {
    float frame = OrvikTime::DeltaTime();
    // Ten pixels in 0.02 s become 5 in a frame of 0.01 s. If either time is 0 the movement is
    // passed on as it is, which also avoids dividing by 0.
    return touch.deltaPosition * (frame > 0 && touch.deltaTime > 0 ? frame / touch.deltaTime : 1);
}

qvTouchEventArgs::qvTouchEventArgs(qvControl* source, const qvTouchInfo& touch, const ::Ray& ray)
    : qvMouseEventArgs(source, qvMouseButtons::Left, touch.tapCount, ray, touch.position, 0),
      Touch(touch),
      Touches{touch} {
    MoveDelta = MovementInFrame(touch);
}

// The list must not be empty, as its first touch stands for the whole event. That touch is copied
// before the list is moved.
qvTouchEventArgs::qvTouchEventArgs(qvControl* source, std::vector<qvTouchInfo> touches, const ::Ray& ray)
    : qvTouchEventArgs(source, touches.front(), ray) {
    Touches = std::move(touches);
}
