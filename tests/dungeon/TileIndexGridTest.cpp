/*
 * Picks tiles from a grid by the edges around a cell, by the rows below an edge, and by weight.
 * The first two tests give the lists one distinct tile each, so the returned number names the
 * chosen list; the last one counts many seeded draws.
 */
#include "dungeon/tiles/TileIndexGrid.h"

#include <gtest/gtest.h>

#include "core/OrvikRandom.h"

// Each list of the grid has one tile, so that the tile tells which list was chosen.
class TileIndexGridTest : public testing::Test {
protected:
    static TileIndexList One(int tile) { return {{tile}, {1}}; }
    static std::array<bool, 8> Borders(std::string_view sides) {
        std::array<bool, 8> borders;
        // The places are N, NE, E, SE, S, SW, W, NW. Any character but a dot sets its side, and
        // the string must have at least eight.
        for (int i = 0; i < 8; ++i) borders[i] = sides[i] != '.';
        return borders;
    }
    Ref<TileIndexGrid> grid = New<TileIndexGrid>();
};

TEST_F(TileIndexGridTest, ShapesOfEdges) {
    enum { Center = 1, Top, TopRight, TopCap, RightNub, TwoNubs, TopBoth, CornerNub, Unusable };
    grid->centerIndices = One(Center);
    grid->topIndices = One(Top);
    grid->topRightIndices = One(TopRight);
    grid->topCapIndices = One(TopCap);
    grid->topRightNubIndices = One(RightNub);
    grid->doubleNubsTop = One(TwoNubs);
    grid->borderTopNubBothIndices = One(TopBoth);
    grid->topRightWithNub = One(CornerNub);
    // A list whose tile is -1 counts as having none, so an edge in the west falls back to the
    // center, as the last case shows.
    grid->leftIndices = One(-1);
    struct Case {
        const char* sides;  // clockwise from the north
        int tile;
    };
    for (const Case& each :
         {Case{"........", Center}, Case{"N.......", Top}, Case{"N.E.....", TopRight}, Case{"N.E...W.", TopCap},
          Case{".x......", RightNub}, Case{".x.....x", TwoNubs}, Case{".....x..", Center}, Case{"N..x.x..", TopBoth},
          Case{"N..x....", Top}, Case{"N.E..x..", CornerNub}, Case{"......W.", Center}})
        EXPECT_EQ(grid->GetIndexGivenEightSides(Borders(each.sides)), each.tile) << each.sides;
}

TEST_F(TileIndexGridTest, RowsBelowAnEdge) {
    grid->centerIndices = One(1);
    grid->topIndices = One(2);
    grid->topCenterIndices = One(3);
    grid->topCenterLeftIndices = One(4);
    grid->thirdTopRowCenterIndices = One(5);
    auto row = [&](bool first, bool second, bool third, bool west) {
        return grid->GetIndexGivenSides(first, second, third, false, false, west);
    };
    // Until extendedSet is true, the second and third rows get the center tile.
    EXPECT_EQ(row(false, true, true, false), 1);
    grid->extendedSet = true;
    // The first row that applies wins: with all three true, the result is the top tile.
    EXPECT_EQ(row(true, true, true, false), 2);
    EXPECT_EQ(row(false, true, true, false), 3);
    EXPECT_EQ(row(false, true, true, true), 4);
    EXPECT_EQ(row(false, false, true, true), 5);
    EXPECT_EQ(row(false, false, false, false), 1);
}

TEST_F(TileIndexGridTest, WeightsDecideAmongTiles) {
    OrvikRandom::InitializeWithSeed(3);
    TileIndexList list = {{7, 8, 9}, {1, 0, 3}};
    std::map<int, int> counts;
    for (int i = 0; i < 4000; ++i) ++counts[list.GetIndexByWeight()];
    // Weight 3 of 4 in all gives 3000 of 4000 draws. Tile 8 has weight 0 and must not come up,
    // which the sum below proves.
    EXPECT_NEAR(counts[9], 3000, 150);
    EXPECT_EQ(counts[7] + counts[9], 4000);
    EXPECT_EQ(TileIndexList().GetIndexByWeight(), -1);
    // Dropping the seeded generator keeps later tests from drawing on its sequence.
    OrvikRandom::GeneratorRandom().reset();
}
