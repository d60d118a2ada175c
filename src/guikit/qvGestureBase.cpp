/*
 * Keeps what gestures have in common: the control, found on first use, the place and real time at
 * which a press began, and the signal to the object's components.
 */
#include "guikit/qvGestureBase.h"

#include "engine/scene/Messages.h"
#include "guikit/qvControl.h"

CLASS(qvGestureBase, Component);

qvControl* qvGestureBase::Control() {
    if (!control) control = GetComponent<qvControl>();
    return control;
}

void qvGestureBase::Begin(Vector2 position) {
    State = qvGestureState::Possible;
    StartPosition = CurrentPosition = position;
    StartTime = Time::UnscaledTime();
}

float qvGestureBase::TimeSinceStart() const { return Time::UnscaledTime() - StartTime; }

// The list must not be empty, as the sum is divided by its length: (0, 0) and (10, 4) give (5, 2).
Vector2 qvGestureBase::getCenter(const std::vector<qvTouchInfo>& touches) {
    Vector2 sum;
    for (const qvTouchInfo& touch : touches) sum += touch.position;
    return sum / static_cast<float>(touches.size());
}

void qvGestureBase::Signal(const char* method) { Messages::Send(gameObject(), method, {static_cast<Object*>(this)}); }
