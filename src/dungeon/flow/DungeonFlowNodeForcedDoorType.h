#pragma once
#include "engine/Core.h"

// The door between two rooms that a floor's plan asks for.
ENUM(DungeonFlowNodeForcedDoorType, NONE = 0, LOCKED = 1, ONE_WAY = 2);
