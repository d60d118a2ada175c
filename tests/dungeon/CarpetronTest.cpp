/*
 * Checks how rectangles for carpets are found in a grid, how large ones are cut, and how narrow
 * parts are removed from a set of cells.
 */
#include "dungeon/tiles/Carpetron.h"

#include <gtest/gtest.h>

#include "dungeon/cells/DungeonData.h"
#include "showroom/HandMadeRoom.h"

TEST(CarpetronTest, FindsTheLargestRectangle) {
    Ref<DungeonData> data = GridOf({"#######",  //
                                    "#..#..#",  //
                                    "#.....#",  //
                                    "#.....#",  //
                                    "#.#...#",  //
                                    "#######"});
    auto isInvalid = [](const CellData* cell) { return cell->type == CellType::WALL; };
    // The search covers 5 by 4 cells from (1, 1), and its result counts from there with both
    // corners included. The two full rows give 5 * 2 = 10 cells, more than the 3 * 3 block at the
    // lower right.
    Carpetron::Rectangle found = Carpetron::RawMaxSubmatrix(data->cellData, {1, 1}, {5, 4}, isInvalid);
    EXPECT_EQ(found.First, IntVector2(0, 1));
    EXPECT_EQ(found.Second, IntVector2(4, 2));
}

TEST(CarpetronTest, LargeCarpetsAreCut) {
    std::optional<Carpetron::Rectangle> bonus;
    // The area is 14 wide and 20 high. The main carpet keeps its height but only columns 4 to 9,
    // which leaves 4 free on each side.
    Carpetron::Rectangle main = Carpetron::PostprocessSubmatrix({{0, 0}, {13, 19}}, bonus);
    EXPECT_EQ(main.First, IntVector2(4, 0));
    EXPECT_EQ(main.Second, IntVector2(9, 19));
    ASSERT_TRUE(bonus);
    EXPECT_EQ(bonus->First, IntVector2(0, 6));

    HashSet<IntVector2> cells;
    for (int x = 0; x < 6; ++x)
        for (int y = 0; y < 6; ++y)
            if (x < 3 || y < 2) cells.Add({x, y});  // one arm is too narrow
    // The L has 24 cells. The arm of 3 by 2 at the right is dropped, and the 3 by 6 block stays.
    EXPECT_EQ(Carpetron::PostprocessFullRoom(cells).Count(), 18);
}
