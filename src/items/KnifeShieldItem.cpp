/*
 * Gives CLASS the item's base, nine numbers for the knives, and two object fields.
 */
#include "items/KnifeShieldItem.h"

CLASS(KnifeShieldItem, PlayerItem, numKnives, knifeHealth, knifeDamage, circleRadius, rotationDegreesPerSecond,
      throwSpeed, throwRange, throwRadius, radiusChangeDistance, knifePrefab, knifeDeathVFX);

bool KnifeShieldItem::IsEffectActive() const { return NotBuiltYet(); }
