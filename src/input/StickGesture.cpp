/*
 * Answers whether one stick is clicked while the other is held, in either order; without a device
 * the answer is no.
 */
#include "input/StickGesture.h"

#include "engine/input/InputDevice.h"

bool ClicksBothSticks(const InputDevice* device) {
    if (!device) return false;
    const InputControl& left = device->Control(InputControlType::LeftStickButton);
    const InputControl& right = device->Control(InputControlType::RightStickButton);
    return (left.WasPressed() && right.IsPressed()) || (right.WasPressed() && left.IsPressed());
}
