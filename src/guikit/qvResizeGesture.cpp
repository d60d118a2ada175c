/*
 * Recognizes two fingers moving along the line between them and tells how much their distance
 * changes. The first touch event only sets Possible; the next that counts as resizing starts the
 * gesture, and later ones send updates until endGesture.
 */
#include "guikit/qvResizeGesture.h"

#include "engine/scene/Members.h"
#include "guikit/qvControl.h"

CLASS(qvResizeGesture, qvGestureBase);
METHODS(qvResizeGesture, OnMultiTouch, OnMultiTouchEnd);
EVENTS(qvResizeGesture, ResizeGestureStart, ResizeGestureUpdate, ResizeGestureEnd);

using enum qvGestureState;

void qvResizeGesture::OnMultiTouch(qvControl*, qvTouchEventArgs* args) {
    if (State == None || State == Ended || State == Cancelled) {
        State = Possible;
        return;
    }
    if (State == Failed || !isResizeMovement(args->Touches)) return;
    CurrentPosition = getCenter(args->Touches);
    float distance = Vector2::Distance(args->Touches[0].position, args->Touches[1].position);
    // At the start m_lastDistance holds no earlier distance of this gesture, so change is used
    // only for updates.
    float change = distance - std::exchange(m_lastDistance, distance);
    if (State == Possible) {
        StartPosition = CurrentPosition;
        m_sizeDelta = 0;
        Announce(Began, ResizeGestureStart, "OnResizeGestureStart");
    } else {
        m_sizeDelta = change;
        Announce(Changed, ResizeGestureUpdate, "OnResizeGestureUpdate");
    }
}

// Whether either finger goes along the line between them, and not across it.
bool qvResizeGesture::isResizeMovement(const std::vector<qvTouchInfo>& touches) {
    constexpr float kLeastAlong = 0.21460181f;  // 1 - pi / 4
    if (touches.size() < 2) return false;
    Vector2 line = (touches[0].position - touches[1].position).Normalized();
    auto goesAlong = [&](const qvTouchInfo& touch) {
        // The dot product of two unit vectors is the cosine of their angle, so a finger may stray
        // up to about 78 degrees from the line, either way.
        return std::abs(Vector2::Dot(MovementInFrame(touch).Normalized(), line)) >= kLeastAlong;
    };
    return goesAlong(touches[0]) || goesAlong(touches[1]);
}

void qvResizeGesture::endGesture() {
    if (!IsUnderWay()) {
        State = None;
        return;
    }
    m_sizeDelta = m_lastDistance = 0;
    // A gesture that got no update after its start ends as Cancelled.
    Announce(State == Began ? Cancelled : Ended, ResizeGestureEnd, "OnResizeGestureEnd");
}
