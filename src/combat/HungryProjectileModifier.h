#pragma once
#include "engine/Core.h"

// Eats the bullets that it meets, and grows by them.
class HungryProjectileModifier : public Component {
public:
    float DamagePercentGainPerSnack = 0.25f;
    float MaxMultiplier = 3;
    float HungryRadius = 3;
    int MaximumBulletsEaten = 10;
};
