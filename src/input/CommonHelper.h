#pragma once
#include <vector>

#include "engine/math/Vector.h"

// What points at things, whatever the button: the first finger on the screen, or the mouse and its left button.
namespace CommonHelper {
bool GetMouseButton(int button);
bool GetMouseButtonDown(int button);
bool GetMouseButtonUp(int button);
Vector2 PointerPosition();
Vector2 MousePosition();
// Steps in this frame; positive away from the hand.
float MouseWheel();
// Where fingers touch the screen.
std::vector<Vector2> Fingers();
}  // namespace CommonHelper
