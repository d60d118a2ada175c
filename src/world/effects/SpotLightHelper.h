#pragma once
#include "core/TimeInvariantBehaviour.h"

class Light;

// Lets the light of its object turn, sway, pulse and change its colour. Angles are degrees, speeds are a second's.
class SpotLightHelper : public TimeInvariantBehaviour {
public:
    bool pointDirectlyAtFloor = false;
    float zHeightOffset = -30;

    bool randomStartingRotation = false;
    bool swayRotation = false;
    float swaySpeed = 0.18f;
    float rotationMin = 0;
    float rotationMax = 0;
    float rotationSpeed = 0;

    // How wide the cone is.
    bool randomStartingCookieAngle = false;
    bool pulseCookieAngle = false;
    float pulseCookieAngleHang = 1;
    float pulseCookieAngleSpeed4Real = 1;
    float cookieAngleMin = 0;
    float cookieAngleMax = 0;

    bool randomIntensity = false;
    bool pulseIntensity = false;
    float pulseIntensityHang = 0;
    float pulseIntensitySpeed4Real = 10;
    float intensityMin = 0;
    float intensityMax = 0;

    // Of the light that falls on everything.
    bool doPingPong = false;
    Color startColor = Color::Blue();
    Color endColor = Color::Red();
    float pingPongTime = 2;
    float otherNumber = 1.5f;

    void WhenStarted() override;
    void InvariantUpdate(float realDeltaTime) override;

private:
    Ref<Light> m_light;
    float m_floorAngle = 0;
};
