/*
 * Registers the zone with its width and height in cells.
 */
#include "world/InfiniteMinecartZone.h"

CLASS(InfiniteMinecartZone, DungeonPlaceableBehaviour, RegionWidth, RegionHeight);
