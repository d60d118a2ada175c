#pragma once
#include "dungeon/tiles/TileIndexList.h"
#include "engine/Core.h"
#include "engine/core/Asset.h"

class CellData;

ENUM(TileIndexGridRatChunkResult, NONE = 0, NORMAL = 1, BOTTOM = 2, CORNER = 3);

// How squares of 2 by 2 tiles are strewn over the inside of pits.
struct PitSquarePlacementOptions {
    float PitSquareChance = 0.1f;
    bool CanBeFlushLeft = false;
    bool CanBeFlushRight = false;
    bool CanBeFlushBottom = false;
};

// The tiles with which an area is drawn: floor, carpet, ceiling, a pit. Which of them a cell gets follows from the
// neighbours that lie outside the area.
class TileIndexGrid : public Asset {
public:
    using RatChunkResult = TileIndexGridRatChunkResult;

    // Whether the neighbour on each side lies outside. The tile is -1 for none.
    int GetIndexGivenSides(bool isNorthBorder, bool isEastBorder, bool isSouthBorder, bool isWestBorder) const;
    int GetIndexGivenSides(bool isNorthBorder, bool isNortheastBorder, bool isEastBorder, bool isSoutheastBorder,
                           bool isSouthBorder, bool isSouthwestBorder, bool isWestBorder, bool isNorthwestBorder) const;
    // Clockwise from the north.
    int GetIndexGivenEightSides(const std::array<bool, 8>& eightSides) const;
    int GetIndexGivenSides(std::span<CellData* const> cells, const std::function<bool(CellData*)>& evalFunc) const;
    // Seeds Random first.
    int GetStaticIndexGivenSides(const std::array<bool, 8>& eightSides) const;
    // Of an inner corner; -1 when there is none.
    int ProcessBenubbedTiles(const std::array<bool, 8>& eightSides) const;

    // With the second and the third cell to the north, where an edge shows further down.
    int GetIndexGivenSides(bool isNorthBorder, bool isSecondNorthBorder, bool isEastBorder, bool isSouthBorder,
                           bool isWestBorder) const;
    int GetIndexGivenSides(bool isNorthBorder, bool isSecondNorthBorder, bool isThirdNorthBorder, bool isEastBorder,
                           bool isSouthBorder, bool isWestBorder) const;
    int GetIndexGivenSides(bool isNorthBorder, bool isSecondNorthBorder, bool isNortheastBorder, bool isEastBorder,
                           bool isSoutheastBorder, bool isSouthBorder, bool isSouthwestBorder, bool isWestBorder,
                           bool isNorthwestBorder) const;
    int GetIndexGivenSides(bool isNorthBorder, bool isSecondNorthBorder, bool isThirdNorthBorder,
                           bool isNortheastBorder, bool isEastBorder, bool isSoutheastBorder, bool isSouthBorder,
                           bool isSouthwestBorder, bool isWestBorder, bool isNorthwestBorder) const;
    // Of the last row within a pit.
    int GetInternalIndexGivenSides(bool isNorthPit, bool isEastPit, bool isSouthPit, bool isWestPit) const;

    // For ceilings that look gnawed off; result tells which kind of tile it is. The static one doesn't draw.
    int GetRatChunkIndexGivenSides(const std::array<bool, 8>& eightSides, bool isTwoSouthEmpty,
                                   RatChunkResult& result) const;
    int GetRatChunkIndexGivenSidesStatic(const std::array<bool, 8>& eightSides, bool isTwoSouthEmpty,
                                         RatChunkResult& result) const;

    // The middle, the edges and the corners of an area, and strips that are one cell wide.
    TileIndexList topLeftIndices, topIndices, topRightIndices, leftIndices, centerIndices, rightIndices,
        bottomLeftIndices, bottomIndices, bottomRightIndices, horizontalIndices, verticalIndices, topCapIndices,
        rightCapIndices, bottomCapIndices, leftCapIndices, allSidesIndices;

    // Nubs: inner corners, where only a diagonal neighbour lies outside.
    TileIndexList topLeftNubIndices, topRightNubIndices, bottomLeftNubIndices, bottomRightNubIndices,
        diagonalNubsTopLeftBottomRight, diagonalNubsTopRightBottomLeft, doubleNubsTop, doubleNubsRight,
        doubleNubsBottom, doubleNubsLeft, quadNubs;

    // Edges and corners with nubs opposite them.
    TileIndexList borderTopNubLeftIndices, borderTopNubRightIndices, borderTopNubBothIndices, borderRightNubTopIndices,
        borderRightNubBottomIndices, borderRightNubBothIndices, borderBottomNubLeftIndices, borderBottomNubRightIndices,
        borderBottomNubBothIndices, borderLeftNubTopIndices, borderLeftNubBottomIndices, borderLeftNubBothIndices,
        topRightWithNub, topLeftWithNub, bottomRightWithNub, bottomLeftWithNub;

    // The second and the third row below a northern edge, and the last row within pits.
    bool extendedSet = false;  // whether there are any
    TileIndexList topCenterLeftIndices, topCenterIndices, topCenterRightIndices, thirdTopRowLeftIndices,
        thirdTopRowCenterIndices, thirdTopRowRightIndices, internalBottomLeftCenterIndices, internalBottomCenterIndices,
        internalBottomRightCenterIndices;

    // Diagonal walls.
    TileIndexList diagonalBorderNE, diagonalBorderSE, diagonalBorderSW, diagonalBorderNW, diagonalCeilingNE,
        diagonalCeilingSE, diagonalCeilingSW, diagonalCeilingNW;

    bool CenterIndicesAreStrata = false;  // the middle tiles follow the distance to the edge

    // Of pits and their borders.
    std::vector<Ref<TileIndexGrid>> PitInternalSquareGrids;
    PitSquarePlacementOptions PitInternalSquareOptions;
    bool PitBorderIsInternal = false;
    bool PitBorderOverridesFloorTile = false;

    // Of ceilings.
    bool CeilingBorderUsesDistancedCenters = false;  // the middle tiles follow the distance to the room
    bool UsesRatChunkBorders = false;
    TileIndexList RatChunkNormalSet, RatChunkBottomSet;

    // Of rails: what stands where they meet walls and where they end, and the posts under them over pits.
    Ref<GameObject> PathFacewallStamp, PathSidewallStamp;
    TileIndexList PathPitPosts, PathPitPostsBL, PathPitPostsBR;
    Ref<GameObject> PathStubNorth, PathStubEast, PathStubSouth, PathStubWest;

private:
    const TileIndexList& ListGivenSides(bool north, bool east, bool south, bool west) const;
    const TileIndexList* FindSecondRow(bool east, bool west) const;
    const TileIndexList* FindThirdRow(bool east, bool west) const;
    const TileIndexList* FindNubs(const std::array<bool, 8>& sides) const;
    const TileIndexList& FindRatChunk(const std::array<bool, 8>& sides, bool isTwoSouthEmpty,
                                      RatChunkResult& result) const;
};
