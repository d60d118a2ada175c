/*
 * Checks the cell grid against small maps drawn as text. GridOf builds a grid from rows, and
 * Picture puts one yes-or-no question to each cell and returns the answers as rows; both put north
 * first, so a map and its expected answers can be laid over each other. Other tests run a pass
 * that changes the grid, such as mending walls or measuring distances, and then read single cells.
 * Tests that need a grid build their own, so none depends on what another has changed.
 */
#include "dungeon/cells/DungeonData.h"

#include <gtest/gtest.h>

#include "dungeon/Dungeon.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "showroom/HandMadeRoom.h"

using Direction = DungeonDataDirection;

namespace {
// The cells, and one ring around the grid, for which the question is answered with yes.
CellRows Picture(const DungeonData& grid, bool (DungeonData::*isSo)(int x, int y) const) {
    CellRows rows;
    // Counts y downwards because the first row is the northernmost. The ring makes a grid of 4 by
    // 5 cells come out as 7 rows of 6 characters, and cell (0, 0) is the second character of the
    // second row from the bottom.
    for (int y = grid.Height(); y >= -1; --y) {
        std::string& row = rows.emplace_back();
        for (int x = -1; x <= grid.Width(); ++x) row += (grid.*isSo)(x, y) ? 'x' : '-';
    }
    return rows;
}
}  // namespace

TEST(DungeonDataTest, WallsShowTheirFacesToTheSouthAndTheirTopsToTheNorth) {
    Ref<DungeonData> grid = GridOf({" ###",  //
                                    "####",  //
                                    "#..#",  //
                                    "#.##",  //
                                    "##o#"});
    EXPECT_EQ(Picture(*grid, &DungeonData::isWall),
              (CellRows{"------", "-xxxx-", "-xxxx-", "-x--x-", "-x-xx-", "-xx-x-", "------"}));
    // A lower face is a wall with an open cell just south of it. A pit counts as open too: (2, 1)
    // has a face because (2, 0) is a pit.
    EXPECT_EQ(Picture(*grid, &DungeonData::isFaceWallLower),
              (CellRows{"------", "------", "--xx--", "------", "---x--", "------", "------"}));
    // The higher face is the wall above a lower one. Above the face at (2, 1) lies floor, so that
    // wall has no higher part.
    EXPECT_EQ(Picture(*grid, &DungeonData::isFaceWallHigher),
              (CellRows{"------", "--xx--", "------", "------", "------", "------", "------"}));
    // The cells marked here are floor, not wall: (2, 2) and (1, 1) each have a wall directly to
    // the south, whose top reaches into them. hasTopWall below marks the walls themselves, one row
    // further south.
    EXPECT_EQ(Picture(*grid, &DungeonData::isTopWall),
              (CellRows{"------", "------", "------", "---x--", "--x---", "------", "------"}));
    EXPECT_EQ(Picture(*grid, &DungeonData::hasTopWall),
              (CellRows{"------", "------", "------", "------", "---x--", "--x---", "------"}));
    EXPECT_EQ(Picture(*grid, &DungeonData::isSingleCellWall),
              (CellRows{"------", "------", "------", "------", "---x--", "------", "------"}));
}

TEST(DungeonDataTest, CellsOutsideTheGridAndMissingOnesAreWallsWithoutData) {
    Ref<DungeonData> grid = GridOf({" .", "o."});
    for (IntVector2 cell :
         {IntVector2(-1, 0), IntVector2(0, -1), IntVector2(2, 0), IntVector2(0, 2), IntVector2(0, 1)}) {
        EXPECT_EQ((*grid)[cell], nullptr) << cell.ToString();
        EXPECT_EQ(grid->GetCellTypeSafe(cell), CellType::WALL) << cell.ToString();
    }
    // Neighbours come in the order north, east, south, west when diagonals are left out. The cell
    // missing in the west still takes its place as null, so the count stays 4 and callers must
    // check the entries.
    CellNeighbors neighbors = grid->GetCellNeighbors((*grid)[{1, 1}], false);
    EXPECT_EQ(neighbors.count, 4);
    EXPECT_EQ(neighbors[2], (*grid)[IntVector2(1, 0)]);
    EXPECT_EQ(neighbors[3], nullptr);
    // The only pit is at (0, 0), diagonally southwest of (1, 1), so HasPitNeighbor looks at
    // diagonals as well.
    EXPECT_TRUE((*grid)[IntVector2(1, 1)]->HasPitNeighbor(grid));
}

TEST(DungeonDataTest, DirectionsGoRoundClockwiseFromTheNorth) {
    for (int i = 0; i < 8; ++i) {
        Direction direction{i}, back = DungeonData::InvertDirection(direction);
        IntVector2 step = DungeonData::GetIntVector2FromDirection(direction);
        EXPECT_EQ(DungeonData::GetDirectionFromIntVector2(step), direction);
        EXPECT_EQ(DungeonData::GetIntVector2FromDirection(back), -step);
        // Directions run clockwise from north, angles anticlockwise from east. North (0) gives 450
        // % 360 = 90, east (2) gives 0 and southeast (3) gives 315.
        EXPECT_EQ(DungeonData::GetAngleFromDirection(direction), (450 - 45 * i) % 360);
    }
    EXPECT_EQ(DungeonData::GetDirectionFromInts(0, 0), Direction(-1));
    // The two inversions differ for values outside the eight directions: this one hands the value
    // back, the next one answers SOUTH.
    EXPECT_EQ(DungeonData::InvertDirection(Direction(9)), Direction(9));
    EXPECT_EQ(DungeonData::GetInverseDirection(Direction(9)), Direction::SOUTH);
    // On an exact diagonal the vertical part wins; west is chosen below only because 2 is more
    // than 1.
    EXPECT_EQ(DungeonData::GetCardinalFromVector2({1, 1}), Direction::NORTH);
    EXPECT_EQ(DungeonData::GetCardinalFromVector2({-1, -1}), Direction::SOUTH);
    EXPECT_EQ(DungeonData::GetCardinalFromVector2({-2, 1}), Direction::WEST);
}

// Floors are mended before they are drawn.
TEST(DungeonDataTest, WallsAreTwoCellsHighAndNoFloorIsAlone) {
    Ref<DungeonData> grid = GridOf({"#######",  //
                                    "#.....#",  //
                                    "#.....#",  //
                                    "#.##..#",  //
                                    "#.....#",  //
                                    "###.###",  //
                                    "#####.#",  //
                                    "#######"});
    // The wall at (2, 4) and (3, 4) is one cell high and grows north into row 5. The floor at (5,
    // 1), enclosed by walls, is filled in, while (3, 2) stays open because it joins the room above
    // it.
    grid->CheckIntegrity();
    EXPECT_EQ(Picture(*grid, &DungeonData::isWall),
              (CellRows{"---------", "-xxxxxxx-", "-x-----x-", "-x-xx--x-", "-x-xx--x-", "-x-----x-", "-xxx-xxx-",
                        "-xxxxxxx-", "-xxxxxxx-", "---------"}));
}

TEST(DungeonDataTest, DistancesGrowFromTheBordersOfRoomsAndTheOutsideEndsAtTheirFloors) {
    Ref<DungeonData> grid = GridOf({"#######", "###.###", "#######", "#######", "#######"});
    // This cell is the seed from which the distances spread. (3, 0) is two straight steps away, so
    // 1 + 2 = 3; (5, 1) takes one straight and one diagonal step, which costs 1.414.
    grid->GetCellSafe(3, 2)->distanceFromNearestRoom = 1;
    grid->ComputeRoomDistanceData();
    EXPECT_EQ(grid->GetCellSafe(3, 0)->distanceFromNearestRoom, 3);
    EXPECT_FLOAT_EQ(grid->GetCellSafe(5, 1)->distanceFromNearestRoom, 1 + 1 + 1.414f);
    grid->FloodFillDungeonExterior();
    EXPECT_FALSE(grid->GetCellSafe(6, 4)->isRoomInternal);
    EXPECT_TRUE(grid->GetCellSafe(3, 3)->isRoomInternal);

    Ref<DungeonData> large = GridOf(CellRows(12, std::string(12, '#')));
    large->GetCellSafe(2, 2)->type = CellType::FLOOR;
    GameObject::Create("Floor")->AddComponent<Dungeon>()->data = large;
    large->PostGenerationCleanup();
    // The margin kept around a floor is a square. (5, 5) is three columns and three rows from the
    // floor at (2, 2) and stays, though it is farther in a straight line than (6, 2), which is
    // four columns away and is removed.
    EXPECT_TRUE((*large)[IntVector2(5, 5)]);
    EXPECT_FALSE((*large)[IntVector2(6, 2)]);
}

TEST(DungeonDataTest, LinesPassThroughEachCellThatTheyTouch) {
    Ref<DungeonData> grid = GridOf(CellRows(6, "......"));
    auto pass = [&](IntVector2 from, IntVector2 to) {
        std::vector<std::string> cells;
        for (const CellData* cell : grid->GetLinearCells(from, to)) cells.push_back(cell->position.ToString());
        // Sorting takes the order of travel out of the comparison, so a line and its reverse can
        // be compared.
        std::ranges::sort(cells);
        return cells;
    };
    using Cells = std::vector<std::string>;
    EXPECT_EQ(pass({2, 2}, {2, 2}), (Cells{"2,2"}));
    // A line through a corner also takes the two cells that merely meet there, here (0, 1) and (1,
    // 0), then (1, 2) and (2, 1).
    EXPECT_EQ(pass({0, 0}, {2, 2}), (Cells{"0,0", "0,1", "1,0", "1,1", "1,2", "2,1", "2,2"}));
    EXPECT_EQ(pass({3, 4}, {2, 0}), (Cells{"2,0", "2,1", "2,2", "3,2", "3,3", "3,4"}));
    EXPECT_EQ(pass({0, 1}, {4, 0}), pass({4, 0}, {0, 1}));
}

TEST(DungeonDataTest, DoorsTakeTwoCellsAndStayLit) {
    Ref<DungeonData> grid = GridOf(CellRows(20, std::string(20, '.')));
    EXPECT_FALSE(grid->HasDoorAtPosition({10, 10}));
    auto* door = GameObject::Create("Door")->AddComponent<DungeonDoorController>();
    door->northSouth = false;
    grid->RegisterDoor({10, 10}, door, {});
    EXPECT_EQ(grid->GetDoorAtPosition({10, 11}), door);
    EXPECT_EQ(grid->GetDoorAtPosition({11, 10}), nullptr);
    int litCount = 0;
    for (const auto& column : grid->cellData)
        for (const CellData* cell : column) litCount += cell->isExitNonOccluder;
    EXPECT_EQ(litCount, 11);
    // Either of the two cells will do to remove the door: it was registered at (10, 10), is
    // destroyed through (10, 11), and both must be given up.
    grid->DestroyDoorAtPosition({10, 11});
    EXPECT_FALSE(grid->HasDoorAtPosition({10, 10}));
}
