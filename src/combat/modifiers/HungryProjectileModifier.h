/*
 * Declares the projectile part that eats enemy bullets, with its limits and its count.
 */
#pragma once
#include "core/OrvikBehaviour.h"

class PixelCollider;

// Eats the bullets that it meets, and grows by them.
class HungryProjectileModifier : public OrvikBehaviour {
public:
    // For each bullet: with these values the eighth reaches the maximum, as 1 + 8 * 0.25 = 3.
    float DamagePercentGainPerSnack = 0.25f;
    float MaxMultiplier = 3;
    // A value of 3 reaches about 1.73 units.
    float HungryRadius = 3;  // squared
    int MaximumBulletsEaten = 10;

    void WhenCreated() override;
    void EachFrame() override;

private:
    void HandlePreCollision(SpeculativeRigidbody* myRigidbody, PixelCollider* myPixelCollider,
                            SpeculativeRigidbody* otherRigidbody, PixelCollider* otherPixelCollider);
    void EatBullet(Projectile* other);
    float Strength() const;

    int m_numberOfBulletsEaten = 0;
    bool m_sated = false;
};
