/*
 * Steers the particles of its object's system whenever ProcessParticles is called, after
 * WhenCreated has fetched it.
 */
#pragma once
#include "engine/Core.h"

class ParticleSystem;

// Draws particles to a target.
class RedMatterParticleController : public Component {
public:
    Ref<Transform> target;

    void WhenCreated() override;
    void ProcessParticles();

private:
    Ref<ParticleSystem> m_system;
};
