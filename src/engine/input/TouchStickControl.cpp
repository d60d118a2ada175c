/*
 * Turns a finger's way from the middle of the ring into a stick value of the virtual device.
 * TouchBegan takes a finger and fixes the middle, TouchMoved measures from it and moves the knob,
 * and TouchEnded clears the value. Submit runs every frame: it sends the value and, without a
 * finger, moves ring and knob back to the rest position that Configure has stored. Touches arrive
 * in pixels, but the way and the range are in world units.
 */
#include "engine/input/TouchStickControl.h"

#include "engine/input/InputDevice.h"
#include "engine/input/TouchManager.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Widget.h"

CLASS(TouchStickControl, TouchControl, areaUnitType, activeArea, target, snapAngles, lockToAxis, lowerDeadZone,
      upperDeadZone, inputCurve, allowDragging, snapToInitialTouch, resetWhenDone, resetDuration, ring, knob,
      knobRange);

Vector2 SnapTo(Vector2 value, TouchControlSnapAngles angles) {
    if (angles == TouchControlSnapAngles::None || value == Vector2()) return value;
    float step = 2 * std::numbers::pi_v<float> / static_cast<float>(angles);
    // With Four the step is 90 degrees: 50 degrees is 0.56 steps, rounds to 1 and becomes 90. The
    // length is kept.
    float angle = std::round(Mathf::Atan2(value.y, value.x) / step) * step;
    return Vector2(Mathf::Cos(angle), Mathf::Sin(angle)) * value.Magnitude();
}

Vector2 TouchStickControl::GetCurrentValue() const { return WithDeadZone(m_value, lowerDeadZone, upperDeadZone); }

bool TouchStickControl::IsClickOnIgnoreUI(const Touch& touch) {
    return CheckSinglePointClickOnIgnoreUI(touch.position.x, touch.position.y);
}

bool TouchStickControl::CheckSinglePointClickOnIgnoreUI(float x, float y) {
    return std::ranges::any_of(Canvas::WidgetsAt({x, y}),
                               [](const Widget* widget) { return widget->gameObject()->Tag() == "IgnoreTouch"; });
}

void TouchStickControl::Configure() {
    ring.Show(this, "Ring", 1000);
    knob.Show(this, "Knob", 1010);
    m_restPosition = transform()->Position();
    // The rest position is renewed even under a finger, but ring and knob stay with the finger
    // until it lifts.
    if (m_touch) return;
    ring.SetPosition(m_restPosition);
    knob.SetPosition(m_restPosition);
}

bool TouchStickControl::IsInActiveArea(Vector2 position) const {
    for (const TouchControl* control : TouchManager::TouchControls())
        if (control != this && control->IsActive() && control->WorldRect().Contains(position)) return false;
    return TouchManager::Instance()->ToWorldRect(activeArea, areaUnitType).Contains(position);
}

void TouchStickControl::TouchBegan(const Touch& touch) {
    if (m_touch || IsClickOnIgnoreUI(touch)) return;
    touchStartPos = touch.position;
    Vector2 position = TouchManager::Instance()->ScreenToWorld(touch.position);
    bool isInRing = ring.Contains(position);
    if (snapToInitialTouch && (isInRing || IsInActiveArea(position)))
        ring.SetPosition(position);
    else if (!isInRing)
        return;
    // If the ring came to the finger, the way starts at zero. Otherwise a finger beside the middle
    // pushes the stick at once, through the TouchMoved below.
    m_beganPosition = ring.Position();
    m_touch = touch;
    ring.SetBusy(true);
    knob.SetBusy(true);
    TouchMoved(touch);
}

void TouchStickControl::TouchMoved(const Touch& touch) {
    if (!IsOwn(touch)) return;
    m_touch = touch;
    Vector2 way = TouchManager::Instance()->ScreenToWorld(touch.position) - m_beganPosition;
    if (lockToAxis == TouchControlLockAxis::Horizontal) way.y = 0;
    if (lockToAxis == TouchControlLockAxis::Vertical) way.x = 0;
    // Comes after the axis lock, which may leave a zero way that SnapTo returns as it is.
    way = SnapTo(way, snapAngles);
    float range = WorldKnobRange();
    Vector2 reached = Vector2::ClampMagnitude(way, range);
    if (allowDragging) {
        // The middle moves by what exceeds the range. With a range of 1 and a way of (3, 0) it
        // moves by 2, the knob stays 1 ahead of it and the value is (1, 0).
        m_beganPosition += way - reached;
        ring.SetPosition(m_beganPosition);
    }
    knob.SetPosition(m_beganPosition + reached);
    m_value = range > 0 ? reached / range : Vector2();
    // The curve changes only the strength, not the direction. The dead zone is applied afterwards,
    // in GetCurrentValue.
    if (!inputCurve.keys.empty()) m_value = m_value.Normalized() * inputCurve.Evaluate(m_value.Magnitude());
}

void TouchStickControl::TouchEnded(const Touch& touch) {
    if (!IsOwn(touch)) return;
    m_touch.reset();
    m_value = {};
    touchEndPos = touch.position;
    // Keeps the speeds finite when resetDuration is zero or negative.
    float duration = std::max(resetDuration, 0.0001f);
    // Each speed fits its own distance, so ring and knob arrive together: 2 units in 0.1 seconds
    // make 20 units a second.
    m_ringResetSpeed = Vector2::Distance(ring.Position(), m_restPosition) / duration;
    m_knobResetSpeed = Vector2::Distance(knob.Position(), m_restPosition) / duration;
    ring.SetBusy(false);
    knob.SetBusy(false);
}

void TouchStickControl::Submit(InputDevice& device) {
    if (!m_touch) ReturnToRest();
    SubmitStick(device, target, GetCurrentValue());
}

void TouchStickControl::ReturnToRest() {
    if (!resetWhenDone) return;
    float time = Time::UnscaledDeltaTime();
    ring.SetPosition(Vector2::MoveTowards(ring.Position(), m_restPosition, m_ringResetSpeed * time));
    knob.SetPosition(Vector2::MoveTowards(knob.Position(), m_restPosition, m_knobResetSpeed * time));
}

float TouchStickControl::WorldKnobRange() const {
    Vector2 range(knobRange, knobRange);
    // Shares the ring's unit and aspect. With percent and a locked aspect, 7.5 on a screen of 1920
    // by 1080 is 81 pixels, here in world units.
    return TouchManager::Instance()->ToWorldSize(range, ring.sizeUnitType, ring.lockAspectRatio).x;
}
