#pragma once
#include "engine/Core.h"

// Switches for those who work on floors.
struct DebugDungeonSettings {
    // Builds floor after floor, with the seeds 1, 2, 3 ..., and logs how long each took.
    bool RAPID_DEBUG_DUNGEON_ITERATION = false;
    int RAPID_DEBUG_DUNGEON_COUNT = 50;
    bool DISABLE_SECRET_ROOM_COVERS = false;
    bool DISABLE_OUTLINES = false;
    bool WALLS_ARE_PITS = false;
};
