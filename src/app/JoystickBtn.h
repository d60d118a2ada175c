#pragma once
#include "engine/Core.h"
#include "engine/input/InputControlType.h"
#include "engine/input/KeyCode.h"

class Presses;

// Beside a Button: presses it by a control of the pad, while the window that it belongs to has the pad, and by a key.
class JoystickBtn : public Component {
public:
    InputControlType Joysticktype = InputControlType::None;
    KeyCode key = KeyCode::None;
    Ref<GameObject> show;  // while a pad is connected, such as the picture of the control

    // With the key behind it, for who plays with keys. Pads have their own picture on the button.
    std::string WithKey(const std::string& text) const;

    void EachFrame() override;

private:
    bool HasPad() const;
    bool WasKeyPressed(const Presses& presses) const;
};
