#pragma once
#include "dungeon/tiles/StampData.h"

class TileIndexGrid;

// Tiles for a stretch of the walls that face south, two rows high: a left and a right end, a middle, and pieces that
// may part the middle into sections.
struct FacewallIndexGridDefinition {
    Ref<TileIndexGrid> grid;

    // Lengths, in cells.
    int minWidth = 3;
    int maxWidth = 10;
    bool hasIntermediaries = false;
    int minIntermediaryBuffer = 4;  // of the sections
    int maxIntermediaryBuffer = 20;
    int minIntermediaryLength = 1;  // of the pieces between them
    int maxIntermediaryLength = 1;

    bool topsMatchBottoms = false;         // the upper tile goes with the lower one
    bool middleSectionSequential = false;  // the tiles of the middle come in their order
    bool canExistInCorners = true;
    bool canBePlacedInExits = false;

    // What may decorate it.
    bool canAcceptWallDecoration = false;
    bool canAcceptFloorDecoration = true;
    DungeonTileStampDataIntermediaryMatchingStyle forcedStampMatchingStyle =
        DungeonTileStampDataIntermediaryMatchingStyle::ANY;

    float chanceToPlaceIfPossible = 0.1f;
    float perTileFailureRate = 0.05f;  // for each cell beyond minWidth, to end there
};
