/*
 * Watches one finger that began in the area and turns its movement into swipes, or into a tap if
 * it lifts without one. TouchMoved and TouchEnded only store the button and the direction; Submit
 * sends them after the touches of the frame.
 */
#include "engine/input/TouchSwipeControl.h"

#include "engine/input/InputDevice.h"
#include "engine/input/TouchManager.h"

CLASS(TouchSwipeControl, TouchControl, areaUnitType, activeArea, distance, oneSwipePerTouch, snapAngles, target,
      upTarget, downTarget, leftTarget, rightTarget, tapTarget);

Rect TouchSwipeControl::WorldRect() const { return TouchManager::Instance()->ToWorldRect(activeArea, areaUnitType); }

void TouchSwipeControl::TouchBegan(const Touch& touch) {
    if (m_touch || !WorldRect().Contains(TouchManager::Instance()->ScreenToWorld(touch.position))) return;
    m_touch = touch;
    m_lastPosition = touch.position;
    m_hasSwiped = false;
}

void TouchSwipeControl::TouchMoved(const Touch& touch) {
    if (!IsOwn(touch)) return;
    m_touch = touch;
    if (m_hasSwiped && oneSwipePerTouch) return;
    TouchManager& manager = *TouchManager::Instance();
    Vector2 way = (touch.position - m_lastPosition) * manager.PixelToWorld();
    // Both sides are in world units. On a screen of 1920 by 1080, a distance of 10 needs 108
    // pixels.
    if (way.Magnitude() < manager.ToWorldSize({distance, distance}, TouchUnitType::Percent, true).x) return;
    // Moves on only with a swipe, so that short movements add up over several frames.
    m_lastPosition = touch.position;
    m_hasSwiped = true;
    m_direction = SnapTo(way.Normalized(), snapAngles);
    m_pressed = TargetOf(m_direction);
}

void TouchSwipeControl::TouchEnded(const Touch& touch) {
    if (!IsOwn(touch)) return;
    if (!m_hasSwiped) m_pressed = tapTarget;
    m_touch.reset();
    m_direction = {};
}

TouchControl::ButtonTarget TouchSwipeControl::TargetOf(Vector2 direction) const {
    // Equal parts count as vertical: (1, 1) is up.
    if (std::abs(direction.x) > std::abs(direction.y)) return direction.x > 0 ? rightTarget : leftTarget;
    return direction.y > 0 ? upTarget : downTarget;
}

void TouchSwipeControl::Submit(InputDevice& device) {
    SubmitStick(device, target, m_direction);
    if (m_pressed != ButtonTarget::None) device.SetControl(m_pressed, 1);
    // Cleared here and not in TouchEnded, so a tap is still sent after its finger has gone.
    m_pressed = ButtonTarget::None;
}
