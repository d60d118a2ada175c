/*
 * Answers questions about the pointer from the touch screen while a finger is on it and from the
 * mouse otherwise; the button's number is ignored.
 */
#include "input/CommonHelper.h"

#include "engine/input/Input.h"

static bool HasFinger() { return !Input::Touches().empty(); }
// The one that comes down just now, else the first.
static const Touch& Finger() {
    // There must be at least one touch, which callers make sure of with HasFinger, as the fallback
    // reads the first element.
    const auto& touches = Input::Touches();
    const auto newest = std::ranges::find(touches, TouchPhase::Began, &Touch::phase);
    return newest == touches.end() ? touches[0] : *newest;
}

bool CommonHelper::GetMouseButton(int) { return HasFinger() || Input::IsMouseButtonHeld(0); }
bool CommonHelper::GetMouseButtonDown(int) {
    return HasFinger() ? Finger().phase == TouchPhase::Began : Input::WasMouseButtonPressed(0);
}
bool CommonHelper::GetMouseButtonUp(int) {
    // When a second finger lands in the frame in which the first one lifts, the new one is asked,
    // so no release is reported.
    return HasFinger() ? Finger().phase == TouchPhase::Ended : Input::WasMouseButtonReleased(0);
}
Vector2 CommonHelper::PointerPosition() { return HasFinger() ? Finger().position : Input::MousePosition(); }
Vector2 CommonHelper::MousePosition() { return Input::MousePosition(); }
float CommonHelper::MouseWheel() { return Input::MouseWheel(); }
std::vector<Vector2> CommonHelper::Fingers() {
    std::vector<Vector2> places;
    for (const Touch& touch : Input::Touches()) places.push_back(touch.position);
    return places;
}
