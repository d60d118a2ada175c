#include "engine/input/BindingListener.h"

#include "engine/input/Input.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"

namespace {
bool IsModifier(KeyCode key) { return key >= KeyCode::RightShift && key <= KeyCode::LeftCommand; }

std::vector<KeyCode> HeldModifiers() {
    std::vector<KeyCode> held;
    for (int key = static_cast<int>(KeyCode::RightShift); key <= static_cast<int>(KeyCode::LeftCommand); ++key)
        if (Input::IsKeyHeld(static_cast<KeyCode>(key))) held.push_back(static_cast<KeyCode>(key));
    return held;
}

std::optional<BindingSource> FindPressedKey(const BindingListenOptions& options) {
    for (int code : EnumNamesOf<KeyCode>().Values()) {
        auto key = static_cast<KeyCode>(code);
        if (!Input::WasKeyPressed(key)) continue;
        if (options.IncludeModifiersAsFirstClassKeys) return key;
        if (IsModifier(key)) continue;
        std::vector<KeyCode> keys = HeldModifiers();
        keys.push_back(key);
        return BindingSource(std::move(keys));
    }
    return {};
}

std::optional<BindingSource> FindPressedMouseControl(const BindingListenOptions& options) {
    if (options.IncludeMouseScrollWheel && Input::MouseWheel() != 0)
        return Input::MouseWheel() > 0 ? MouseControl::ScrollWheelUp : MouseControl::ScrollWheelDown;
    if (!options.IncludeMouseButtons) return {};
    for (int button = 0; button < 5; ++button)
        if (Input::WasMouseButtonPressed(button))
            return static_cast<MouseControl>(static_cast<int>(MouseControl::LeftButton) + button);
    return {};
}

bool IsStandard(InputControlType control) { return control <= InputControlType::Action4; }

std::optional<BindingSource> FindPressedDeviceControl(const BindingListenOptions& options) {
    for (const Ref<InputDevice>& device : InputManager::Devices()) {
        InputControlType control = device->PressedControl();
        if (control == InputControlType::None) continue;
        if (device->Kind() == InputDeviceKind::UnknownPad) {
            if (options.IncludeUnknownControllers) return BindingSource::OfUnknownDevice(control);
        } else if (options.IncludeControllers && (IsStandard(control) || options.IncludeNonStandardControls)) {
            return control;
        }
    }
    return {};
}
}  // namespace

std::optional<BindingSource> FindPressedBinding(const BindingListenOptions& options) {
    if (auto found = FindPressedDeviceControl(options)) return found;
    if (auto found = options.IncludeKeys ? FindPressedKey(options) : std::nullopt) return found;
    return FindPressedMouseControl(options);
}
