#pragma once

class InputDevice;

// Whoever joins may pick up any device that the first one doesn't use: his is the one that he presses, twice if it
// seemed to be another one.
namespace DeviceOfSecond {
void Await(const InputDevice* padOfFirst);  // null stands for the keyboard
}
