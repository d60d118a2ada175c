/*
 * Names the three fields of RoomInternalMaterialTransition to the RECORD macro.
 */
#include "dungeon/RoomInternalMaterialTransition.h"

RECORD(RoomInternalMaterialTransition, transitionGrid, materialTransition, proceduralThreshold);
