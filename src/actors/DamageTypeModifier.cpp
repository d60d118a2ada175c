/*
 * Registers the modifier and its two fields, which are plain data.
 */
#include "actors/DamageTypeModifier.h"

CLASS(DamageTypeModifier, Object, damageType, damageMultiplier);
