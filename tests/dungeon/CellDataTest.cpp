/*
 * Checks what cells and areas know about their surroundings: walls, pits, exits, shared edges and
 * crossing lines. Cell tests draw a small grid as rows of text, build a room from it and ask
 * single cells or compare a picture of all the answers. Rows are written from the top down while y
 * counts from the bottom up, so the last row is y = 0. Area tests need no room and work with plain
 * rectangles.
 */
#include "dungeon/cells/CellData.h"

#include <gtest/gtest.h>

#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "run/GameManager.h"
#include "showroom/HandMadeRoom.h"

using PitBorderType = PrototypeRoomPitEntryPitBorderType;

class CellDataTest : public testing::Test {
protected:
    // The flag is static and would otherwise carry over into later tests.
    ~CellDataTest() override { Dungeon::IsGenerating = false; }

    // Builds a room from the drawing and returns the grid of the current dungeon. The rows have to
    // be set before Build reads them.
    static DungeonData& Build(CellRows rows) {
        auto* room = GameObject::Create("Room")->AddComponent<HandMadeRoom>();
        room->rows = std::move(rows);
        room->Build();
        return *GameManager::Instance()->Dungeon()->data;
    }

    // The cells for which the question is answered with yes.
    static CellRows Picture(const DungeonData& grid, const std::function<bool(const CellData&)>& isSo) {
        CellRows rows(grid.Height());
        for (int y = 0; y < grid.Height(); ++y)
            for (int x = 0; x < grid.Width(); ++x)
                rows[grid.Height() - 1 - y] += isSo(*grid.GetCellSafe(x, y)) ? 'x' : '-';
        return rows;
    }
};

TEST_F(CellDataTest, KnowsItsNeighbors) {
    DungeonData& grid = Build({"###..",  //
                               "....#",  //
                               "ooo..",  //
                               "ooo.#"});
    using Cell = const CellData&;
    const struct {
        std::function<bool(Cell)> isSo;
        CellRows picture;
    } cases[] = {
        {[](Cell cell) { return cell.HasWallNeighbor(true, true); }, {"xxxxx", "xxxx-", "---xx", "---x-"}},
        {[](Cell cell) { return cell.HasWallNeighbor(true, false); }, {"xxxx-", "xxxx-", "---xx", "---x-"}},
        {[](Cell cell) { return cell.HasWallNeighbor(false, true); }, {"xxxxx", "xxxx-", "----x", "---x-"}},
        {[](Cell cell) { return cell.IsSideWallAdjacent(); }, {"---x-", "---x-", "-----", "---x-"}},
        {[](Cell cell) { return cell.SurroundedByPits(true); }, {"-----", "-----", "-----", "xx---"}},
        {[](Cell cell) { return cell.IsTopWall(); }, {"----x", "-----", "----x", "-----"}},
    };
    for (const auto& [isSo, picture] : cases) EXPECT_EQ(Picture(grid, isSo), picture) << &isSo - &cases[0].isSo;

    grid.GetCellSafe(1, 1)->isExitCell = grid.GetCellSafe(2, 2)->isExitCell = true;
    // Both exit cells touch (1, 2), one below it and one to its right, and the right one is
    // returned.
    EXPECT_EQ(grid.GetCellSafe(1, 2)->GetExitNeighbor(), grid.GetCellSafe(2, 2));
    EXPECT_EQ(grid.GetCellSafe(3, 0)->GetExitNeighbor(), nullptr);
}

// While a floor is being generated, the answers follow each change of the cells. Afterwards the
// first answer is kept, even if the cell below becomes a wall.
TEST_F(CellDataTest, RemembersTheFacesOfWallsOnceTheFloorIsComplete) {
    DungeonData& grid = Build({"#", "#", "."});
    const CellData *upper = grid.GetCellSafe(0, 2), *lower = grid.GetCellSafe(0, 1);
    CellData* floor = grid.GetCellSafe(0, 0);
    // The wall directly above the floor is the lower face and the one above that is the upper.
    auto areFaces = [&] { return upper->IsUpperFacewall() && lower->IsLowerFaceWall() && lower->IsAnyFaceWall(); };
    Dungeon::IsGenerating = true;
    EXPECT_TRUE(areFaces());
    floor->type = CellType::WALL;
    EXPECT_FALSE(areFaces());
    floor->type = CellType::FLOOR;
    Dungeon::IsGenerating = false;
    // This call is more than a check: its answer is the one remembered, so it must come before the
    // floor is changed again.
    EXPECT_TRUE(areFaces());
    floor->type = CellType::WALL;
    EXPECT_TRUE(areFaces());
}

TEST_F(CellDataTest, BordersPitsAsTheRoomSays) {
    DungeonData& grid = Build({"#....",  //
                               "#.o..",  //
                               "#...o"});
    Ref<PrototypeDungeonRoom> prototype = New<PrototypeDungeonRoom>();
    // The prototype counts its cells from 1. With the area's base at (1, 0), its cell (2, 2) is
    // the pit at (2, 1) in the grid.
    prototype->pits = {{.containedCells = {{2, 2}}, .borderType = PitBorderType::RAISED}};
    Ref<CellArea> area = New<CellArea>(IntVector2(1, 0), IntVector2(4, 3), 0);
    auto border = [&](int x, int y) { return grid.GetCellSafe(x, y)->GetPitBorderType(&grid); };
    // Without an area there is no border, with an area but no prototype it is flat, and with both
    // the prototype's pit decides.
    EXPECT_EQ(border(2, 1), PitBorderType::NONE);
    for (auto& column : grid.cellData)
        for (CellData* cell : column) cell->parentArea = area;
    EXPECT_EQ(border(2, 1), PitBorderType::FLAT);
    area->SetPrototypeRoom(prototype);
    EXPECT_EQ(border(2, 1), PitBorderType::RAISED);
    // This is a pit too, but the prototype does not list it.
    EXPECT_EQ(border(4, 0), PitBorderType::NONE);
    // A floor cell takes the border of a pit that it touches, here at a corner. The next one is
    // two columns away and gets none.
    EXPECT_EQ(border(3, 2), PitBorderType::RAISED);
    EXPECT_EQ(border(4, 2), PitBorderType::NONE);
    EXPECT_EQ(border(0, 1), PitBorderType::NONE);
    grid.GetCellSafe(0, 1)->breakable = true;
    EXPECT_EQ(border(0, 1), PitBorderType::NONE);
    EXPECT_EQ(border(1, 1), PitBorderType::RAISED);
}

// The area reaches from (10, 10) to (16, 15). The answer is the length of the edge shared with the
// other area, or -1 if that is shorter than asked, and position is where the shared part begins.
// In the third case y runs from 12 to 15, which gives 3.
TEST(CellAreaTest, FindsTheEdgeThatItSharesWithAnother) {
    using enum DungeonDataDirection;
    Ref<CellArea> area = New<CellArea>(IntVector2(10, 10), IntVector2(6, 5), 0);
    const struct {
        IntVector2 base, dimensions;
        int length, shared;
        DungeonDataDirection direction;
        IntVector2 position;
    } cases[] = {
        {{16, 10}, {4, 5}, 5, 5, EAST, {16, 10}}, {{16, 10}, {4, 5}, 6, -1, NORTHWEST, {}},
        {{2, 12}, {8, 9}, 3, 3, WEST, {10, 12}},  {{12, 15}, {20, 3}, 4, 4, NORTH, {12, 15}},
        {{0, 2}, {12, 8}, 2, 2, SOUTH, {10, 10}},
    };
    for (const auto& sides : cases) {
        Ref<CellArea> other = New<CellArea>(sides.base, sides.dimensions, 0);
        IntVector2 position;
        DungeonDataDirection direction;
        EXPECT_EQ(area->CheckSharedEdge(other, sides.length, position, direction), sides.shared);
        // The direction is set even when the edge is too short, as the second case expects
        // NORTHWEST along with -1.
        EXPECT_EQ(direction, sides.direction);
        EXPECT_EQ(position, sides.position);
    }
}

TEST(CellAreaTest, KnowsWhatCrossesIt) {
    Ref<CellArea> area = New<CellArea>(IntVector2(2, 2), IntVector2(4, 3), 0);
    EXPECT_TRUE(area->LineIntersect({0, 0}, {8, 8}));
    // A line that lies wholly inside counts, although it crosses no edge.
    EXPECT_TRUE(area->LineIntersect({3, 3}, {4, 4}));
    EXPECT_TRUE(area->LineIntersect({0, 5}, {2, 5}));  // ends at the corner
    // At x = 2 this line is already at y = 6, above the area's upper edge at 5, so it passes the
    // corner outside.
    EXPECT_FALSE(area->LineIntersect({0, 4}, {4, 8}));
    EXPECT_FALSE(area->LineIntersect({1, 0}, {1, 9}));
    // The far corner, base plus dimensions, still belongs to the area: 2 + 4 = 6 and 2 + 3 = 5.
    EXPECT_TRUE(area->Contains({6, 5}));
    EXPECT_FALSE(area->Contains({7, 5}));
    // The last row of cells is y = 2 + 3 - 1 = 4, so (3, 4) is on the border and (3, 3) has cells
    // on all sides.
    EXPECT_TRUE(area->CellOnBorder({3, 4}));
    EXPECT_FALSE(area->CellOnBorder({3, 3}));
    // The area's edge is at x = 6. Another area that begins 2 further right still counts as
    // overlapping, one that begins 3 further does not.
    EXPECT_TRUE(area->OverlapsWithUnitBorder(New<CellArea>(IntVector2(8, 2), IntVector2(1, 1), 0)));
    EXPECT_FALSE(area->OverlapsWithUnitBorder(New<CellArea>(IntVector2(9, 2), IntVector2(1, 1), 0)));
}
