#include "dungeon/DungeonData.h"

#include <gtest/gtest.h>

#include "dungeon/HandMadeRoom.h"

using Direction = DungeonDataDirection;

namespace {
// The cells, and one ring around the grid, for which the question is answered with yes.
CellRows Picture(const DungeonData& grid, bool (DungeonData::*isSo)(int x, int y) const) {
    CellRows rows;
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
    EXPECT_EQ(Picture(*grid, &DungeonData::isFaceWallLower),
              (CellRows{"------", "------", "--xx--", "------", "---x--", "------", "------"}));
    EXPECT_EQ(Picture(*grid, &DungeonData::isFaceWallHigher),
              (CellRows{"------", "--xx--", "------", "------", "------", "------", "------"}));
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
    CellNeighbors neighbors = grid->GetCellNeighbors((*grid)[{1, 1}], false);
    EXPECT_EQ(neighbors.count, 4);
    EXPECT_EQ(neighbors[2], (*grid)[IntVector2(1, 0)]);
    EXPECT_EQ(neighbors[3], nullptr);
    EXPECT_TRUE((*grid)[IntVector2(1, 1)]->HasPitNeighbor(grid));
}

TEST(DungeonDataTest, DirectionsGoRoundClockwiseFromTheNorth) {
    for (int i = 0; i < 8; ++i) {
        Direction direction{i}, back = DungeonData::InvertDirection(direction);
        IntVector2 step = DungeonData::GetIntVector2FromDirection(direction);
        EXPECT_EQ(DungeonData::GetDirectionFromIntVector2(step), direction);
        EXPECT_EQ(DungeonData::GetIntVector2FromDirection(back), -step);
        EXPECT_EQ(DungeonData::GetAngleFromDirection(direction), (450 - 45 * i) % 360);
    }
    EXPECT_EQ(DungeonData::GetDirectionFromInts(0, 0), Direction(-1));
    EXPECT_EQ(DungeonData::InvertDirection(Direction(9)), Direction(9));
    EXPECT_EQ(DungeonData::GetInverseDirection(Direction(9)), Direction::SOUTH);
    EXPECT_EQ(DungeonData::GetCardinalFromVector2({1, 1}), Direction::NORTH);
    EXPECT_EQ(DungeonData::GetCardinalFromVector2({-1, -1}), Direction::SOUTH);
    EXPECT_EQ(DungeonData::GetCardinalFromVector2({-2, 1}), Direction::WEST);
}
