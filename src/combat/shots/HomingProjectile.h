#pragma once
#include "combat/shots/Projectile.h"

// A projectile that turns towards an enemy by itself.
class HomingProjectile : public Projectile {
public:
    float trackingSpeed = 5;
    bool stopTrackingIfLeaveRadius = false;

protected:
    void Move() override;

private:
    Ref<AIActor> nearestEnemy;
};
