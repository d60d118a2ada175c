#pragma once
#include "engine/Core.h"
#include "engine/input/InputControlType.h"
#include "engine/input/KeyCode.h"

class Presses;

// How the pad's control is pressed. Where one control has two buttons, it is tapped for one and held for the other. In
// a fight nobody means a tap.
ENUM(PadPress, Any = 0, Tap = 1, Hold = 2);

// Beside a Button: presses it by a control of the pad, while the window that it belongs to has the pad, and by a key.
class JoystickBtn : public Component {
public:
    InputControlType Joysticktype = InputControlType::None;
    KeyCode key = KeyCode::None;
    PadPress press = PadPress::Any;
    Ref<GameObject> show;  // while a pad is connected, such as the picture of the control

    // With the key behind it, for who plays with keys. Pads have their own picture on the button, and read whether to
    // hold it.
    std::string WithKey(const std::string& text) const;

    void EachFrame() override;
    void WhenDisabled() override { m_heldFor.reset(); }

private:
    bool HasPad() const;
    bool WasControlPressed(const Presses& presses);
    bool WasKeyPressed(const Presses& presses) const;

    std::optional<float> m_heldFor;  // seconds since a press that began while the button was there
};
