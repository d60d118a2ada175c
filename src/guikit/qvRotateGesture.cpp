/*
 * Turns the movements of the first two touches into start, update and end events of a rotation.
 * The first call only makes the gesture Possible; later ones add up small turns in BeginTurn until
 * the threshold is reached, and GoOn then reports each step. endGesture clears the angles and ends
 * or cancels it.
 */
#include "guikit/qvRotateGesture.h"

#include "engine/math/Mathf.h"
#include "engine/scene/Members.h"
#include "guikit/qvControl.h"

CLASS(qvRotateGesture, qvGestureBase, thresholdAngle);
METHODS(qvRotateGesture, OnMultiTouch, OnMultiTouchEnd);
EVENTS(qvRotateGesture, RotateGestureStart, RotateGestureUpdate, RotateGestureEnd);

using enum qvGestureState;

void qvRotateGesture::OnMultiTouch(qvControl*, qvTouchEventArgs* args) {
    if (State == None || State == Ended || State == Cancelled) {
        State = Possible;
        m_accumulatedDelta = 0;
    } else if (State == Possible) {
        BeginTurn(args->Touches);
    } else if (IsUnderWay()) {
        GoOn(args->Touches);
    }
}

void qvRotateGesture::BeginTurn(const std::vector<qvTouchInfo>& touches) {
    if (!isRotateMovement(touches)) return;
    float angle = getAngleDelta(touches) + m_accumulatedDelta;
    // Turns are added with their sign, so turning back takes away. With a threshold of 10, steps
    // of 4, 4 and 3 begin the gesture at 11, and the start event reports all 11.
    if (std::abs(angle) < thresholdAngle) {
        m_accumulatedDelta = angle;
        return;
    }
    StartPosition = CurrentPosition = getCenter(touches);
    m_angleDelta = angle;
    Announce(Began, RotateGestureStart, "OnRotateGestureStart");
}

void qvRotateGesture::GoOn(const std::vector<qvTouchInfo>& touches) {
    constexpr float kLargestStep = 22.5f;  // beyond it, fingers were mistaken for each other
    float angle = getAngleDelta(touches);
    if (angle == 0 || std::abs(angle) > kLargestStep) return;
    m_angleDelta = angle;
    CurrentPosition = getCenter(touches);
    Announce(Changed, RotateGestureUpdate, "OnRotateGestureUpdate");
}

void qvRotateGesture::endGesture() {
    // Cleared before the announcement, so AngleDelta is 0 for listeners of the end event.
    m_angleDelta = m_accumulatedDelta = 0;
    if (IsUnderWay())
        Announce(Ended, RotateGestureEnd, "OnRotateGestureEnd");
    else
        State = State == Possible ? Cancelled : None;
}

bool qvRotateGesture::isRotateMovement(const std::vector<qvTouchInfo>& touches) {
    return std::abs(getAngleDelta(touches)) >= 0.1f;
}

float qvRotateGesture::getAngleDelta(const std::vector<qvTouchInfo>& touches) {
    if (touches.size() < 2) return 0;
    const qvTouchInfo &first = touches[0], &second = touches[1];
    if (first.deltaPosition == second.deltaPosition) return 0;  // they move together
    Vector2 now = first.position - second.position;
    // Taking back this frame's movements gives the line between the fingers as it was before.
    Vector2 before = now - (MovementInFrame(first) - MovementInFrame(second));
    float angle = deltaAngle(before.Normalized(), now.Normalized());
    bool doesOneRest = first.phase == TouchPhase::Stationary || second.phase == TouchPhase::Stationary;
    return doesOneRest ? angle / 2 : angle;
}

float qvRotateGesture::deltaAngle(Vector2 start, Vector2 end) {
    // Cross and dot product give a signed angle: from (1, 0) to (0, 1) they are 1 and 0, thus 90
    // degrees.
    return Mathf::Atan2(start.x * end.y - start.y * end.x, Vector2::Dot(start, end)) * Mathf::Rad2Deg;
}
