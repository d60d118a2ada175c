/*
 * Compares where the pointer went down with where it came up, and reports a click if the two are
 * closer than the drag slack.
 */
#include "app/ClickCallback.h"

CLASS(ClickCallback, Component);

void ClickCallback::OnPointerDown(const PointerEvent& event) {
    m_startPos = event.position;
    m_isClick = false;
    if (PointDownCallback) PointDownCallback();
}

void ClickCallback::OnPointerUp(const PointerEvent& event) {
    // Has to be known before OnPointerClick, which reads it; a distance equal to the slack is
    // already a drag.
    m_isClick = Vector2::Distance(m_startPos, event.position) < PointerEvent::DragSlack();
}

void ClickCallback::OnPointerClick(const PointerEvent&) {
    if (m_isClick && PointClickCallback) PointClickCallback();
}
