/*
 * Lists the fields of a dungeon wing definition by name.
 */
#include "dungeon/DungeonWingDefinition.h"

RECORD(DungeonWingDefinition, includedMaterialIndices, weight, canBeCriticalPath, canBeNoncriticalPath);
