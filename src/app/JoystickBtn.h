#pragma once
#include "engine/Core.h"
#include "engine/input/InputControlType.h"

// Beside a Button: presses it by a control of the pad, while the window that it belongs to has the pad.
class JoystickBtn : public Component {
public:
    InputControlType Joysticktype = InputControlType::None;
    Ref<GameObject> show;  // while a pad is connected, such as the picture of the control

    void EachFrame() override;

private:
    bool IsWindowFocused() const;
};
