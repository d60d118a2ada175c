/*
 * Names the tile lists and switches of a TileIndexGrid, and the options for pit squares, to the
 * CLASS and RECORD macros. The lookups share one idea, an index chosen from which sides are
 * borders, and differ in how the sides are handed over. Their bodies go straight to NotBuiltYet
 * and read none of the lists.
 */
#include "dungeon/TileIndexGrid.h"

RECORD(PitSquarePlacementOptions, PitSquareChance, CanBeFlushLeft, CanBeFlushRight, CanBeFlushBottom);
CLASS(TileIndexGrid, Asset, roomTypeRestriction, topLeftIndices, topIndices, topRightIndices, leftIndices,
      centerIndices, rightIndices, bottomLeftIndices, bottomIndices, bottomRightIndices, horizontalIndices,
      verticalIndices, topCapIndices, rightCapIndices, bottomCapIndices, leftCapIndices, allSidesIndices,
      topLeftNubIndices, topRightNubIndices, bottomLeftNubIndices, bottomRightNubIndices,
      diagonalNubsTopLeftBottomRight, diagonalNubsTopRightBottomLeft, doubleNubsTop, doubleNubsRight, doubleNubsBottom,
      doubleNubsLeft, quadNubs, borderTopNubLeftIndices, borderTopNubRightIndices, borderTopNubBothIndices,
      borderRightNubTopIndices, borderRightNubBottomIndices, borderRightNubBothIndices, borderBottomNubLeftIndices,
      borderBottomNubRightIndices, borderBottomNubBothIndices, borderLeftNubTopIndices, borderLeftNubBottomIndices,
      borderLeftNubBothIndices, topRightWithNub, topLeftWithNub, bottomRightWithNub, bottomLeftWithNub, extendedSet,
      topCenterLeftIndices, topCenterIndices, topCenterRightIndices, thirdTopRowLeftIndices, thirdTopRowCenterIndices,
      thirdTopRowRightIndices, internalBottomLeftCenterIndices, internalBottomCenterIndices,
      internalBottomRightCenterIndices, diagonalBorderNE, diagonalBorderSE, diagonalBorderSW, diagonalBorderNW,
      diagonalCeilingNE, diagonalCeilingSE, diagonalCeilingSW, diagonalCeilingNW, CenterCheckerboard,
      CheckerboardDimension, CenterIndicesAreStrata, PitInternalSquareGrids, PitInternalSquareOptions,
      PitBorderIsInternal, PitBorderOverridesFloorTile, CeilingBorderUsesDistancedCenters, UsesRatChunkBorders,
      RatChunkNormalSet, RatChunkBottomSet, PathFacewallStamp, PathSidewallStamp, PathPitPosts, PathPitPostsBL,
      PathPitPostsBR, PathStubNorth, PathStubEast, PathStubSouth, PathStubWest);

// Sides go clockwise from north, without the diagonals. They are all bools, so the compiler won't
// notice two that are swapped.
int TileIndexGrid::GetIndexGivenSides(bool isNorthBorder, bool isEastBorder, bool isSouthBorder,
                                      bool isWestBorder) const {
    return NotBuiltYet();
}
// Also clockwise from north, but with the diagonals in between: the second argument is northeast
// here and east in the overload with four sides. The number of arguments picks the overload.
int TileIndexGrid::GetIndexGivenSides(bool isNorthBorder, bool isNortheastBorder, bool isEastBorder,
                                      bool isSoutheastBorder, bool isSouthBorder, bool isSouthwestBorder,
                                      bool isWestBorder, bool isNorthwestBorder) const {
    return NotBuiltYet();
}
// The array type fixes the count at eight, so a shorter or longer array doesn't compile.
int TileIndexGrid::GetIndexGivenEightSides(const std::array<bool, 8>& eightSides) const { return NotBuiltYet(); }
// The span doesn't own its cells, so they must outlive the call. Its pointers can't be replaced
// through it, though the cells behind them aren't const.
int TileIndexGrid::GetIndexGivenSides(std::span<CellData* const> cells,
                                      const std::function<bool(CellData*)>& evalFunc) const {
    return NotBuiltYet();
}
// Takes the eight sides in the same clockwise order, then one more bool. The caller owns result,
// which is passed by reference.
int TileIndexGrid::GetRatChunkIndexGivenSides(bool isNorthBorder, bool isNortheastBorder, bool isEastBorder,
                                              bool isSoutheastBorder, bool isSouthBorder, bool isSouthwestBorder,
                                              bool isWestBorder, bool isNorthwestBorder, bool isTwoSouthEmpty,
                                              RatChunkResult& result) const {
    return NotBuiltYet();
}
