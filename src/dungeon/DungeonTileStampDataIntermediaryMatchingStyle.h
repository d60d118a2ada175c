#pragma once
#include "engine/Core.h"

// Stamps of one style go together: a stretch of wall may ask for one, and they keep some distance from each other.
ENUM(DungeonTileStampDataIntermediaryMatchingStyle, ANY = 0, COLUMN = 1, WALL_HOLE = 2, BANNER = 3, PORTRAIT = 4,
     WALL_HOLE_FILLER = 5, SKELETON = 6, ROCK = 7);
