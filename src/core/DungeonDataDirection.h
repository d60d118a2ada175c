/*
 * Numbers eight compass directions clockwise from NORTH, so opposite ones differ by 4.
 */
#pragma once
#include "engine/Core.h"

ENUM(DungeonDataDirection, NORTH = 0, NORTHEAST = 1, EAST = 2, SOUTHEAST = 3, SOUTH = 4, SOUTHWEST = 5, WEST = 6,
     NORTHWEST = 7);
