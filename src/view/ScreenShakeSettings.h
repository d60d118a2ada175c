#pragma once
#include "engine/math/Vector.h"
#include "input/Vibration.h"

// Auto follows the shake itself, Simple is one fixed vibration of all pads.
ENUM(ScreenShakeSettingsVibrationType, None = 0, Auto = 10, Simple = 20);

// How the camera shakes once. Without a direction it wanders, otherwise it swings along it.
struct ScreenShakeSettings {
    using VibrationType = ScreenShakeSettingsVibrationType;

    static inline float GLOBAL_SHAKE_MULTIPLIER = 1;

    float magnitude = 0.35f;  // in units
    float speed = 6;
    float time = 0.06f;  // seconds at full strength
    float falloff = 0;   // seconds of fading after that
    Vector2 direction;
    VibrationType vibrationType = VibrationType::Auto;
    Vibration::Time simpleVibrationTime = Vibration::Time::Normal;
    Vibration::Strength simpleVibrationStrength = Vibration::Strength::Medium;
};
