#pragma once
#include "core/OrvikBehaviour.h"
#include "engine/math/AnimationCurve.h"

// A homing rocket that turns badly for a while after it has bounced.
class ZeziduravBounceRocket : public OrvikBehaviour {
public:
    float modifiedAccelertionFactor = 0.5f;
    float modifiedAccelerationTime = 1;
    AnimationCurve modifiedAccelerationCurve;

    void WhenStarted() override;
    void EachFrame() override;
};
