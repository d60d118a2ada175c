/*
 * Chooses tile indices for a cell from flags that say on which sides it has a border. Calls with
 * eight sides look for nubs first and fall back to the four straight sides; those that also know
 * the second or third cell to the north try the extended rows before that. The Find methods settle
 * on a list without drawing, and their callers then take an index from it, mostly by weight. Null
 * from a Find method or -1 from a nub lookup means that the next simpler choice applies.
 */
#include "dungeon/tiles/TileIndexGrid.h"

#include "engine/math/Random.h"

RECORD(PitSquarePlacementOptions, PitSquareChance, CanBeFlushLeft, CanBeFlushRight, CanBeFlushBottom);
CLASS(TileIndexGrid, Asset, topLeftIndices, topIndices, topRightIndices, leftIndices, centerIndices, rightIndices,
      bottomLeftIndices, bottomIndices, bottomRightIndices, horizontalIndices, verticalIndices, topCapIndices,
      rightCapIndices, bottomCapIndices, leftCapIndices, allSidesIndices, topLeftNubIndices, topRightNubIndices,
      bottomLeftNubIndices, bottomRightNubIndices, diagonalNubsTopLeftBottomRight, diagonalNubsTopRightBottomLeft,
      doubleNubsTop, doubleNubsRight, doubleNubsBottom, doubleNubsLeft, quadNubs, borderTopNubLeftIndices,
      borderTopNubRightIndices, borderTopNubBothIndices, borderRightNubTopIndices, borderRightNubBottomIndices,
      borderRightNubBothIndices, borderBottomNubLeftIndices, borderBottomNubRightIndices, borderBottomNubBothIndices,
      borderLeftNubTopIndices, borderLeftNubBottomIndices, borderLeftNubBothIndices, topRightWithNub, topLeftWithNub,
      bottomRightWithNub, bottomLeftWithNub, extendedSet, topCenterLeftIndices, topCenterIndices, topCenterRightIndices,
      thirdTopRowLeftIndices, thirdTopRowCenterIndices, thirdTopRowRightIndices, internalBottomLeftCenterIndices,
      internalBottomCenterIndices, internalBottomRightCenterIndices, diagonalBorderNE, diagonalBorderSE,
      diagonalBorderSW, diagonalBorderNW, diagonalCeilingNE, diagonalCeilingSE, diagonalCeilingSW, diagonalCeilingNW,
      CenterIndicesAreStrata, PitInternalSquareGrids, PitInternalSquareOptions, PitBorderIsInternal,
      PitBorderOverridesFloorTile, CeilingBorderUsesDistancedCenters, UsesRatChunkBorders, RatChunkNormalSet,
      RatChunkBottomSet, PathFacewallStamp, PathSidewallStamp, PathPitPosts, PathPitPostsBL, PathPitPostsBR,
      PathStubNorth, PathStubEast, PathStubSouth, PathStubWest);

using Result = TileIndexGridRatChunkResult;

// --- Four sides ---

const TileIndexList& TileIndexGrid::ListGivenSides(bool north, bool east, bool south, bool west) const {
    // By the sides, each worth its power of two in this order.
    const TileIndexList* const lists[16] = {
        &centerIndices,     &topIndices,        &rightIndices,       &topRightIndices,   // none, N, E, NE
        &bottomIndices,     &horizontalIndices, &bottomRightIndices, &rightCapIndices,   // with S
        &leftIndices,       &topLeftIndices,    &verticalIndices,    &topCapIndices,     // with W
        &bottomLeftIndices, &leftCapIndices,    &bottomCapIndices,   &allSidesIndices};  // with both
    // North and east make 1 + 2 = 3, the entry topRightIndices; all four make 15, the last one.
    // The order of the table and these weights must change together.
    return *lists[north + 2 * east + 4 * south + 8 * west];
}

int TileIndexGrid::GetIndexGivenSides(bool north, bool east, bool south, bool west) const {
    const TileIndexList& list = ListGivenSides(north, east, south, west);
    // A set needn't fill every list: one without valid tiles gives way to the centre.
    return (list.ContainsValid() ? list : centerIndices).GetIndexByWeight();
}

int TileIndexGrid::GetIndexGivenSides(bool north, bool secondNorth, bool east, bool south, bool west) const {
    // The cell has no border to the north itself, but the one above it has. South plays no part
    // once a second-row list is found.
    const TileIndexList* list = north || !secondNorth ? nullptr : FindSecondRow(east, west);
    return list ? list->GetIndexByWeight() : GetIndexGivenSides(north, east, south, west);
}

int TileIndexGrid::GetIndexGivenSides(bool north, bool secondNorth, bool thirdNorth, bool east, bool south,
                                      bool west) const {
    // The nearest border decides: the third row counts when neither the cell nor the one above it
    // has one.
    const TileIndexList* list = north || secondNorth || !thirdNorth ? nullptr : FindThirdRow(east, west);
    return list ? list->GetIndexByWeight() : GetIndexGivenSides(north, secondNorth, east, south, west);
}

// --- Eight sides ---

int TileIndexGrid::GetIndexGivenEightSides(const std::array<bool, 8>& sides) const {
    int nub = ProcessBenubbedTiles(sides);
    // The sides run clockwise from north, so the even entries are north, east, south and west, and
    // the odd ones the corners.
    return nub != -1 ? nub : GetIndexGivenSides(sides[0], sides[2], sides[4], sides[6]);
}

int TileIndexGrid::GetIndexGivenSides(bool north, bool northeast, bool east, bool southeast, bool south, bool southwest,
                                      bool west, bool northwest) const {
    return GetIndexGivenEightSides({north, northeast, east, southeast, south, southwest, west, northwest});
}

int TileIndexGrid::GetIndexGivenSides(std::span<CellData* const> cells,
                                      const std::function<bool(CellData*)>& evalFunc) const {
    std::array<bool, 8> sides;
    // Needs at least eight cells in the same clockwise order. They are handed on unchecked, so
    // evalFunc must cope with null if the span holds any.
    for (int i = 0; i < 8; ++i) sides[i] = evalFunc(cells[i]);
    return GetIndexGivenEightSides(sides);
}

int TileIndexGrid::GetStaticIndexGivenSides(const std::array<bool, 8>& sides) const {
    // The fixed seed makes the weighted draw repeatable, so equal sides give the same tile each
    // time. The generator isn't set back afterwards.
    Random::Seed(147);
    return GetIndexGivenEightSides(sides);
}

int TileIndexGrid::GetIndexGivenSides(bool north, bool secondNorth, bool northeast, bool east, bool southeast,
                                      bool south, bool southwest, bool west, bool northwest) const {
    // The second row comes before the nubs, so corners have no effect where it has a tile.
    const TileIndexList* list = north || !secondNorth ? nullptr : FindSecondRow(east, west);
    return list ? list->GetIndexByWeight()
                : GetIndexGivenSides(north, northeast, east, southeast, south, southwest, west, northwest);
}

int TileIndexGrid::GetIndexGivenSides(bool north, bool secondNorth, bool thirdNorth, bool northeast, bool east,
                                      bool southeast, bool south, bool southwest, bool west, bool northwest) const {
    // The third row is tried first, then the second, then nubs and plain sides, each by handing on
    // to the overload with one flag less.
    const TileIndexList* list = north || secondNorth || !thirdNorth ? nullptr : FindThirdRow(east, west);
    return list ? list->GetIndexByWeight()
                : GetIndexGivenSides(north, secondNorth, northeast, east, southeast, south, southwest, west, northwest);
}

// --- Further rows below a northern edge ---

static const TileIndexList* If(bool condition, const TileIndexList& list) { return condition ? &list : nullptr; }

// The first that has tiles; null when none has.
static const TileIndexList* FirstValid(std::initializer_list<const TileIndexList*> lists) {
    // Null stands for a condition that wasn't met. The order of the lists is their priority, and
    // an empty list lets a later one step in.
    for (const TileIndexList* list : lists)
        if (list && list->ContainsValid()) return list;
    return nullptr;
}

const TileIndexList* TileIndexGrid::FindSecondRow(bool east, bool west) const {
    if (!extendedSet) return nullptr;
    // With borders on both east and west the right tile wins; the left follows if the right has
    // none, and the centre is the last resort.
    return FirstValid({If(east, topCenterRightIndices), If(west, topCenterLeftIndices), &topCenterIndices});
}

const TileIndexList* TileIndexGrid::FindThirdRow(bool east, bool west) const {
    if (!extendedSet) return nullptr;
    return FirstValid({If(east, thirdTopRowRightIndices), If(west, thirdTopRowLeftIndices), &thirdTopRowCenterIndices});
}

// Gives the tile for a pit cell whose southern neighbour is no pit, and -1 where that doesn't
// apply or the set isn't extended. East is asked first, so a cell with no pit on either side takes
// the right tile. An empty list has no substitute here.
int TileIndexGrid::GetInternalIndexGivenSides(bool isNorthPit, bool isEastPit, bool isSouthPit, bool isWestPit) const {
    if (!extendedSet || isSouthPit) return -1;
    if (!isEastPit) return internalBottomRightCenterIndices.GetIndexByWeight();
    return (isWestPit ? internalBottomCenterIndices : internalBottomLeftCenterIndices).GetIndexByWeight();
}

// --- Nubs ---

int TileIndexGrid::ProcessBenubbedTiles(const std::array<bool, 8>& sides) const {
    const TileIndexList* nubs = FindNubs(sides);
    return nubs ? nubs->GetIndexByWeight() : -1;
}

const TileIndexList* TileIndexGrid::FindNubs(const std::array<bool, 8>& sides) const {
    auto [n, ne, e, se, s, sw, w, nw] = sides;
    // Without straight sides, lists for more corners come before those for fewer. With northeast,
    // northwest and southeast set, doubleNubsTop wins and the southeast nub isn't shown; if that
    // list is empty, doubleNubsRight is next.
    if (!n && !e && !s && !w)
        return FirstValid(
            {If(ne && nw && se && sw, quadNubs), If(ne && nw, doubleNubsTop), If(ne && se, doubleNubsRight),
             If(ne && sw, diagonalNubsTopRightBottomLeft), If(ne, topRightNubIndices), If(nw && sw, doubleNubsLeft),
             If(nw && se, diagonalNubsTopLeftBottomRight), If(nw, topLeftNubIndices), If(se && sw, doubleNubsBottom),
             If(se, bottomRightNubIndices), If(sw, bottomLeftNubIndices)});
    // The same weights as in ListGivenSides. With one border, the two corners on the far side
    // matter, since those next to it belong to the border: for north these are southeast and
    // southwest.
    switch (n + 2 * e + 4 * s + 8 * w) {
        case 1:
            return FirstValid({If(se && sw, borderTopNubBothIndices), If(se, borderTopNubRightIndices),
                               If(sw, borderTopNubLeftIndices)});
        case 2:
            return FirstValid({If(sw && nw, borderRightNubBothIndices), If(sw, borderRightNubBottomIndices),
                               If(nw, borderRightNubTopIndices)});
        case 4:
            return FirstValid({If(ne && nw, borderBottomNubBothIndices), If(nw, borderBottomNubLeftIndices),
                               If(ne, borderBottomNubRightIndices)});
        case 8:
            return FirstValid({If(ne && se, borderLeftNubBothIndices), If(ne, borderLeftNubTopIndices),
                               If(se, borderLeftNubBottomIndices)});
        // Outer corners, whose tiles may also be none at all.
        case 1 + 2: return If(sw, topRightWithNub);
        // Two borders that meet leave one corner open, the one opposite: for east and south it is
        // northwest.
        case 2 + 4: return If(nw, bottomRightWithNub);
        case 4 + 8: return If(ne, bottomLeftWithNub);
        case 8 + 1: return If(se, topLeftWithNub);
        // Opposite borders, or three and more, have no nub tiles, so the plain sides decide.
        default: return nullptr;
    }
}

// --- Ceilings that look gnawed off ---

const TileIndexList& TileIndexGrid::FindRatChunk(const std::array<bool, 8>& sides, bool isTwoSouthEmpty,
                                                 Result& result) const {
    auto [n, ne, e, se, s, sw, w, nw] = sides;
    // South alone doesn't make a bottom: with just that side the result is NORMAL, even if
    // isTwoSouthEmpty is set. East with isTwoSouthEmpty gives BOTTOM.
    bool isBottom = (n || e || w) && isTwoSouthEmpty;
    // Straight sides outrank corners, so CORNER means that nothing but diagonals is set.
    result = isBottom               ? Result::BOTTOM
             : n || e || s || w     ? Result::NORMAL
             : ne || nw || se || sw ? Result::CORNER
                                    : Result::NONE;
    switch (result) {
        case Result::BOTTOM: return RatChunkBottomSet;
        case Result::NORMAL: return RatChunkNormalSet;
        // One list serves all four corners, whichever of them is set.
        case Result::CORNER: return bottomRightNubIndices;
        case Result::NONE: break;
    }
    return centerIndices;
}

int TileIndexGrid::GetRatChunkIndexGivenSides(const std::array<bool, 8>& sides, bool isTwoSouthEmpty,
                                              Result& result) const {
    return FindRatChunk(sides, isTwoSouthEmpty, result).GetIndexByWeight();
}

int TileIndexGrid::GetRatChunkIndexGivenSidesStatic(const std::array<bool, 8>& sides, bool isTwoSouthEmpty,
                                                    Result& result) const {
    // Takes the first index regardless of weights and draws nothing, so unlike
    // GetStaticIndexGivenSides it needs no seed. An empty list gives -1.
    const std::vector<int>& indices = FindRatChunk(sides, isTwoSouthEmpty, result).indices;
    return indices.empty() ? -1 : indices.front();
}
