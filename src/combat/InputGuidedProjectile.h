#pragma once
#include "combat/Projectile.h"

// Follows the aim of its player.
class InputGuidedProjectile : public Projectile {
public:
    float trackingSpeed = 45;  // degrees a second
    float dumbfireTime = 0;    // seconds before it follows

protected:
    void Move() override;

private:
    float m_dumbfireTimer = 0;
};
