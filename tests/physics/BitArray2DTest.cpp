/*
 * Checks the filling of circles, the change of size and default, and the reading of columns as
 * bits.
 */
#include "physics/BitArray2D.h"

#include <gtest/gtest.h>

namespace {
int CountOf(const BitArray2D& grid) {
    int count = 0;
    for (int x = 0; x < grid.Width(); ++x)
        for (int y = 0; y < grid.Height(); ++y) count += grid.Get(x, y);
    return count;
}
}  // namespace

TEST(BitArray2DTest, CirclesAreFilledAsFarAsTheyLieInTheGrid) {
    // Radius 2 fills 5 x 5 cells without the corners, 21 in all. At the corner of the grid, 4 of
    // the 9 cells of radius 1 remain.
    for (auto [radius, center, count] :
         {std::tuple(-1, 5, 0), std::tuple(0, 5, 1), std::tuple(1, 5, 9), std::tuple(2, 5, 21), std::tuple(1, 0, 4)}) {
        BitArray2D grid;
        grid.ReinitializeWithDefault(11, 11, false);
        grid.SetCircle(center, center, radius, true);
        EXPECT_EQ(CountOf(grid), count) << radius;
    }
}

TEST(BitArray2DTest, GetsAnotherSizeAndDefault) {
    BitArray2D grid(true);
    EXPECT_FALSE(grid.IsValid());
    grid.ReinitializeWithDefault(3, 100, true, 1);
    EXPECT_EQ(CountOf(grid), 300);
    // From 90 to the height of 100 there are 10 cells, hence 10 set bits.
    EXPECT_EQ(grid.GetColumn(0, 90), 0x3ffu);
    grid.ReinitializeWithDefault(5, 70, false, 2);
    EXPECT_EQ(CountOf(grid), 0);
    // Combines the default with the place: 2 + 4 + 66 = 72.
    grid.SetSafe(4, 66, true, [](int x, int y, bool, float number) { return number + x + y; });
    // Column 5 lies outside the width of 5 and is ignored.
    grid.SetSafe(5, 66, true);
    EXPECT_EQ(CountOf(grid), 1);
    EXPECT_EQ(grid.GetFloat(4, 66), 72);
    EXPECT_EQ(grid.GetFloat(4, 65), 2);
    EXPECT_EQ(grid.GetColumn(4, 60), uint64_t{1} << 6);  // over the border between two words
    EXPECT_EQ(grid.GetColumn(4, 66), 1u);
}
