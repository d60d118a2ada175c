/*
 * Makes SpotLightHelper known to the engine as a TimeInvariantBehaviour, with its settings for
 * aim, sway, rotation, cookie angle, intensity and the change between two colours.
 */
#include "world/SpotLightHelper.h"

CLASS(SpotLightHelper, TimeInvariantBehaviour, pointDirectlyAtFloor, zHeightOffset, randomStartingRotation,
      swayRotation, swaySpeed, rotationMin, rotationMax, rotationSpeed, randomStartingCookieAngle, pulseCookieAngle,
      pulseCookieAngleHang, pulseCookieAngleSpeed4Real, cookieAngleMin, cookieAngleMax, randomIntensity, pulseIntensity,
      pulseIntensityHang, pulseIntensitySpeed4Real, intensityMin, intensityMax, doPingPong, startColor, endColor,
      pingPongTime, otherNumber);
