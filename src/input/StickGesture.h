#pragma once

class InputDevice;

// Both sticks pushed in, the second of them in this frame.
bool ClicksBothSticks(const InputDevice* device);
