/*
 * Names the fields of ScreenShakeSettings for the RECORD macro.
 */
#include "view/ScreenShakeSettings.h"

#include "engine/Core.h"

RECORD(ScreenShakeSettings, magnitude, speed, time, falloff, direction, vibrationType, simpleVibrationTime,
       simpleVibrationStrength);
