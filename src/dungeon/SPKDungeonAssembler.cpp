/*
 * Covers the way from a floor's cells to its tile map, for the whole floor or one cell at a time.
 * Each method goes straight to NotBuiltYet, so neither the map nor the tile indices are touched in
 * these bodies.
 */
#include "dungeon/SPKDungeonAssembler.h"

void SPKDungeonAssembler::Initialize(TileIndices* indices) { NotBuiltYet(); }
Routine SPKDungeonAssembler::ConstructSPKDungeon(Ref<Dungeon> d, Ref<spkTileMap> map) { return NotBuiltYet(); }
void SPKDungeonAssembler::RuntimeResizeTileMap(spkTileMap* tileMap, int w, int h, int partitionSizeX,
                                               int partitionSizeY) {
    NotBuiltYet();
}
void SPKDungeonAssembler::ClearData(spkTileMap* map) { NotBuiltYet(); }
void SPKDungeonAssembler::ClearTileIndicesForCell(Dungeon* d, spkTileMap* map, int ix, int iy) { NotBuiltYet(); }
void SPKDungeonAssembler::BuildTileIndicesForCell(Dungeon* d, spkTileMap* map, int ix, int iy) { NotBuiltYet(); }
