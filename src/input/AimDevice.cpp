/*
 * Works out from recent input whether a player uses mouse, keys, pad or fingers. Notice runs each
 * frame and keeps two marks, one for the player who points with the mouse and one for the player
 * who last tapped the screen; the questions combine these marks with the last input type and the
 * active device. Each mark holds one player at a time.
 */
#include "input/AimDevice.h"

#include "core/OrvikCameraUtility.h"
#include "engine/gfx/Camera.h"
#include "engine/input/Input.h"
#include "engine/input/InputDevice.h"
#include "engine/scene/WorldStatic.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"

// Only compared.
static const OrvikInput* s_pointsWithMouse = nullptr;
static const OrvikInput* s_tapsScreen = nullptr;  // who has touched the screen, and nothing else since
WORLD_STATIC(s_pointsWithMouse);
WORLD_STATIC(s_tapsScreen);

bool AimDevice::IsMouse(const OrvikInput& input) { return s_pointsWithMouse == &input; }

static bool UsesKeysOrMouse(const OrvikInput& input) {
    // After a tap the last input type is out of date, so it counts as none until the tap mark is
    // cleared.
    const BindingSourceType last = s_tapsScreen == &input ? BindingSourceType::None : input.GetLastInputType();
    return last == BindingSourceType::KeyBindingSource || last == BindingSourceType::MouseBindingSource;
}

bool AimDevice::IsPad(const OrvikInput& input) {
    const InputDevice* device = input.ActiveActions() ? input.ActiveActions()->Device() : nullptr;
    // A pad as the active device is not enough: the mouse, the keys or a tap may have been used
    // since.
    return !IsMouse(input) && !UsesKeysOrMouse(input) && s_tapsScreen != &input && device &&
           device->Kind() == InputDeviceKind::Pad;
}

bool AimDevice::HasKeys(const OrvikInput& input) { return IsMouse(input) || IsPad(input) || UsesKeysOrMouse(input); }

bool AimDevice::UsesFingers() {
    const OrvikInput* input = OrvikInput::InstanceAtScreen();
    // With no player at the screen the answer is also yes, as long as there is an input manager.
    return InputManagerEx::Instance() && !(input && HasKeys(*input));
}

bool AimDevice::UsesKeyboard() {
    const OrvikInput* input = OrvikInput::PrimaryPlayerInstance();
    return input && HasKeys(*input) && !IsPad(*input);
}

Vector2 AimDevice::PlaceUnderMouse() {
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    return camera ? Vector2(camera->Camera()->ViewportToWorld(
                        OrvikCameraUtility::ConvertScreenToGameViewport(Input::MousePosition())))
                  : Vector2();
}

Vector2 AimDevice::PointerFromMiddle() {
    const Vector2 fromMiddle =
        OrvikCameraUtility::ConvertScreenToGameViewport(Input::MousePosition()) * 2 - Vector2::One();
    // The viewport's 0 to 1 becomes -1 to 1, so 0.75 gives 0.5. A mouse outside the picture, at
    // 1.2, would give 1.4 and is held at 1.
    return {std::clamp(fromMiddle.x, -1.0f, 1.0f), std::clamp(fromMiddle.y, -1.0f, 1.0f)};
}

// Not before the finger is lifted: what grows for fingers would move away below it.
static void NoticeTaps(const OrvikInput& input) {
    const std::vector<Touch>& touches = Input::Touches();
    if (input.HasKeyboard() && std::ranges::any_of(touches, &Touch::IsOver))
        s_tapsScreen = &input;
    else if (s_tapsScreen == &input && touches.empty() &&
             (Input::MouseMovement() != Vector2() || (input.ActiveActions() && input.ActiveActions()->WasUsed())))
        s_tapsScreen = nullptr;
}

void AimDevice::Notice(const OrvikInput& input) {
    // Has to run first, because UsesKeysOrMouse below reads the tap mark.
    NoticeTaps(input);
    const bool usesOthers = input.ActiveActions() && input.ActiveActions()->WasUsed() && !UsesKeysOrMouse(input);
    // Touches are asked about before the mouse, so mouse movement during a touch doesn't make the
    // player a mouse user.
    if (!Input::Touches().empty() || usesOthers) {
        if (IsMouse(input)) s_pointsWithMouse = nullptr;
    } else if (Input::MouseMovement() != Vector2() && input.HasKeyboard()) {
        s_pointsWithMouse = &input;
    }
}
