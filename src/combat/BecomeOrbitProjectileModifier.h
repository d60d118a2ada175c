#pragma once
#include "core/OrvikBehaviour.h"
#include "world/VFXPool.h"

// Lets a projectile circle its shooter, perhaps after a bounce.
class BecomeOrbitProjectileModifier : public OrvikBehaviour {
public:
    float MinRadius = 2;
    float MaxRadius = 5;
    int OrbitGroup = -1;
    float SpawnVFXElapsedTimer = -1;
    VFXPool RespawnVFX;
    bool TriggerOnBounce = true;
};
