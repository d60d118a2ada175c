#pragma once
#include "engine/Core.h"

class ParticleSystem;
struct Particle;

// Lets embers swirl, around vortices of a grid and around those that bosses add.
class EmbersController : public Component {
public:
    std::vector<Vector4> AdditionalVortices;  // x, y, scale, speed
    float VortexScale = 1.5f;
    float VortexSpeed = 2;

    void WhenCreated() override;
    void EachFrame() override;

private:
    void SwirlInGrid(Particle& particle) const;
    void SwirlAroundAdditional(Particle& particle) const;

    Ref<ParticleSystem> m_system;
};
