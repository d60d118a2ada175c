#pragma once
#include "core/OrvikBehaviour.h"

// Turns a projectile towards the nearest enemy, the more the nearer that is.
class HomingModifier : public OrvikBehaviour {
public:
    float HomingRadius = 2;
    float AngularVelocity = 180;

    // The projectile's; a new one doesn't turn it yet.
    static HomingModifier* Of(Projectile* projectile);

    // Instead of the one on the same object.
    void AssignProjectile(Projectile* source);

    // The velocity of a projectile that turns towards a place so near.
    static Vector2 Steer(Projectile& source, Vector2 velocity, Vector2 way, float radius, float angularVelocity);

    void WhenStarted() override;
    void WhenDestroyed() override;

private:
    Vector2 ModifyVelocity(Vector2 inVel);

    Ref<Projectile> m_projectile;
};
