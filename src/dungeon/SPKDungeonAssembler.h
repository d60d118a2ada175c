#pragma once
#include "core/IntVector2.h"

class Dungeon;
struct TileIndices;
class spkTileMap;

// Turns the cells of a floor into the tiles of its map, and decorates the rooms.
class SPKDungeonAssembler : public Object {
public:
    // Before anything else, for each floor.
    void Initialize(TileIndices* indices);
    // The whole floor, a column a frame.
    Routine ConstructSPKDungeon(Ref<Dungeon> d, Ref<spkTileMap> map);

    // Keeps the tiles that fit; a partition is a piece of the map that is drawn at once.
    static void RuntimeResizeTileMap(spkTileMap* tileMap, int w, int h, int partitionSizeX, int partitionSizeY);
    void ClearData(spkTileMap* map);

    // One cell, on all layers; for floors that change while they are played.
    void ClearTileIndicesForCell(Dungeon* d, spkTileMap* map, int ix, int iy);
    void BuildTileIndicesForCell(Dungeon* d, spkTileMap* map, int ix, int iy);
};
