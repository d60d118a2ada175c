#pragma once
#include "actors/CoreDamageTypes.h"
#include "engine/Core.h"

// Multiplies the hits that have all these types; without a type, every hit.
class DamageTypeModifier : public Object {
public:
    CoreDamageTypes damageType = CoreDamageTypes::None;
    float damageMultiplier = 1;
};
