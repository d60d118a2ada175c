/*
 * Places rooms, exits and hallways on a canvas of occupied cells and checks bounds, free space,
 * paths and the search for a free offset. Stamping marks a room's cells together with those for
 * its walls, and the later questions about placing and pathfinding are answered from these marks.
 * Rooms keep their own base position, which has to move along when a canvas is shifted.
 */
#include "dungeon/flow/VavovaveLayoutManager.h"

#include <gtest/gtest.h>

#include "dungeon/cells/IntRect.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"

class VavovaveLayoutManagerTest : public testing::Test {
protected:
    static Ref<RoomHandler> MakeRoom(IntVector2 base, IntVector2 size) {
        return New<RoomHandler>(New<CellArea>(base, size, 0));
    }
    static Ref<RuntimeRoomExitData> MakeExit(DungeonDataDirection direction, Vector2 cell) {
        auto exit = New<PrototypeRoomExit>(direction, cell);
        exit->exitLength = 3;
        return New<RuntimeRoomExitData>(exit);
    }
    void ExpectBounds(IntVector2 minimum, IntVector2 maximum) const {
        EXPECT_EQ(layout->GetMinimumCellPosition(), minimum);
        EXPECT_EQ(layout->GetMaximumCellPosition(), maximum);
    }

    Ref<VavovaveLayoutManager> layout = New<VavovaveLayoutManager>();
};

TEST_F(VavovaveLayoutManagerTest, RoomsAndExitsTakeTheirWallsWithThem) {
    EXPECT_EQ(layout->NegativeDimensions(), IntVector2::Zero());
    Ref<RoomHandler> room = MakeRoom({0, 0}, {3, 2});
    layout->StampCellAreaToLayout(room);
    // Around the 3 by 2 cells there is one more cell to the left, right and below, but three
    // above: y runs from -1 to 4.
    ExpectBounds({-1, -1}, {3, 4});
    // Column 4 is itself unoccupied, but it touches the room's wall at x = 3; one column has to
    // stay free between them.
    EXPECT_FALSE(layout->CanPlaceRectangle({4, 0, 2, 2}));
    EXPECT_TRUE(layout->CanPlaceRectangle({5, 0, 2, 2}));
    // Passing true takes the stamp back. This comes before the room moves, as the call is given
    // nothing but the room to find the cells by.
    layout->StampCellAreaToLayout(room, true);
    EXPECT_EQ(layout->OccupiedCells().Count(), 0);
    EXPECT_TRUE(layout->Rooms().empty());

    room->area->basePosition = {10, 10};
    Ref<RuntimeRoomExitData> exit = MakeExit(DungeonDataDirection::NORTH, {3, 1});
    layout->StampComplexExitToLayout(exit, room->area);
    // The exit's cell counts from 1, so (3, 1) with the base (10, 10) is (12, 10). Three cells
    // north reach y = 12, and the walls add one at the sides and below and three above.
    ExpectBounds({11, 9}, {13, 15});
    exit->jointedExit = true;
    exit->additionalExitLength = 1;
    layout->StampComplexExitToLayout(exit, room->area);
    ExpectBounds({11, 9}, {13, 17});
}

TEST_F(VavovaveLayoutManagerTest, MergedCanvasesCarryTheirOffset) {
    auto other = New<VavovaveLayoutManager>();
    Ref<RoomHandler> room = MakeRoom({0, 0}, {3, 2});
    other->StampCellAreaToLayout(room);
    other->HandleOffsetRooms({5, 0});
    other->HandleOffsetRooms({5, 0});
    layout->MergeLayout(other);
    // Both shifts add up, 5 and 5, and the room has moved with its canvas.
    EXPECT_EQ(room->area->basePosition, IntVector2(10, 0));
    ExpectBounds({9, -1}, {13, 4});
}

TEST_F(VavovaveLayoutManagerTest, HallwaysKeepClear) {
    EXPECT_EQ(layout->PathfindHallwayCompact({0, 0}, {1, 0}, {20, 0}).size(), 21u);
    // With its walls this room covers x = 9 to 11 and y = -4 to 0, just enough to block the
    // straight way along y = 0.
    layout->StampCellAreaToLayout(MakeRoom({10, -3}, {1, 1}));
    std::vector<IntVector2> path = layout->PathfindHallwayCompact({0, 0}, {1, 0}, {20, 0});
    EXPECT_GT(path.size(), 21u);
    // The path is listed from its goal back to its start.
    EXPECT_EQ(path.front(), IntVector2(20, 0));
    EXPECT_TRUE(layout->CanPlaceRawCellPositions(path));
    layout->StampCellAreaToLayout(MakeRoom({8, -20}, {2, 40}));
    EXPECT_TRUE(layout->PathfindHallway({0, 0}, {20, 0}).empty());
}

TEST_F(VavovaveLayoutManagerTest, CanvasesMoveToTheNearestFreePlace) {
    layout->StampCellAreaToLayout(MakeRoom({0, 0}, {12, 9}));
    layout->StampCellAreaToLayout(MakeRoom({20, 3}, {9, 14}));
    auto other = New<VavovaveLayoutManager>();
    other->StampCellAreaToLayout(MakeRoom({0, 0}, {7, 5}));
    int area = 0;
    for (const IntRect& rectangle : layout->ComputeRectangleDecomposition()) area += rectangle.Area();
    // A smaller sum would mean that the rectangles leave out occupied cells.
    EXPECT_GE(area, layout->OccupiedCells().Count());

    auto isFree = [&](IntVector2 offset) {
        for (IntVector2 cell : other->OccupiedCells())
            if (layout->OccupiedCells().Contains(cell + offset)) return false;
        return true;
    };
    Ref<RuntimeRoomExitData> west = MakeExit(DungeonDataDirection::WEST, {0, 2});
    Ref<RuntimeRoomExitData> east = MakeExit(DungeonDataDirection::EAST, {13, 2});
    IntVector2 ideal = VavovaveLayoutManager::BaseToMeet(west, {}, east);
    std::optional<IntVector2> found = layout->FindNearestValidLocationForLayout2(other, east, west, {}, {});
    ASSERT_TRUE(found);
    EXPECT_TRUE(isFree(*found));
    int distance = IntVector2::ManhattanDistance(*found, ideal);
    // The offset at which the exits meet is taken, so the search really had to move away from it.
    EXPECT_GT(distance, 0);
    // Samples every third offset in x and y that is strictly nearer by Manhattan distance; a free
    // one would prove that the found place is not the nearest.
    for (int x = -distance; x <= distance; x += 3)
        for (int y = -distance; y <= distance; y += 3)
            if (std::abs(x) + std::abs(y) < distance) EXPECT_FALSE(isFree(ideal + IntVector2(x, y)));
}
