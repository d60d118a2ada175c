/*
 * Turns a value or a pressed flag, given once a frame, into edges, the time held and repeats.
 */
#include "engine/input/InputControl.h"

#include "engine/scene/Time.h"

void Pressable::AdvancePress(bool isPressed) {
    m_wasPressed = std::exchange(m_isPressed, isPressed);
    m_isRepeated = false;
    if (!isPressed) {
        m_duration = 0;
        return;
    }
    if (!m_wasPressed) {
        ClearRepeat();
        return;
    }
    m_duration += Time::UnscaledDeltaTime();
    m_untilRepeat -= Time::UnscaledDeltaTime();
    if (m_untilRepeat > 0) return;
    m_isRepeated = true;
    // Adding rather than setting keeps the overshoot: from -0.02 the next repeat is due after 0.08
    // seconds, so the rate holds.
    m_untilRepeat += kNextRepeats;
}

void InputControl::Advance(float value) {
    constexpr float dpadThreshold = 0.5f;
    m_value = value;
    AdvancePress(std::abs(value) > m_stateThreshold);
    m_dpad.AdvancePress(std::abs(value) > std::max(m_stateThreshold, dpadThreshold));
}

void InputControl::ClearRepeat() {
    Pressable::ClearRepeat();
    m_dpad.ClearRepeat();
}
