/*
 * Keeps the controls of a device between whoever reads the hardware and whoever asks for them.
 * SetControl and SetStick store values with and without dead zones; Advance, once a frame, hands
 * them to each InputControl and tells whether the device was used. An entry comes into being when
 * its control is first set. Questions about controls go through InputManager::Hears, so a device
 * that isn't heard seems at rest although it keeps advancing.
 */
#include "engine/input/InputDevice.h"

#include "engine/input/InputManager.h"

CLASS(InputDevice, Object);

namespace {
struct StickControls {
    InputControlType up, down, left, right, x, y;
};

const StickControls& ControlsOf(InputStick stick) {
    using enum InputControlType;
    // One row for each InputStick, in the order of the enum, whose value is the index. The last
    // stick has no axis controls; SetDirection skips None.
    static constexpr StickControls controls[] = {
        {LeftStickUp, LeftStickDown, LeftStickLeft, LeftStickRight, LeftStickX, LeftStickY},
        {RightStickUp, RightStickDown, RightStickLeft, RightStickRight, RightStickX, RightStickY},
        {RightStick2Up, RightStick2Down, RightStick2Left, RightStick2Right, RightStick2X, RightStick2Y},
        {RightStick3Up, RightStick3Down, RightStick3Left, RightStick3Right, RightStick3X, RightStick3Y},
        {RightStick4Up, RightStick4Down, RightStick4Left, RightStick4Right, None, None},
    };
    return controls[static_cast<int>(stick)];
}

constexpr float kLowerDeadZone = 0.2f;
constexpr float kUpperDeadZone = 0.9f;

// The sticks of a pad never rest quite at zero; those on the screen have dead zones of their own.
Vector2 Settle(InputDeviceKind kind, InputStick stick, Vector2 value) {
    bool isOfPad = kind != InputDeviceKind::TouchScreen && (stick == InputStick::Left || stick == InputStick::Right);
    return isOfPad ? WithDeadZone(value, kLowerDeadZone, kUpperDeadZone) : value;
}

bool IsTrigger(InputControlType type) {
    return type == InputControlType::LeftTrigger || type == InputControlType::RightTrigger;
}
}  // namespace

Vector2 WithDeadZone(Vector2 value, float lower, float upper) {
    float length = value.Magnitude();
    if (length <= lower || length == 0) return {};
    // With 0.2 and 0.9, a length of 0.55 becomes 0.35 / 0.7 = 0.5; the direction stays. If upper
    // isn't above lower, all beyond lower is full force, which also avoids dividing by zero.
    float force = upper > lower ? std::min((length - lower) / (upper - lower), 1.0f) : 1.0f;
    return value * (force / length);
}

const InputDevice::Entry* InputDevice::FindHeard(InputControlType type) const {
    auto found = m_controls.find(type);
    return found == m_controls.end() || !InputManager::Hears(*this) ? nullptr : &found->second;
}

const InputControl& InputDevice::Control(InputControlType type) const {
    static const InputControl resting;
    const Entry* entry = FindHeard(type);
    return entry ? entry->control : resting;
}

float InputDevice::RawValue(InputControlType type) const {
    const Entry* entry = FindHeard(type);
    return entry ? entry->rawValue : 0;
}

Vector2 InputDevice::Stick(InputStick stick) const {
    const StickControls& controls = ControlsOf(stick);
    return {Control(controls.right).Value() - Control(controls.left).Value(),
            Control(controls.up).Value() - Control(controls.down).Value()};
}

InputControlType InputDevice::PressedControl() const {
    return InputManager::Hears(*this) ? FindPressed() : InputControlType::None;
}

InputControlType InputDevice::FindPressed() const {
    // Doesn't ask Hears, because InputManager::WasOtherPressed looks for presses on pads that
    // aren't heard. The map is sorted by number, so LeftStickUp, 1, is found before the axis
    // LeftStickY, 301, that moves with it.
    for (const auto& [type, entry] : m_controls)
        if (entry.control.WasPressedAsDpad()) return type;
    return InputControlType::None;
}

void InputDevice::SetControl(InputControlType type, float value) {
    if (type == InputControlType::None) return;
    Entry& entry = m_controls[type];
    entry.nextRaw = value;
    // A finger brushes triggers, and worn ones don't quite come back.
    entry.next = IsTrigger(type) ? WithDeadZone({value, 0}, kLowerDeadZone, kUpperDeadZone).x : value;
    // Down and up before the next frame leave next at 0 but peak at 1, which Advance then uses for
    // one frame.
    entry.peak = std::max(entry.peak, entry.next);
}

void InputDevice::SetStick(InputStick stick, Vector2 value) {
    const StickControls& controls = ControlsOf(stick);
    Vector2 raw = Vector2::ClampMagnitude(value, 1);
    // The dead zone is applied before the split, so it is round: (0.15, 0.15) has a length of 0.21
    // and gets through, though each axis alone is below 0.2.
    Vector2 settled = Settle(m_kind, stick, raw);
    SetDirection(controls.up, std::max(settled.y, 0.0f), std::max(raw.y, 0.0f));
    SetDirection(controls.down, std::max(-settled.y, 0.0f), std::max(-raw.y, 0.0f));
    SetDirection(controls.left, std::max(-settled.x, 0.0f), std::max(-raw.x, 0.0f));
    SetDirection(controls.right, std::max(settled.x, 0.0f), std::max(raw.x, 0.0f));
    SetDirection(controls.x, settled.x, raw.x);
    SetDirection(controls.y, settled.y, raw.y);
}

void InputDevice::SetDirection(InputControlType type, float value, float rawValue) {
    if (type == InputControlType::None) return;
    Entry& entry = m_controls[type];
    entry.next = value;
    entry.nextRaw = rawValue;
}

void InputDevice::ReleaseAll() {
    // The peak goes too, or Advance would still report a press from before the release.
    for (auto& [type, entry] : m_controls) entry.next = entry.nextRaw = entry.peak = 0;
}

bool InputDevice::Advance() {
    bool isUsed = false;
    for (auto& [type, entry] : m_controls) {
        float value = entry.next != 0 ? entry.next : entry.peak;
        entry.peak = 0;
        entry.rawValue = entry.nextRaw != 0 ? entry.nextRaw : value;
        entry.control.Advance(value);
        // Wheels, throttles and worn sticks rest anywhere, and tremble.
        constexpr float kTremble = 0.1f;
        // Compared with the value that last counted, not with the last frame's: after 0.5, 0.55
        // doesn't count but 0.61 does, however slowly it gets there. Zero passes this test to set
        // usedAt back, so the next push is measured from rest.
        if (value != 0 && std::abs(value - entry.usedAt) <= kTremble) continue;
        isUsed |= value != 0;
        entry.usedAt = value;
    }
    return isUsed;
}
