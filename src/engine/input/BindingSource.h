#pragma once
#include <string>
#include <vector>

#include "engine/input/InputControlType.h"
#include "engine/input/KeyCode.h"

class InputDevice;

ENUM(BindingSourceType, None = 0, DeviceBindingSource = 1, KeyBindingSource = 2, MouseBindingSource = 3,
     UnknownDeviceBindingSource = 4);

ENUM(MouseControl, None = 0, LeftButton = 1, RightButton = 2, MiddleButton = 3, Button4 = 4, Button5 = 5,
     ScrollWheelUp = 6, ScrollWheelDown = 7, Left = 8, Right = 9, Up = 10, Down = 11);

// One thing that drives an action.
struct BindingSource {
    BindingSourceType type = BindingSourceType::None;
    InputControlType control = InputControlType::None;
    MouseControl mouseControl = MouseControl::None;
    std::vector<KeyCode> keys;  // all of them at once

    BindingSource() = default;
    BindingSource(InputControlType control) : type(BindingSourceType::DeviceBindingSource), control(control) {}
    BindingSource(MouseControl control) : type(BindingSourceType::MouseBindingSource), mouseControl(control) {}
    BindingSource(KeyCode key) : BindingSource(std::vector{key}) {}
    BindingSource(std::vector<KeyCode> keys) : type(BindingSourceType::KeyBindingSource), keys(std::move(keys)) {}
    static BindingSource OfUnknownDevice(InputControlType control);

    bool operator==(const BindingSource&) const = default;

    // For people: "Left Shift", "RightBumper".
    std::string Name() const;
    // 0 to 1. The device may be null.
    float Value(const InputDevice* device, bool isRaw) const;

    // One word or more, such as "key LeftControl C"; an unreadable text gives one of type None.
    std::string ToText() const;
    static BindingSource FromText(std::string_view text);
};
