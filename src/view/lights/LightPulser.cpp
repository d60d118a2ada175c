/*
 * Varies the range of a light, either jumping between two values in a routine or gliding between
 * them every frame. Range picks what is driven, anew at each use, so a ShadowSystem may be
 * assigned while the flicker runs.
 */
#include "view/lights/LightPulser.h"

#include "engine/gfx/Light.h"
#include "engine/math/Mathf.h"
#include "view/lights/ShadowSystem.h"

CLASS(LightPulser, Component, flicker, pulseSpeed, waitTime, normalRange, flickerRange);

void LightPulser::AssignShadowSystem(ShadowSystem* shadowSystem) { m_shadowSystem = shadowSystem; }

// Null when there is no light.
float* LightPulser::Range() const {
    if (m_shadowSystem) return &m_shadowSystem->uLightRange;
    Light* light = GetComponent<Light>();
    return light ? &light->range : nullptr;
}

void LightPulser::WhenStarted() {
    if (flicker) StartRoutine(Flicker());
}

Routine LightPulser::Flicker() {
    while (true) {
        if (float* range = Range()) *range = *range != normalRange ? normalRange : flickerRange;
        co_await Seconds(waitTime);
    }
}

void LightPulser::EachFrame() {
    float* range = flicker ? nullptr : Range();
    // With 0.5 and 3.33 the swing is 2.83 long, so the range goes from 0.5 up to 3.33 and back.
    if (range) *range = flickerRange + Mathf::PingPong(Time::GameTime() * pulseSpeed, normalRange - flickerRange);
}
