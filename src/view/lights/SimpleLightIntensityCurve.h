#pragma once
#include "engine/math/AnimationCurve.h"

// Leads the intensity of a light along a curve, once, and then removes itself.
class SimpleLightIntensityCurve : public Component {
public:
    float Duration = 1;
    float MinIntensity = 0;
    float MaxIntensity = 1;
    AnimationCurve Curve;

    void WhenStarted() override { SetIntensity(0); }
    void EachFrame() override;

private:
    void SetIntensity(float progress);

    float m_elapsed = 0;
};
