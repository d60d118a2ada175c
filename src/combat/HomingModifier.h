#pragma once
#include "core/OrvikBehaviour.h"

// Turns a projectile towards the nearest enemy, the more the nearer that is.
class HomingModifier : public OrvikBehaviour {
public:
    float HomingRadius = 2;
    float AngularVelocity = 180;

    // Instead of the one on the same object.
    void AssignProjectile(Projectile* source);

private:
    Ref<Projectile> m_projectile;
};
