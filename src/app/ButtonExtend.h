#pragma once
#include "engine/Core.h"
#include "engine/widgets/PointerEvents.h"

// A button that can be asked whether it is held.
class ButtonExtend : public Component, public IPointerPress {
public:
    bool GetIsPressed() const { return m_isPressed; }
    void OnPointerDown(const PointerEvent&) override { m_isPressed = true; }
    void OnPointerUp(const PointerEvent&) override { m_isPressed = false; }
    void WhenDisabled() override { m_isPressed = false; }

private:
    bool m_isPressed = false;
};
