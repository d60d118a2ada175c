#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"

// Rails that seem longer than they are: the cart begins them again and again.
class InfiniteMinecartZone : public DungeonPlaceableBehaviour {
public:
    // The player is in one.
    static inline bool InInfiniteMinecartZone = false;

    int RegionWidth = 10;  // cells
    int RegionHeight = 3;
};
