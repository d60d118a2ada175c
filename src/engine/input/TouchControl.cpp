/*
 * Sorts a finger's touches by phase into the TouchBegan, TouchMoved and TouchEnded of the derived
 * class, and signs the control on and off with TouchManager. A control that is disabled drops its
 * finger first and then hides its children. The dropped finger is kept in m_refusedFinger, and
 * Hear ignores it until it lifts or comes down anew.
 */
#include "engine/input/TouchControl.h"

#include "engine/input/InputDevice.h"
#include "engine/input/TouchManager.h"

CLASS(TouchControl, Component, anchor, offset, offsetUnitType, lockAspectRatio);

void TouchControl::SetOffset(Vector2 value) {
    if (value == offset) return;
    offset = value;
    SetDirty();
}

void TouchControl::ForceTouchEnded() {
    if (!m_touch) return;
    Touch touch = *m_touch;
    touch.phase = TouchPhase::Ended;
    // TouchManager::IsHeld reads this too: while the control is active, the dropped finger doesn't
    // count as free.
    m_refusedFinger = touch.fingerId;
    TouchEnded(touch);
}

void TouchControl::Hear(const Touch& touch) {
    if (touch.fingerId == m_refusedFinger) {
        if (touch.phase != TouchPhase::Began && !touch.IsOver()) return;
        m_refusedFinger = -1;
    }
    if (touch.phase == TouchPhase::Began)
        TouchBegan(touch);
    else if (touch.IsOver())
        TouchEnded(touch);
    else
        TouchMoved(touch);
}

void TouchControl::SubmitStick(InputDevice& device, AnalogTarget target, Vector2 value) {
    // A control at rest leaves the stick alone, so that another with the same target can move it.
    if (value == Vector2()) return;
    switch (target) {
        case AnalogTarget::None: return;
        case AnalogTarget::LeftStick: return device.SetStick(InputStick::Left, value);
        case AnalogTarget::RightStick: return device.SetStick(InputStick::Right, value);
        case AnalogTarget::RightStick2: return device.SetStick(InputStick::Right2, value);
        case AnalogTarget::RightStick3: return device.SetStick(InputStick::Right3, value);
        case AnalogTarget::RightStick4: return device.SetStick(InputStick::Right4, value);
        case AnalogTarget::Both: device.SetStick(InputStick::Left, value); device.SetStick(InputStick::Right, value);
    }
}

void TouchControl::WhenCreated() { TouchManager::Add(this); }
// What can't be used isn't seen.
static void ShowPictures(const Transform& control, bool isShown) {
    for (const Transform* picture : control.Children()) picture->gameObject()->SetActive(isShown);
}

void TouchControl::WhenEnabled() {
    if (std::exchange(m_isHidden, false)) ShowPictures(*transform(), true);
}

void TouchControl::WhenDisabled() {
    ForceTouchEnded();
    // Children are hidden only if the component alone was switched off. Otherwise m_isHidden stays
    // as it is, and WhenEnabled shows nothing that wasn't hidden here.
    if (!gameObject()->IsActive() || gameObject()->IsDestroyed()) return;
    m_isHidden = true;
    ShowPictures(*transform(), false);
}

void TouchControl::WhenDestroyed() { TouchManager::Remove(this); }
