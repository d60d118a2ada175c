#pragma once
#include "engine/core/Enum.h"

// The kinds of guns that loot, synergies and challenges tell apart.
ENUM(GunClass, NONE = 0, PISTOL = 1, SHOTGUN = 5, FULLAUTO = 10, RIFLE = 15, BEAM = 20, POISON = 25, FIRE = 30,
     ICE = 35, CHARM = 40, EXPLOSIVE = 45, SILLY = 50, SHITTY = 55, CHARGE = 60);
