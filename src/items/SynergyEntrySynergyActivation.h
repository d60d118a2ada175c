#pragma once
#include "engine/core/Enum.h"

// Only the first and the last can be had.
ENUM(SynergyEntrySynergyActivation, ACTIVE = 0, DEMO = 1, INACTIVE = 2, ACTIVE_UNBOOSTED = 3);
