#pragma once
#include "engine/Core.h"

// Beside an Image below a JoystickBtn: shows the control that presses the button, as it looks on the player's pad.
class PadPicture : public Component {
public:
    void WhenEnabled() override;
};
