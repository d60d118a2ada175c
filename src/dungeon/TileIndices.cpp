/*
 * Names the fields of TileIndexVariant and TileIndices to RECORD. The two questions about a point
 * return the result of NotBuiltYet and don't read the point.
 */
#include "dungeon/TileIndices.h"

RECORD(TileIndexVariant, index, likelihood, overrideLayerIndex, overrideIndex);
RECORD(TileIndices, tilesetId, dungeonCollection, dungeonCollectionSupportsDiagonalWalls, aoTileIndices, placeBorders,
       placePits, chestHighWallIndices, decalIndexGrid, patternIndexGrid, globalSecondBorderTiles, edgeDecorationTiles);

bool TileIndices::PitAtPositionIsWater(Vector2 point) const { return NotBuiltYet(); }
GameObject* TileIndices::DoSplashAtPosition(Vector2 point) const { return NotBuiltYet(); }
