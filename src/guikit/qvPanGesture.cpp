/*
 * Turns mouse or multi-touch input into a pan with start, move and end events. Both inputs feed
 * MoveTo, which waits for minDistance while State is Possible and, once the pan is under way,
 * reports each step as m_delta. endPanGesture ends a pan that is under way and cancels one that
 * never started.
 */
#include "guikit/qvPanGesture.h"

#include <limits>

#include "engine/scene/Members.h"
#include "guikit/qvControl.h"

CLASS(qvPanGesture, qvGestureBase, minDistance);
METHODS(qvPanGesture, OnMouseDown, OnMouseMove, OnMouseUp, OnMultiTouch, OnMultiTouchEnd);
EVENTS(qvPanGesture, PanGestureStart, PanGestureMove, PanGestureEnd);

using enum qvGestureState;

void qvPanGesture::OnMouseDown(qvControl*, qvMouseEventArgs* args) {
    Begin(args->Position);
    m_delta = {};
}

void qvPanGesture::OnMouseMove(qvControl*, qvMouseEventArgs* args) { MoveTo(args->Position); }

void qvPanGesture::MoveTo(Vector2 position) {
    if (IsUnderWay()) {
        m_delta = position - CurrentPosition;
        CurrentPosition = position;
        Announce(Changed, PanGestureMove, "OnPanGestureMove");
    } else if (State == Possible && DistanceFromStart(position) >= minDistance) {
        // The first delta covers the whole way from the start: with minDistance 25, a first jump
        // of 30 reports 30.
        m_delta = position - StartPosition;
        CurrentPosition = position;
        Announce(Began, PanGestureStart, "OnPanGestureStart");
    }
}

void qvPanGesture::OnMouseUp(qvControl*, qvMouseEventArgs*) { endPanGesture(); }

void qvPanGesture::endPanGesture() {
    constexpr float kNowhere = std::numeric_limits<float>::lowest();
    m_delta = {};
    StartPosition = {kNowhere, kNowhere};
    if (IsUnderWay())
        Announce(Ended, PanGestureEnd, "OnPanGestureEnd");
    else if (State == Possible)
        State = Cancelled;
}

void qvPanGesture::OnMultiTouch(qvControl*, qvTouchEventArgs* args) {
    if (!args->IsMultiTouch()) return;
    Vector2 center = getCenter(args->Touches);
    if (m_multiTouchMode) {
        MoveTo(center);
        return;
    }
    // The pan so far ends first, so the jump from one finger to the center isn't reported as
    // movement. StartPosition must be set afterwards, because endPanGesture overwrites it.
    endPanGesture();
    m_multiTouchMode = true;
    State = Possible;
    StartPosition = center;
}

void qvPanGesture::OnMultiTouchEnd() {
    endPanGesture();
    m_multiTouchMode = false;
}
