#include "input/AimDevice.h"

#include "engine/input/Input.h"
#include "engine/input/InputDevice.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"

static const OrvikInput* s_pointsWithMouse = nullptr;  // only compared

bool AimDevice::IsMouse(const OrvikInput& input) { return s_pointsWithMouse == &input; }

bool AimDevice::IsPad(const OrvikInput& input) {
    const InputDevice* device = input.ActiveActions() ? input.ActiveActions()->Device() : nullptr;
    return !IsMouse(input) && Input::Touches().empty() && device && device->Kind() == InputDeviceKind::Pad;
}

void AimDevice::Notice(const OrvikInput& input) {
    const BindingSourceType last = input.GetLastInputType();
    const bool usesKeys = last == BindingSourceType::KeyBindingSource || last == BindingSourceType::MouseBindingSource;
    if (!Input::Touches().empty() || (!usesKeys && last != BindingSourceType::None)) {
        if (IsMouse(input)) s_pointsWithMouse = nullptr;
    } else if (Input::MouseMovement() != Vector2()) {
        s_pointsWithMouse = &input;
    }
}
