#pragma once
#include "engine/widgets/Button.h"

// A button that can be asked whether it is held.
class ButtonExtend : public Button {
public:
    bool GetIsPressed() const { return State() == ControlState::Pressed; }
};
