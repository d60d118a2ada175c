/*
 * Names stampTileIndices as the field that TileStampData adds to StampDataBase.
 */
#include "dungeon/TileStampData.h"

CLASS(TileStampData, StampDataBase, stampTileIndices);
