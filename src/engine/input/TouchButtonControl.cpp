/*
 * Lets one finger at a time hold a button on the touch screen and passes its value to a device. A
 * finger takes the button by touching it or, if allowed, by sliding onto it; it lets go by lifting
 * or, if set so, by leaving. While a touch is held, other fingers are ignored.
 */
#include "engine/input/TouchButtonControl.h"

#include "engine/input/InputDevice.h"
#include "engine/input/TouchManager.h"
#include "engine/input/TouchStickControl.h"

CLASS(TouchButtonControl, TouchControl, target, allowSlideToggle, toggleOnLeave, pressureSensitive, reach, button);

void TouchButtonControl::Configure() { button.Show(this, "Button", 1000); }

void TouchButtonControl::TouchBegan(const Touch& touch) {
    const TouchManager& manager = *TouchManager::Instance();
    if (m_touch || !manager.IsHearing() || TouchStickControl::IsClickOnIgnoreUI(touch)) return;
    if (IsMeantBy(manager.ScreenToWorld(touch.position))) Take(touch);
}

// Where buttons overlap, a finger presses the nearest.
bool TouchButtonControl::IsMeantBy(Vector2 finger) const {
    const float distance = Vector2::Distance(button.Position(), finger);
    return button.Contains(finger, reach) &&
           std::ranges::none_of(TouchManager::TouchControls(), [&](const TouchControl* control) {
               const auto* other = As<TouchButtonControl>(control);
               // Only a strictly nearer button wins, so at equal distances neither gives way to
               // the other.
               return other && other->IsActive() && other->button.Contains(finger, other->reach) &&
                      Vector2::Distance(other->button.Position(), finger) < distance;
           });
}

void TouchButtonControl::TouchMoved(const Touch& touch) {
    if (m_touch && !IsOwn(touch)) return;
    const TouchManager& manager = *TouchManager::Instance();
    const Vector2 finger = manager.ScreenToWorld(touch.position);
    if (m_touch && toggleOnLeave && !button.Contains(finger, reach))
        Release();
    else if (m_touch || (allowSlideToggle && manager.IsFingerFree() && IsMeantBy(finger)))
        Take(touch);
}

void TouchButtonControl::TouchEnded(const Touch& touch) {
    if (IsOwn(touch)) Release();
}

void TouchButtonControl::Take(const Touch& touch) {
    m_touch = touch;
    // The lower bound keeps a touch without measurable pressure above 0, since 0 means not
    // pressed. A pressure of 0.5 out of 2 gives 0.25.
    m_value = pressureSensitive ? std::clamp(touch.pressure / touch.maximumPossiblePressure, 0.001f, 1.0f) : 1;
    button.SetBusy(true);
}

void TouchButtonControl::Release() {
    m_touch.reset();
    m_value = 0;
    button.SetBusy(false);
}

void TouchButtonControl::Submit(InputDevice& device) {
    if (m_value > 0) device.SetControl(target, m_value);
}
