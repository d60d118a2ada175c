#include "input/CommonHelper.h"

#include "engine/input/Input.h"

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
Vector2 CommonHelper::MousePosition() { return Input::MousePosition(); }
float CommonHelper::MouseWheel() { return Input::MouseWheel(); }
std::vector<Vector2> CommonHelper::Fingers() {
    std::vector<Vector2> places;
    for (const Touch& touch : Input::Touches()) places.push_back(touch.position);
    return places;
}
