/*
 * Names the three fields of the record for RECORD.
 */
#include "dungeon/tiles/RoomInternalMaterialTransition.h"

RECORD(RoomInternalMaterialTransition, transitionGrid, materialTransition, proceduralThreshold);
