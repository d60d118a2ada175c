#pragma once
#include "core/OrvikBehaviour.h"

// Turns a projectile towards one enemy: the one that its gun's laser sight was on last, unless another is given.
class LockOnHomingModifier : public OrvikBehaviour {
public:
    float HomingRadius = 2;
    float AngularVelocity = 180;
    Ref<GameObject> LockOnVFX;

    Ref<AIActor> lockOnTarget;

    // Instead of the one on the same object.
    void AssignProjectile(Projectile* source);
    void AssignTargetManually(AIActor* enemy);

    void WhenStarted() override;
    void WhenDestroyed() override;

private:
    Vector2 ModifyVelocity(Vector2 inVel);

    Ref<Projectile> m_projectile;
};
