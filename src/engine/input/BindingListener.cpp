/*
 * Looks through the input of the current frame for something that can become a binding. Devices
 * come first, then keys, then the mouse, and the first match wins. Just a modifier key needs
 * memory between calls: it counts when it is let go, so Find has to be called frame after frame on
 * the same listener.
 */
#include "engine/input/BindingListener.h"

#include "engine/input/Input.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "engine/platform/Program.h"

namespace {
// Relies on the modifiers lying side by side in KeyCode, as do the loops over the same range
// below.
bool IsModifier(KeyCode key) { return key >= KeyCode::RightShift && key <= KeyCode::LeftCommand; }

std::vector<KeyCode> HeldModifiers() {
    std::vector<KeyCode> held;
    for (int key = static_cast<int>(KeyCode::RightShift); key <= static_cast<int>(KeyCode::LeftCommand); ++key)
        if (Input::IsKeyHeld(static_cast<KeyCode>(key))) held.push_back(static_cast<KeyCode>(key));
    return held;
}

std::optional<BindingSource> FindPressedMouseControl(const BindingListenOptions& options) {
    if (options.IncludeMouseScrollWheel && Input::MouseWheel() != 0)
        return Input::MouseWheel() > 0 ? MouseControl::ScrollWheelUp : MouseControl::ScrollWheelDown;
    if (!options.IncludeMouseButtons) return {};
    // Button numbers follow the order of MouseControl: 0 is LeftButton, 3 is 1 + 3 = 4, Button4.
    for (int button = 0; button < 5; ++button)
        if (Input::WasMouseButtonPressed(button))
            return static_cast<MouseControl>(static_cast<int>(MouseControl::LeftButton) + button);
    return {};
}

bool IsStandard(InputControlType control) { return control <= InputControlType::Action4; }

std::optional<BindingSource> FindPressedDeviceControl(const BindingListenOptions& options) {
    // A device whose control the options don't admit is passed over, and the search goes on with
    // the next one.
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

// With modifiers as keys of their own, Shift held while A goes down gives A; forgetting Shift here
// keeps its release from being found as a second binding.
std::optional<BindingSource> BindingListener::Find(const BindingListenOptions& options) {
    std::optional<BindingSource> found = FindPressedDeviceControl(options);
    if (!found && options.IncludeKeys) found = FindKey(options);
    if (!found) found = FindPressedMouseControl(options);
    if (found) m_modifier = KeyCode::None;  // it went with that, whether or not that is taken
    return found;
}

std::optional<BindingSource> BindingListener::FindKey(const BindingListenOptions& options) {
    for (int code : EnumNamesOf<KeyCode>().Values()) {
        auto key = static_cast<KeyCode>(code);
        // Modifiers are passed over here, since they either go with another key or are left to
        // FindModifier.
        if (!Input::WasKeyPressed(key) || IsModifier(key)) continue;
        if (options.IncludeModifiersAsFirstClassKeys) return key;
        // The held modifiers come first and the pressed key last: C with LeftControl held gives
        // LeftControl, C. Without any, the key stands alone.
        std::vector<KeyCode> keys = HeldModifiers();
        keys.push_back(key);
        return BindingSource(std::move(keys));
    }
    return options.IncludeModifiersAsFirstClassKeys ? FindModifier() : std::nullopt;
}

// One that leads to another window, as in Alt+Tab, is let go when the focus is lost, and may come back held.
std::optional<BindingSource> BindingListener::FindModifier() {
    // The exchange stores the focus for the next call. The first call after the focus came back is
    // dropped too, since releases and presses in it may belong to the switch.
    const bool isFocused = Program::IsFocused(), hasFocusChanged = isFocused != std::exchange(m_wasFocused, isFocused);
    if (!isFocused || hasFocusChanged) {
        m_modifier = KeyCode::None;
        return {};
    }
    // A later press replaces the remembered modifier; of two in the same frame the higher code
    // stays.
    for (int code = static_cast<int>(KeyCode::RightShift); code <= static_cast<int>(KeyCode::LeftCommand); ++code)
        if (Input::WasKeyPressed(static_cast<KeyCode>(code))) m_modifier = static_cast<KeyCode>(code);
    // Waits for the release, because until then another key may still follow.
    if (m_modifier == KeyCode::None || !Input::WasKeyReleased(m_modifier)) return {};
    return m_modifier;
}
