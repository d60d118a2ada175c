#pragma once
#include "core/OrvikBehaviour.h"

ENUM(DimensionFogControllerState, Growing = 0, Contracting = 1, Stable = 2);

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

    // How far it is dense.
    float ApparentRadius() const;

    void WhenStarted() override;
    void EachFrame() override;

private:
    using State = DimensionFogControllerState;

    void UpdateRadius();
    // From a point of the rim.
    void EmitFromRim(ParticleSystem& system, float rate, float speed) const;

    State m_state = State::Contracting;
};
