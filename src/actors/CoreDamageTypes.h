#pragma once
#include "engine/core/Enum.h"

// What a hit is made of.
FLAGS(CoreDamageTypes, None = 0, Void = 1, Magic = 2, Fire = 4, Ice = 8, Poison = 16, Water = 32, Electric = 64,
      SpecialBossDamage = 128);
