#pragma once

// Something that is pressed and let go, advanced once a frame. Times are real ones, in seconds.
class Pressable {
public:
    bool IsPressed() const { return m_isPressed; }
    bool WasPressed() const { return m_isPressed && !m_wasPressed; }
    bool WasReleased() const { return !m_isPressed && m_wasPressed; }
    // Pressed in this frame, or held so long that it counts as pressed once more.
    bool WasPressedRepeating() const { return WasPressed() || m_isRepeated; }
    // The same for what has been open for so many seconds: whoever walks while it opens means the game by the direction
    // that he holds.
    bool WasPressedRepeatingSince(float seconds) const {
        return WasPressed() || (m_isRepeated && m_duration < seconds);
    }
    // How long it has been held; 0 when it isn't.
    float PressedDuration() const { return m_duration; }
    // What is held now repeats as if it had just been pressed.
    void ClearRepeat() { m_untilRepeat = kFirstRepeat; }

protected:
    void AdvancePress(bool isPressed);

private:
    static constexpr float kFirstRepeat = 0.5f;
    static constexpr float kNextRepeats = 0.1f;

    bool m_isPressed = false;
    bool m_wasPressed = false;
    bool m_isRepeated = false;
    float m_duration = 0;
    float m_untilRepeat = 0;
};

// A button, a trigger, one direction of a stick, or an action that such things drive: 0 at rest, 1 fully pushed.
class InputControl : public Pressable {
public:
    float Value() const { return m_value; }
    // Pressed is what lies above it.
    float StateThreshold() const { return m_stateThreshold; }
    void SetStateThreshold(float threshold) { m_stateThreshold = threshold; }

    // The same for menus, where a stick has to be pushed as clearly as a d-pad.
    const Pressable& AsDpad() const { return m_dpad; }
    bool WasPressedAsDpad() const { return m_dpad.WasPressed(); }
    bool WasPressedAsDpadRepeating() const { return m_dpad.WasPressedRepeating(); }
    void ClearRepeat();

    void Advance(float value);

private:
    struct Dpad : Pressable {
        using Pressable::AdvancePress;
    };
    float m_value = 0;
    float m_stateThreshold = 0;
    Dpad m_dpad;
};
