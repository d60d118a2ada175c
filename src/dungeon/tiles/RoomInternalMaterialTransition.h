#pragma once
#include "engine/Core.h"

class TileIndexGrid;

// Another material that parts of a room may be made of.
struct RoomInternalMaterialTransition {
    Ref<TileIndexGrid> transitionGrid;  // the border between the two
    int materialTransition = 0;         // among the floor's materials
    float proceduralThreshold = 0.5f;   // cells with more noise than that get it
};
