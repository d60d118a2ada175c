/*
 * Pairs one kind of effect with how far it is resisted.
 */
#pragma once
#include "engine/Core.h"

ENUM(EffectResistanceType, None = 0, Fire = 1, Poison = 2, Freeze = 3, Charm = 4);

struct ActorEffectResistance {
    EffectResistanceType resistType = EffectResistanceType::None;
    float resistAmount = 0;  // 0 none, 1 full
};
