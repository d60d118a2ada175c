#pragma once
#include "engine/Core.h"

// Draws particles to a target.
class RedMatterParticleController : public Component {
public:
    Ref<Transform> target;

    void ProcessParticles();
};
