#pragma once
#include "engine/math/Vector.h"

// What points at things, whatever the button: the first finger on the screen, or the mouse and its left button.
namespace CommonHelper {
bool GetMouseButton(int button);
bool GetMouseButtonDown(int button);
bool GetMouseButtonUp(int button);
Vector2 PointerPosition();
// A key, a button of mouse or pad, or a finger.
bool WasAnythingPressed();
}  // namespace CommonHelper
