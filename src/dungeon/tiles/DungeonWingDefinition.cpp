/*
 * Names the four fields of a wing's record, without further logic.
 */
#include "dungeon/tiles/DungeonWingDefinition.h"

RECORD(DungeonWingDefinition, includedMaterialIndices, weight, canBeCriticalPath, canBeNoncriticalPath);
