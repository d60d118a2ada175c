#pragma once
#include "combat/Projectile.h"

// A projectile that flies in waves.
class HelixProjectile : public Projectile {
public:
    float helixWavelength = 3;
    float helixAmplitude = 1;

    // It was steered by so many degrees.
    void AdjustRightVector(float angleDiff);

protected:
    void Move() override;
};
