#pragma once
#include "engine/Core.h"

class ParticleSystem;

// Lets a gun throw particles when it fires or reloads.
class GunParticleSystemController : public Component {
public:
    Ref<ParticleSystem> TargetSystem;
    bool DoesParticlesOnFire = false;
    int MinParticlesOnFire = 10;
    int MaxParticlesOnFire = 10;
    bool DoesParticlesOnReload = false;
    int MinParticlesOnReload = 20;
    int MaxParticlesOnReload = 20;
};
