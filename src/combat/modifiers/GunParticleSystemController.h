#pragma once
#include "engine/Core.h"

class Gun;
class ParticleSystem;
class PlayerController;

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

    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenDisabled() override;
    void EachFrameLate() override;

private:
    void HandlePostFired(PlayerController* player, Gun* gun);
    void HandleReload(PlayerController* player, Gun* gun, bool manual);
    void Emit(int min, int max) const;

    Ref<Gun> m_gun;
    Vector3 m_localPositionOffset;  // of the system, on the gun's right side
};
