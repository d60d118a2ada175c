/*
 * Names the fields of an authored cell for the RECORD macro, from its state to its appearance, and
 * holds the const occupancy query by layer index.
 */
#include "dungeon/PrototypeDungeonRoomCellData.h"

RECORD(PrototypeDungeonRoomCellData, state, diagonalWallType, breakable, str, conditionalOnParentExit,
       conditionalCellIsPit, parentExitIndex, containsManuallyPlacedLight, lightStampIndex, lightPixelsOffsetY,
       doesDamage, damageDefinition, placedObjectJorrickIndex, additionalPlacedObjectIndices, appearance,
       ForceTileNonDecorated);

bool PrototypeDungeonRoomCellData::IsOccupiedAtLayer(int layerIndex) const { return NotBuiltYet(); }
