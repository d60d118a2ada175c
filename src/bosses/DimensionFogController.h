#pragma once
#include "core/OrvikBehaviour.h"

// A gate of fog. It grows when it is given a target, then closes again.
class DimensionFogController : public OrvikBehaviour {
public:
    float radius = 0;
    float minRadius = 4;
    float growSpeed = 8;
    float contractSpeed = 1;
    float targetRadius = 0;
    Ref<ParticleSystem> particleSystem;
    float emissionRatePerArea = 0.2f;
    float speedPerRadius = 0.33f;
    Ref<ParticleSystem> bitsParticleSystem;
    float bitsEmissionRatePerRadius = 5;

    void EachFrame() override;
};
