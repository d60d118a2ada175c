#pragma once
#include "engine/core/Enum.h"

ENUM(VibrationTime, Instant = 5, Quick = 10, Normal = 20, Slow = 30);
ENUM(VibrationStrength, UltraLight = 5, Light = 10, Medium = 20, Hard = 30);

// How long and how strongly pads vibrate: seconds, and 0 to 1 of the motors' strength.
namespace Vibration {
using Time = VibrationTime;
using Strength = VibrationStrength;

// Instant ones last one frame.
float ConvertTime(Time time);
float ConvertStrength(Strength strength);
float ConvertFromShakeMagnitude(float magnitude);
}  // namespace Vibration
