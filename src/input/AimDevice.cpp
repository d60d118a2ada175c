#include "input/AimDevice.h"

#include "core/OrvikCameraUtility.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/input/Input.h"
#include "engine/input/InputDevice.h"
#include "input/CameraController.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "run/GameManager.h"

static const OrvikInput* s_pointsWithMouse = nullptr;  // only compared

bool AimDevice::IsMouse(const OrvikInput& input) { return s_pointsWithMouse == &input; }

bool AimDevice::IsPad(const OrvikInput& input) {
    const InputDevice* device = input.ActiveActions() ? input.ActiveActions()->Device() : nullptr;
    return !IsMouse(input) && Input::Touches().empty() && device && device->Kind() == InputDeviceKind::Pad;
}

Vector2 AimDevice::PlaceUnderMouse() {
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    const Rect area = OrvikCameraUtility::GetRect();
    const Vector2 pointer = Input::MousePosition();
    const Vector2 view((pointer.x / static_cast<float>(Display::Width()) - area.x) / area.width,
                       (pointer.y / static_cast<float>(Display::Height()) - area.y) / area.height);
    return camera ? Vector2(camera->Camera()->ViewportToWorld(view)) : Vector2();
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
