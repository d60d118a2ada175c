#pragma once
#include "engine/core/Enum.h"

// From the first floor, from a shortcut's floor, or from boss to boss.
ENUM(GameManagerGameMode, NORMAL = 0, SHORTCUT = 1, BOSSRUSH = 2, SUPERBOSSRUSH = 3);
