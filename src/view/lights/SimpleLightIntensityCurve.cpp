/*
 * Moves the intensity of the Light on the same object from curve value to curve value over
 * Duration, then destroys this component.
 */
#include "view/lights/SimpleLightIntensityCurve.h"

#include "core/OrvikTime.h"
#include "engine/gfx/Light.h"

CLASS(SimpleLightIntensityCurve, Component, Duration, MinIntensity, MaxIntensity, Curve);

void SimpleLightIntensityCurve::SetIntensity(float progress) {
    if (Light* light = GetComponent<Light>())
        light->intensity = MinIntensity + Curve.Evaluate(progress) * (MaxIntensity - MinIntensity);
}

void SimpleLightIntensityCurve::EachFrame() {
    m_elapsed += OrvikTime::DeltaTime();
    // A Duration of 0 gives 1 at once and is not divided by.
    SetIntensity(m_elapsed < Duration ? m_elapsed / Duration : 1);
    if (m_elapsed >= Duration) GameObject::Destroy(this);
}
