#pragma once
#include "combat/shots/HelixPath.h"
#include "combat/shots/Projectile.h"

// A projectile that flies in waves.
class HelixProjectile : public Projectile {
public:
    float helixWavelength = 3;
    float helixAmplitude = 1;

    // It was steered by so many degrees.
    void AdjustRightVector(float angleDiff) { m_path.Turn(angleDiff); }

    void OnSpawned() override;

protected:
    void Move() override;

private:
    HelixPath m_path;
};
