#include "engine/gfx/Light.h"
#include "engine/math/Gradient.h"

// Leads a light through the colours of a gradient, round and round.
class ComplexLightColorAnimator : public Component {
public:
    Gradient colorGradient;
    float period = 3;
    float timeOffset = 0;

    void EachFrame() override;
};

CLASS(ComplexLightColorAnimator, Component, colorGradient, period, timeOffset);

void ComplexLightColorAnimator::EachFrame() {
    if (Light* light = GetComponent<Light>())
        light->color = colorGradient.Evaluate(std::fmod(Time::UnscaledTime() + timeOffset, period) / period);
}
