#pragma once
#include "core/OrvikBehaviour.h"

// How strongly the bright parts of a sprite glow.
class EmissionSettings : public OrvikBehaviour {
public:
    float EmissivePower = 0;
    float EmissiveColorPower = 7;

    void WhenStarted() override;
};
