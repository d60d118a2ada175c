#pragma once
#include "engine/core/Object.h"
#include "engine/input/InputControl.h"
#include "engine/input/InputControlType.h"
#include "engine/math/Vector.h"

// Their directions and axes are controls of their own as well.
enum class InputStick { Left, Right, Right2, Right3, Right4 };

enum class InputDeviceKind {
    Pad,
    UnknownPad,  // its layout isn't known, so it has only Analog and Button controls with numbers
    TouchScreen,
};

// A pad, or the controls on the touch screen taken as one. While InputManager doesn't hear it, all its controls rest.
class InputDevice : public Object {
public:
    explicit InputDevice(std::string name, InputDeviceKind kind = InputDeviceKind::Pad)
        : m_name(std::move(name)), m_kind(kind) {}

    const std::string& Name() const { return m_name; }
    InputDeviceKind Kind() const { return m_kind; }

    // A control at rest when the device has no such one.
    const InputControl& Control(InputControlType type) const;
    // As the device reports it, without the dead zone of sticks and triggers.
    float RawValue(InputControlType type) const;
    // Right and up are positive; the length is at most 1.
    Vector2 Stick(InputStick stick) const;
    // The first control that was pressed in this frame; None when none was.
    InputControlType PressedControl() const;

    // 0 to 1 each. Goes on until it is told otherwise.
    virtual void Vibrate(float largeMotor, float smallMotor) {}

    // From whoever reads the hardware; they count from the next frame on.
    void SetControl(InputControlType type, float value);
    void SetStick(InputStick stick, Vector2 value);
    void ReleaseAll();

private:
    friend class InputManager;
    struct Entry {
        InputControl control;
        float rawValue = 0;
        float next = 0, nextRaw = 0;
        float peak = 0;    // since the last frame, so that no short press is missed
        float usedAt = 0;  // its value when it last counted as used
    };

    // True when something is pushed anew or further.
    bool Advance();
    void SetDirection(InputControlType type, float value, float rawValue);
    const Entry* FindHeard(InputControlType type) const;
    InputControlType FindPressed() const;

    std::string m_name;
    InputDeviceKind m_kind;
    std::map<InputControlType, Entry> m_controls;
};

// Nothing within the lower radius, full force from the upper one on, and evenly more between them.
Vector2 WithDeadZone(Vector2 value, float lower, float upper);
