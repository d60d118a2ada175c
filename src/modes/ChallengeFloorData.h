#pragma once
#include "engine/Core.h"

// How many challenges a fight gets on a floor.
struct ChallengeFloorData {
    int floorID = 0;  // a value of GlobalDungeonDataValidTilesets
    int minChallenges = 1;
    int maxChallenges = 1;
};
