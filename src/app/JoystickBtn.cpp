#include "app/JoystickBtn.h"

#include "app/UIFocusManager.h"
#include "app/UIWindowBase.h"
#include "app/WidgetFocus.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "engine/widgets/Button.h"

CLASS(JoystickBtn, Component, Joysticktype, show);

void JoystickBtn::EachFrame() {
    bool hasPad = UIFocusManager::HaveJoystickInput();
    if (show) show->SetActive(hasPad);
    const InputDevice* pad = InputManager::ActiveDevice();
    auto* button = GetComponent<Button>();
    if (hasPad && pad && button && pad->Control(Joysticktype).WasPressed() && IsWindowFocused()) button->Click();
}

bool JoystickBtn::IsWindowFocused() const {
    const auto* window = gameObject()->GetComponentInParent<UIWindowBase>();
    if (!window || !window->IsNeedFocus) return true;
    const auto* focus = window->GetComponent<WidgetFocus>();
    return !focus || focus->IsFocus();
}
