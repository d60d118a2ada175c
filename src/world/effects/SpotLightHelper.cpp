/*
 * Sets a light up once and then varies its rotation, cone, intensity and the ambient colour, each
 * behind its own switch. Rotation and sway run on real time, the pulses and the ambient colour on
 * game time. The sway builds the whole rotation anew from m_floorAngle, which WhenStarted sets
 * when the light points at the floor.
 */
#include "world/effects/SpotLightHelper.h"

#include <numbers>

#include "engine/gfx/Light.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "engine/scene/Transform.h"

CLASS(SpotLightHelper, TimeInvariantBehaviour, pointDirectlyAtFloor, zHeightOffset, randomStartingRotation,
      swayRotation, swaySpeed, rotationMin, rotationMax, rotationSpeed, randomStartingCookieAngle, pulseCookieAngle,
      pulseCookieAngleHang, pulseCookieAngleSpeed4Real, cookieAngleMin, cookieAngleMax, randomIntensity, pulseIntensity,
      pulseIntensityHang, pulseIntensitySpeed4Real, intensityMin, intensityMax, doPingPong, startColor, endColor,
      pingPongTime, otherNumber);

void SpotLightHelper::WhenStarted() {
    constexpr float kFloorAngle = 45;
    Transform* place = transform();
    place->SetPosition(place->Position() + Vector3(0, 0, zHeightOffset));
    m_light = GetComponent<Light>();
    if (randomStartingRotation) {
        const Quaternion now = place->Rotation();
        place->SetEulerAngles({now.x, Random::Range(rotationMin, rotationMax), now.z});
    }
    if (pointDirectlyAtFloor) {
        const Quaternion now = place->Rotation();
        m_floorAngle = kFloorAngle;
        place->SetEulerAngles({m_floorAngle, now.y, now.z});
    }
    if (randomStartingCookieAngle) m_light->spotAngle = Random::Range(cookieAngleMin, cookieAngleMax);
    if (randomIntensity) m_light->intensity = Random::Range(intensityMin, intensityMax);
}

void SpotLightHelper::InvariantUpdate(float realDeltaTime) {
    const float time = Time::GameTime();
    if (rotationSpeed != 0) transform()->Rotate(0, 0, rotationSpeed * realDeltaTime);
    if (swayRotation) {
        // One full sway takes 20 / swaySpeed seconds, so 5 at a speed of 4; (wave + 1) / 2 below
        // brings the sine into 0 to 1.
        const float wave = Mathf::Sin(Time::UnscaledTime() * std::numbers::pi_v<float> * swaySpeed / 10);
        const float z = transform()->Rotation().z;
        transform()->SetRotation(Quaternion::Lerp(Quaternion::Euler(m_floorAngle, rotationMin, z),
                                                  Quaternion::Euler(m_floorAngle, rotationMax, z), (wave + 1) / 2));
    }
    // Time is divided here, so a larger speed value is slower: at 2, with a hang of 1, the angle
    // goes from least to greatest in 2 seconds.
    if (pulseCookieAngle)
        m_light->spotAngle = Mathf::SmoothStep(
            cookieAngleMin, cookieAngleMax, Mathf::PingPong(time / pulseCookieAngleSpeed4Real, pulseCookieAngleHang));
    if (pulseIntensity)
        m_light->intensity = Mathf::SmoothStep(intensityMin, intensityMax,
                                               Mathf::PingPong(time / pulseIntensitySpeed4Real, pulseIntensityHang));
    // Changes the ambient light and not m_light. Time is multiplied here, so a larger otherNumber
    // is faster: at 0.5, with a pingPongTime of 1, one way takes 2 seconds.
    if (doPingPong)
        AmbientLight::SetColor(Color::Lerp(startColor, endColor, Mathf::PingPong(time * otherNumber, pingPongTime)));
}
