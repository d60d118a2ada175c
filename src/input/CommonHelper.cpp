#include "input/CommonHelper.h"

#include "engine/input/Input.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"

static bool HasFinger() { return !Input::Touches().empty(); }
static bool IsFirstTouchIn(TouchPhase phase) { return Input::Touches()[0].phase == phase; }

bool CommonHelper::GetMouseButton(int) { return HasFinger() || Input::IsMouseButtonHeld(0); }
bool CommonHelper::GetMouseButtonDown(int) {
    return HasFinger() ? IsFirstTouchIn(TouchPhase::Began) : Input::WasMouseButtonPressed(0);
}
bool CommonHelper::GetMouseButtonUp(int) {
    return HasFinger() ? IsFirstTouchIn(TouchPhase::Ended) : Input::WasMouseButtonReleased(0);
}
Vector2 CommonHelper::PointerPosition() { return HasFinger() ? Input::Touches()[0].position : Input::MousePosition(); }
bool CommonHelper::WasAnythingPressed() {
    const InputDevice* pad = InputManager::ActiveDevice();
    return Input::WasAnythingPressed() || GetMouseButtonDown(0) ||
           (pad && pad->PressedControl() != InputControlType::None);
}
