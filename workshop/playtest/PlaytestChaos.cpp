/*
 * Plays by dice: at each call it may choose a new direction for either stick, start or stop
 * firing, and tap one button. Sticks and trigger keep their state between calls, so they look like
 * held controls and not like noise.
 */
#include "playtest/PlaytestChaos.h"

#include "engine/Core.h"
#include "engine/math/Mathf.h"
#include "playtest/PlaytestPad.h"

// Half of the time the stick rests, so that menus and talks have a chance.
Vector2 PlaytestChaos::RandomStick() {
    if (m_random.Next(0, 4) == 0) return {};
    // An even angle over the full circle, always at full tilt.
    float angle = float(m_random.NextDouble()) * 2 * Mathf::PI;
    return {Mathf::Cos(angle), Mathf::Sin(angle)};
}

void PlaytestChaos::Play(PlaytestPad& pad) {
    using enum InputControlType;
    // What a hand does often stands here several times.
    static constexpr InputControlType kControls[] = {
        Action1,      Action1,     Action1,    Action1,      Action2,     Action2, Action2,         Action3,
        Action3,      Action4,     Action6,    DPadLeft,     DPadRight,   DPadUp,  DPadDown,        RightTrigger,
        RightTrigger, LeftTrigger, LeftBumper, RightCommand, LeftCommand, Back,    LeftStickButton, RightStickButton};
    // Average numbers of calls between two changes, not fixed intervals: a stick gets a new draw
    // about once in 25 calls.
    constexpr int kStickTime = 25, kFireTime = 40, kPressTime = 12;
    if (m_random.Next(0, kStickTime) == 0) m_walk = RandomStick();
    if (m_random.Next(0, kStickTime) == 0) m_aim = RandomStick();
    if (m_random.Next(0, kFireTime) == 0) m_isFiring = !m_isFiring;
    pad.Walk(m_walk);
    pad.Aim(m_aim);
    if (m_isFiring) pad.Hold(RightBumper);
    // Action1 fills 4 of the 24 entries, so about one tap in six is that button.
    if (m_random.Next(0, kPressTime) == 0) pad.Tap(kControls[m_random.Next(0, std::size(kControls))]);
}
