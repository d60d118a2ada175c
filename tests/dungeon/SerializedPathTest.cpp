/*
 * Lays paths as rails on the cells of a handmade floor, and edits the nodes of a path that is
 * never laid. Lay builds a path from its nodes, stamps it for a room based at (1, 1) and returns
 * the marked cells as text; the pieces at the ends are found by the names of their clones.
 */
#include "dungeon/prototypes/SerializedPath.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/tiles/TileIndexGrid.h"
#include "run/GameManager.h"
#include "showroom/HandMadeRoom.h"

class SerializedPathTest : public testing::Test {
protected:
    SerializedPathTest() {
        HandMadeRoom::Create(12, 9);
        floor = GameManager::Instance()->Dungeon();
        auto rails = New<TileIndexGrid>();
        rails->PathStubEast = GameObject::Create("east");
        rails->PathStubWest = GameObject::Create("west");
        // Lay picks these rails by index 0 through tilesetPathGrid.
        floor->pathGridDefinitions = {rails};
    }
    // The cells with rails, row by row from the north.
    std::string Lay(std::initializer_list<IntVector2> nodes, SerializedPathWrapMode wrapMode) {
        auto path = New<SerializedPath>();
        for (IntVector2 node : nodes) path->AddPosition(node);
        path->wrapMode = wrapMode;
        path->tilesetPathGrid = 0;
        path->StampPathToTilemap(New<RoomHandler>(New<CellArea>(IntVector2(1, 1), IntVector2(10, 7), 0)));
        std::string rows;
        for (int y = 6; y >= 1; --y) {
            for (int x = 1; x <= 8; ++x)
                rows += floor->data->GetCellSafe(x, y)->cellVisualData.hasStampedPath ? '+' : '.';
            rows += ' ';
        }
        return rows;
    }
    Dungeon* floor;
};

TEST_F(SerializedPathTest, RailsReachOneCellFarther) {
    // Nodes count from the room's base, so (2, 3) and (5, 3) are the floor's cells (3, 4) and (6,
    // 4). The end pieces stand one cell outside, at x = 2 and 7.
    EXPECT_EQ(Lay({{2, 3}, {5, 3}}, SerializedPathWrapMode::PingPong),
              "........ ........ ..++++.. ........ ........ ........ ");
    EXPECT_EQ(FindObject("east(Clone)")->transform()->Position(), Vector3(7, 4, 0));
    EXPECT_EQ(FindObject("west(Clone)")->transform()->Position(), Vector3(2, 4, 0));
}

TEST_F(SerializedPathTest, LoopsHaveNoEnds) {
    // The + at x = 2, y = 3 comes from the side that closes the loop, from the last node back to
    // the first.
    EXPECT_EQ(Lay({{1, 1}, {4, 1}, {4, 3}, {1, 3}}, SerializedPathWrapMode::Loop),
              "........ ........ .++++... .+..+... .++++... ........ ");
    EXPECT_EQ(FindObject("east(Clone)"), nullptr);
    ExpectError("contains diagonals");
    // From (1, 1) to (4, 5) both x and y change, which is the diagonal the error speaks of.
    Lay({{1, 1}, {4, 5}}, SerializedPathWrapMode::PingPong);
}

TEST_F(SerializedPathTest, NodesMoveAndTurn) {
    using enum SerializedPathNodeSerializedNodePlacement;
    auto path = New<SerializedPath>(IntVector2(4, 7));
    path->ChangeNodePlacement({4, 7}, East);
    // The middle of the cell's eastern side: (4, 7) plus (1, 0.5).
    EXPECT_EQ(path->nodes[0].RoomPosition(), Vector2(5, 7.5f));
    path->AddPosition({6, 7});
    // The second position names the node to follow, so the new one goes between the two others and
    // faces East like the one before it.
    path->AddPosition({5, 7}, {4, 7});
    EXPECT_EQ(path->nodes[1].placement, East);
    // Refused, because (6, 7) already has a node.
    EXPECT_FALSE(path->TranslatePosition({5, 7}, {1, 0}));
    EXPECT_TRUE(path->TranslatePosition({6, 7}, {0, 1}));
    EXPECT_EQ(path->nodes[2].position, IntVector2(6, 8));
    path->ChangeNodePlacement({5, 7}, NorthWest);
    path->ChangeNodePlacement({5, 7});
    EXPECT_EQ(path->nodes[1].placement, Center);
}
