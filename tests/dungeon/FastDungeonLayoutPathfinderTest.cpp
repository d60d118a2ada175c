/*
 * Checks the pathfinder on small grids by turning each path into a line of text and comparing it
 * with the way expected. A path is listed from its end back to the start at 0,0, and an empty text
 * means that no way was found.
 */
#include "dungeon/flow/FastDungeonLayoutPathfinder.h"

#include <gtest/gtest.h>

static std::string WayOf(FastDungeonLayoutPathfinder& pathfinder, IntVector2 direction, IntVector2 end) {
    std::string way;
    for (const PathFinderNode& node : pathfinder.FindPath({}, direction, end)) way += node.cell.ToString() + " ";
    return way;
}

TEST(FastDungeonLayoutPathfinderTest, WaysAreShortAndHaveFewCorners) {
    FastDungeonLayoutPathfinder free(PathGrid(8, 8, 1));
    EXPECT_EQ(WayOf(free, {}, {3, 0}), "3,0 2,0 1,0 0,0 ");
    EXPECT_EQ(WayOf(free, {}, {0, 0}), "0,0 ");
    free.Diagonals = false;
    free.PunishChangeDirection = free.TieBreaker = true;
    EXPECT_EQ(WayOf(free, {}, {3, 3}), "3,3 2,3 1,3 0,3 0,2 0,1 0,0 ");
    // Setting out in direction 1,0 makes going on that way free of a turn, so the one corner moves
    // from 0,3 to 3,0.
    EXPECT_EQ(WayOf(free, {1, 0}, {3, 3}), "3,3 3,2 3,1 3,0 2,0 1,0 0,0 ");
}

TEST(FastDungeonLayoutPathfinderTest, BlockedCellsAreNotEntered) {
    PathGrid grid(4, 4, 1);
    for (IntVector2 wall : {IntVector2(1, 0), {1, 1}, {1, 2}}) grid[wall] = 0;
    FastDungeonLayoutPathfinder pathfinder(grid);
    pathfinder.Diagonals = false;
    EXPECT_EQ(WayOf(pathfinder, {}, {2, 0}), "2,0 2,1 2,2 2,3 1,3 0,3 0,2 0,1 0,0 ");
    EXPECT_EQ(WayOf(pathfinder, {}, {1, 1}), "");
    // A way of nine cells was just found on this grid, so it is the limit that ends this search
    // without one.
    pathfinder.SearchLimit = 3;
    EXPECT_EQ(WayOf(pathfinder, {}, {2, 0}), "");
    EXPECT_THROW(FastDungeonLayoutPathfinder(PathGrid(3, 4, 1)), std::invalid_argument);
}
