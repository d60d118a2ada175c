#pragma once
#include "engine/Core.h"

// How the shards of a broken thing fly.
ENUM(MinorBreakableBreakStyle, CONE = 0, BURST = 1, JET = 2, WALL_DOWNWARD_BURST = 3, CUSTOM = 100);
