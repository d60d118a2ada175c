/*
 * Lists the fields of a floor's stamp data by name.
 */
#include "dungeon/DungeonTileStampData.h"

CLASS(DungeonTileStampData, Asset, stamps, spriteStamps, objectStamps, tileStampWeight, spriteStampWeight,
      objectStampWeight, SymmetricFrameChance, SymmetricCompleteChance);
