/*
 * Colours the Light on its own object from a gradient that starts over every period seconds of
 * unscaled time; without a Light it does nothing.
 */
#include "render/ComplexLightColorAnimator.h"

#include "engine/gfx/Light.h"

CLASS(ComplexLightColorAnimator, Component, colorGradient, period, timeOffset);

void ComplexLightColorAnimator::EachFrame() {
    // With a period of 4 and a timeOffset of 1, time 9 gives fmod(10, 4) / 4 = 0.5, the middle of
    // the gradient. The period divides, so it must not be 0.
    if (Light* light = GetComponent<Light>())
        light->color = colorGradient.Evaluate(std::fmod(Time::UnscaledTime() + timeOffset, period) / period);
}
