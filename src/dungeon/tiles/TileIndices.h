#pragma once
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "dungeon/cells/AOTileIndices.h"

class TileIndexGrid;
class spkSpriteCollectionData;

// One of several tiles that may be drawn in the same place.
struct TileIndexVariant {
    int index = 0;
    float likelihood = 0.1f;
};

// The same for a stamp of several tiles.
struct StampIndexVariant {
    int baseIndex = 0;
    int tileHeight = 1;
    int stampSheetWidth = 8;
    float likelihood = 0.1f;
};

// The tiles that a floor is made of.
struct TileIndices {
    GlobalDungeonDataValidTilesets tilesetId{};
    Ref<spkSpriteCollectionData> dungeonCollection;
    AOTileIndices aoTileIndices;
    bool placeBorders = true;
    std::vector<TileIndexVariant> chestHighWallIndices;
    Ref<TileIndexGrid> decalIndexGrid;
    Ref<TileIndexGrid> patternIndexGrid;
    std::vector<int> globalSecondBorderTiles;
    Ref<TileIndexGrid> edgeDecorationTiles;

    bool PitAtPositionIsWater(Vector2 point) const;
    // Splashes where something falls into a pit, at most once in 0.25 s for each cell. Null when nothing splashes.
    GameObject* DoSplashAtPosition(Vector2 point) const;
};
