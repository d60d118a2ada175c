/*
 * Remembers where the button's own touch began and ended, and turns the way between into a swipe.
 * The result counts only in the frame in which the touch ended, so callers have to ask in every
 * frame.
 */
#include "input/TouchButtonExtend.h"

#include "engine/widgets/PointerEvents.h"

CLASS(TouchButtonExtend, TouchButtonControl, canRollDistance);

void TouchButtonExtend::TouchBegan(const Touch& touch) {
    // The base decides whether it takes the touch. Comparing before and after keeps a second
    // finger from overwriting the start.
    bool wasFree = !HasTouch();
    TouchButtonControl::TouchBegan(touch);
    if (wasFree && HasTouch()) m_touchStartPos = touch.position;
}

void TouchButtonExtend::TouchEnded(const Touch& touch) {
    // Asked before the base handles the end of the touch, while the button still holds it.
    if (IsOwn(touch)) {
        m_touchEndPos = touch.position;
        m_endFrame = Time::FrameCount();
    }
    TouchButtonControl::TouchEnded(touch);
}

Vector2 TouchButtonExtend::GetTouchReleaseVector() const {
    return m_endFrame == Time::FrameCount() ? m_touchEndPos - m_touchStartPos : Vector2();
}

int TouchButtonExtend::SwipeDirection() const {
    constexpr float kLeast = 15;  // pixels, of which a phone has that many in a millimetre
    const float way = GetTouchReleaseVector().x;
    // The larger limit counts, and the way has to exceed it: with a slack of 10, -16 gives -1,
    // while 15 is still a tap.
    if (std::abs(way) <= std::max(kLeast, PointerEvent::DragSlack())) return 0;
    return way < 0 ? -1 : 1;
}
