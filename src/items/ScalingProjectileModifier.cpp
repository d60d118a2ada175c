/*
 * Lists the synergy, growth and damage settings of ScalingProjectileModifier for CLASS.
 */
#include "items/ScalingProjectileModifier.h"

#include "items/CustomSynergyType.h"
CLASS(ScalingProjectileModifier, Component, IsSynergyContingent, SynergyToTest, PercentGainPerUnit, ScaleMultiplier,
      DamageMultiplier, MaximumDamageMultiplier, ScaleToDamageRatio);
