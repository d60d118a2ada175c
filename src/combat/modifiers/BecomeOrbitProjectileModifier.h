#pragma once
#include "core/OrvikBehaviour.h"
#include "world/effects/VFXPool.h"

class BounceProjModifier;
class OrbitProjectileMotionModule;

// Lets a projectile circle its shooter, at once or after it has bounced off a wall. Radii are in units.
class BecomeOrbitProjectileModifier : public OrvikBehaviour {
public:
    float MinRadius = 2;
    float MaxRadius = 5;
    int OrbitGroup = -1;
    float SpawnVFXElapsedTimer = -1;  // seconds after which the effect counts as finished
    VFXPool RespawnVFX;               // after a bounce
    bool TriggerOnBounce = true;

    void WhenStarted() override;

private:
    Ref<OrbitProjectileMotionModule> StartOrbit();
    void HandleStartOrbit(BounceProjModifier* bouncer, SpeculativeRigidbody* srb);
};
