#pragma once
#include "engine/Core.h"

// How a hit comes about. An unstoppable one passes PreventAllDamage.
ENUM(DamageCategory, Normal = 0, DamageOverTime = 1, Collision = 2, Environment = 3, BlackBullet = 4, Unstoppable = 5);
