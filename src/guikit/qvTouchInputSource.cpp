/*
 * Supplies input managers with lists of fingers, read from the screen or acted out with the mouse.
 * The mouse source keeps up to two touches from frame to frame; Update moves them on by one phase
 * and then copies them into the list. Its component sets from the modifier keys how the second
 * finger follows the first.
 */
#include "guikit/qvTouchInputSource.h"

#include "engine/input/Input.h"

CLASS(qvTouchInputSourceComponent, Component, Priority);
CLASS(qvMouseTouchSourceComponent, qvTouchInputSourceComponent);
FRAME_ORDER(qvMouseTouchSourceComponent, FrameOrder::TimeInvariant);  // before the input managers

using enum TouchPhase;

// --- The screen ---

qvMobileTouchInputSource& qvMobileTouchInputSource::Instance() {
    static qvMobileTouchInputSource instance;
    return instance;
}

void qvMobileTouchInputSource::Update() {
    m_activeTouches.clear();
    for (const Touch& touch : Input::Touches()) m_activeTouches.emplace_back(touch);
}

// --- The mouse ---

static qvTouchInfo NewTouch(int finger) { return {finger, Began, 1, Input::MousePosition(), {}, 0}; }

// Moves a touch on to its next report. Taps are counted in the first report alone, so later ones
// carry 0.
static void Continue(qvTouchInfo& touch, TouchPhase phase, Vector2 movement = {}) {
    touch.phase = phase;
    touch.tapCount = 0;
    touch.position += movement;
    touch.rawPosition = touch.position;
    touch.deltaPosition = movement;
    touch.deltaTime = Time::UnscaledDeltaTime();
}

void qvMouseTouchInputSource::Update() {
    // The first finger rests in a frame that puts down or lifts the second. Its movement isn't
    // lost, being measured from its stored position next time.
    if (!FollowAltButton()) FollowMouse();
    m_activeTouches.clear();
    for (const auto& touch : {m_touch, m_altTouch})
        if (touch) m_activeTouches.push_back(*touch);
}

// True when the second finger was put down or lifted.
bool qvMouseTouchInputSource::FollowAltButton() {
    bool isToggled = Input::IsKeyHeld(KeyCode::LeftAlt) && Input::WasMouseButtonPressed(1);
    if (isToggled && !m_altTouch) {
        m_altTouch = NewTouch(1);
        return true;
    }
    // Letting go of Alt lifts the second finger as well. Its Ended is reported for a frame before
    // the touch is dropped below.
    if (m_altTouch && (isToggled || Input::WasKeyReleased(KeyCode::LeftAlt))) {
        Continue(*m_altTouch, Ended);
        return true;
    }
    if (m_altTouch && m_altTouch->phase == Ended)
        m_altTouch.reset();
    else if (m_altTouch)
        Continue(*m_altTouch, Stationary);
    return false;
}

void qvMouseTouchInputSource::FollowMouse() {
    // Dropped one update late, so that readers have seen the end.
    if (m_touch && (m_touch->phase == Ended || m_touch->phase == Canceled)) m_touch.reset();
    if (Input::WasMouseButtonPressed(0)) {
        m_touch = NewTouch(0);
        return;
    }
    if (!m_touch) return;
    Vector2 movement = Input::MousePosition() - m_touch->position;
    if (Input::WasKeyPressed(KeyCode::Escape)) {
        Continue(*m_touch, Canceled);
    } else if (Input::WasMouseButtonReleased(0)) {
        Continue(*m_touch, Ended);
    } else if (movement == Vector2()) {
        Continue(*m_touch, Stationary);
    } else {
        Continue(*m_touch, Moved, movement);
        // When the first finger moves by (3, 0), the second moves by (-3, 0) if mirrored and by
        // (3, 0) if parallel; this replaces the Stationary set by FollowAltButton.
        if (m_altTouch && (MirrorAlt || ParallelAlt)) Continue(*m_altTouch, Moved, MirrorAlt ? -movement : movement);
    }
}

void qvMouseTouchSourceComponent::EachFrame() {
    auto isHeld = [](KeyCode left, KeyCode right) { return Input::IsKeyHeld(left) || Input::IsKeyHeld(right); };
    bool isShiftHeld = isHeld(KeyCode::LeftShift, KeyCode::RightShift);
    // Without keys the second finger mirrors the first, with Shift it runs parallel, and with
    // Control alone it stays put.
    m_source.MirrorAlt = !isShiftHeld && !isHeld(KeyCode::LeftControl, KeyCode::RightControl);
    m_source.ParallelAlt = isShiftHeld;
}
