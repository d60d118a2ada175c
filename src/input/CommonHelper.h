#pragma once

// The first finger on the screen taken as the mouse, whatever the button.
namespace CommonHelper {
bool GetMouseButton(int button);
bool GetMouseButtonDown(int button);
bool GetMouseButtonUp(int button);
}  // namespace CommonHelper
