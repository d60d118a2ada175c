/*
 * Lists for the CLASS macro the gain per bullet eaten and the limits on multiplier, radius and
 * number.
 */
#include "combat/HungryProjectileModifier.h"

CLASS(HungryProjectileModifier, Component, DamagePercentGainPerSnack, MaxMultiplier, HungryRadius, MaximumBulletsEaten);
