#pragma once
#include "engine/Core.h"

enum class CustomSynergyType : int;

// Lets a projectile grow, and hit harder, the farther it flies.
class ScalingProjectileModifier : public Component {
public:
    bool IsSynergyContingent = false;
    CustomSynergyType SynergyToTest{};
    float PercentGainPerUnit = 2;
    float ScaleMultiplier = 1;
    float DamageMultiplier = 1;
    float MaximumDamageMultiplier = -1;  // none below 0
    float ScaleToDamageRatio = 1;
};
