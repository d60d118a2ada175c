/*
 * Draws small maps as text, asks the pathfinder for ways across them and compares the cells it
 * returns with those expected. In the fixture's tests Draw comes first, as it builds the room and
 * then fetches the finder and the grid that everything after it uses. Way turns a result into a
 * short text, so that a whole route can be compared at once. The last test uses none of this: it
 * loads a level and checks that a real prop keeps its cell occupied.
 */
#include "ai/Pathfinder.h"

#include <gmock/gmock.h>

#include "../TestMain.h"
#include "ai/Path.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "showroom/HandMadeRoom.h"
#include "world/OccupiedCells.h"

using testing::ElementsAre;

class PathfinderTest : public testing::Test {
protected:
    // Rows from the north.
    void Draw(CellRows rows) {
        // The last row given is y = 0, so in a map of five rows the second one from the top is y =
        // 3.
        auto* room = GameObject::Create("Room")->AddComponent<HandMadeRoom>();
        room->rows = std::move(rows);
        room->Build();
        finder = Pathfinder::Instance();
        grid = GameManager::Instance()->Dungeon()->data;
    }
    // The cells of the way as a text, one after the other; "none" without one, and with ... when it ends too early.
    std::string Way(IntVector2 from, IntVector2 to, IntVector2 clearance = {1, 1}, CellTypes tiles = CellTypes::FLOOR,
                    const ExtraWeightingFunction& weighting = {}) {
        // The letter is the column and the number the row: (2, 3) becomes "c3 ". The start is part
        // of the way, except when it is the goal already, which gives an empty text and not
        // "none".
        Ref<Path> path;
        if (!finder->GetPath(from, to, path, clearance, tiles, {}, weighting)) return "none";
        std::string text;
        for (IntVector2 cell : path->Positions) text += Format("{0}{1} ", char('a' + cell.x), cell.y);
        return path->WillReachFinalGoal ? text : text + "...";
    }

    // Both are null until Draw has run.
    Pathfinder* finder = nullptr;
    DungeonData* grid = nullptr;
};

TEST_F(PathfinderTest, FindsWays) {
    Draw({"########",  //
          "#..o...#",  //
          "#.###..#",  //
          "#......#",  //
          "########"});
    EXPECT_EQ(Way({1, 1}, {1, 1}), "");
    EXPECT_EQ(Way({1, 3}, {1, 1}), "b3 b2 b1 ");
    // The pit at (3, 3) bars the direct way, so it leads down the west side, along y = 1 and up
    // again.
    EXPECT_EQ(Way({2, 3}, {4, 3}), "c3 b3 b2 b1 c1 d1 e1 f1 f2 f3 e3 ");
    EXPECT_EQ(Way({2, 3}, {4, 3}, {1, 1}, CellTypes::FLOOR | CellTypes::PIT), "c3 d3 e3 ");
    // The pit now counts as floor, though only the flag has changed and not the cell's type. The
    // finder is initialized again to take it in.
    grid->GetCellSafe(3, 3)->fallingPrevented = true;
    finder->Initialize(grid);
    EXPECT_EQ(Way({2, 3}, {4, 3}), "c3 d3 e3 ");
    // Into a wall, as near as possible; and nowhere.
    EXPECT_EQ(Way({1, 1}, {3, 2}), "b1 c1 d1 ...");
    // These two cells are the only ways out of (1, 1), which is now walled in.
    grid->GetCellSafe(2, 1)->type = grid->GetCellSafe(1, 2)->type = CellType::WALL;
    EXPECT_EQ(Way({1, 1}, {5, 1}), "none");
    EXPECT_EQ(Way({-1, 1}, {5, 1}), "none");
    // The index is x + y * width: 0 + 125 * 8 = 1000, while the map has 8 * 5 = 40 cells. A goal
    // outside is reported as an error, a start outside just gives no way.
    ExpectError("endId was outside the bounds of the array: endId=1000,length=40");
    EXPECT_EQ(Way({5, 1}, {0, 125}), "none");
}

// Friends are led there for a moment while their owner arrives.
TEST_F(PathfinderTest, NoWayLeadsOutOfTheRock) {
    Draw({"####  ",  //
          "#..#  ",  //
          "####  "});
    EXPECT_EQ(Way({5, 1}, {1, 1}), "none");
}

TEST_F(PathfinderTest, LargeCreaturesNeedWideWays) {
    Draw({"##########",  //
          "#...#....#",  //
          "#........#",  //
          "#...#....#",  //
          "##########"});
    EXPECT_EQ(Way({2, 2}, {6, 2}), "c2 d2 e2 f2 g2 ");
    // A position is the lower left cell of the creature. At c2 it covers c2 to d3; one step
    // further east it would cover the wall at (4, 3), so the way ends there.
    EXPECT_EQ(Way({1, 1}, {6, 2}, {2, 2}), "b1 b2 c2 ...");
    // At g1 it covers x 6 to 7 and y 1 to 2, and so the goal (6, 2).
    EXPECT_EQ(Way({7, 1}, {6, 2}, {2, 2}), "h1 g1 ");  // the goal lies under it
    EXPECT_TRUE(finder->IsPassable({2, 1}, {2, 3}, CellTypes::FLOOR));
    EXPECT_FALSE(finder->IsPassable({3, 1}, {2, 3}, CellTypes::FLOOR));
    EXPECT_TRUE(finder->IsPassable({3, 1}, {2, 3}));  // as walls are fine too
    EXPECT_FALSE(finder->IsPassable({10, 1}));
}

TEST_F(PathfinderTest, ShunsOthersAndWhatItIsTold) {
    Draw(CellRows(9, "........."));
    EXPECT_EQ(Way({4, 1}, {4, 3}), "e1 e2 e3 ");
    // The five entries all name e2. They make it dear enough that the detour through column d,
    // four steps instead of two, is preferred.
    std::vector<IntVector2> crowd(5, IntVector2(4, 2));
    finder->UpdateActorPath(crowd);
    EXPECT_EQ(Way({4, 1}, {4, 3}), "e1 d1 d2 d3 e3 ");
    // Takes back just what was added, after which the old way is the best again.
    finder->RemoveActorPath(crowd);
    EXPECT_EQ(Way({4, 1}, {4, 3}), "e1 e2 e3 ");
    auto dearTurns = [](IntVector2 previous, IntVector2 step) { return previous != step ? 50 : 0; };
    // The goal is 3 columns and 2 rows away: 5 steps, thus 6 cells of 3 characters each. Dear
    // turns may change the shape of the way but mustn't make it longer.
    EXPECT_EQ(Way({1, 1}, {4, 3}, {1, 1}, CellTypes::FLOOR, dearTurns).size(), 3u * 6);
}

TEST_F(PathfinderTest, ShunsWalls) {
    Draw({"#########",  //
          ".........",  //
          ".........",  //
          "........."});
    // Row 2 touches the wall above it. Going down to row 1 and back costs two more steps and is
    // still preferred.
    EXPECT_EQ(Way({1, 2}, {5, 2}), "b2 b1 c1 d1 e1 f1 f2 ");
}

TEST_F(PathfinderTest, LongWaysEndEarly) {
    // Both goals must lie within the 60 cells, so MaxSteps can be 58 at most.
    Draw(CellRows(1, std::string(60, '.')));
    Ref<Path> path;
    EXPECT_TRUE(finder->GetPath({0, 0}, {Pathfinder::MaxSteps, 0}, path));
    EXPECT_TRUE(path->WillReachFinalGoal);
    // A way that was cut short still counts as found; only WillReachFinalGoal tells the
    // difference.
    EXPECT_TRUE(finder->GetPath({0, 0}, {Pathfinder::MaxSteps + 1, 0}, path));
    EXPECT_FALSE(path->WillReachFinalGoal);
    EXPECT_EQ(path->InaccurateLength(), Pathfinder::MaxSteps);
}

TEST_F(PathfinderTest, StraightensWays) {
    Draw({"###########",  //
          "#.........#",  //
          "#.........#",  //
          "#.........#",  //
          "#.........#",  //
          "#....######",  //
          "#.........#",  //
          "#.........#",  //
          "###########"});
    auto smooth = [this](IntVector2 from, IntVector2 to) {
        Ref<Path> path;
        finder->GetPath(from, to, path);
        // Smoothing starts from the centre of the first cell, so that cell isn't in the list
        // afterwards. In open space only the goal is left.
        path->Smooth(from.ToCenterVector2(), {0.4f, 0.4f}, CellTypes::FLOOR, false, IntVector2::One());
        return path->Positions;
    };
    EXPECT_THAT(smooth({2, 5}, {8, 6}), ElementsAre(IntVector2(8, 6)));
    // The wall at y = 3 is open from x = 1 to 4 only, so at least one corner must remain besides
    // the goal.
    std::list<IntVector2> aroundTheWall = smooth({7, 1}, {7, 6});
    EXPECT_GE(aroundTheWall.size(), 2u);
    EXPECT_LE(aroundTheWall.size(), 4u);
    EXPECT_EQ(aroundTheWall.back(), IntVector2(7, 6));
}

TEST_F(PathfinderTest, ObstaclesAreInTheWayFromTheNextVisitOn) {
    Draw(CellRows(10, "............"));
    Ref<RoomHandler> room = New<RoomHandler>(New<CellArea>(IntVector2(), IntVector2(10, 10), 0));
    // The room has columns 0 to 9 of the 12 drawn.
    for (int x = 0; x < 10; ++x)
        for (int y = 0; y < 10; ++y) room->roomCells.push_back({x, y});
    Ref<OccupiedCells> table = New<OccupiedCells>(IntVector2(4, 4), IntVector2(2, 1), room);
    EXPECT_TRUE(finder->IsPassable({4, 4}));
    finder->TryRecalculateRoomClearances(room);
    EXPECT_FALSE(finder->IsPassable({4, 4}));
    // From (5, 3) a 2 by 2 creature covers (5, 4), the table's second cell; from (6, 3) it just
    // passes.
    EXPECT_FALSE(finder->IsPassable({5, 3}, {2, 2}, CellTypes::FLOOR));
    EXPECT_TRUE(finder->IsPassable({6, 3}, {2, 2}, CellTypes::FLOOR));
    // The doorway belongs to no room.
    Ref<OccupiedCells> parapet = New<OccupiedCells>(IntVector2(9, 4), IntVector2(2, 1), room);
    finder->TryRecalculateRoomClearances(room);
    // The parapet covers (9, 4) and (10, 4). The second lies outside the room and is blocked, and
    // later freed, all the same.
    EXPECT_FALSE(finder->IsPassable({10, 4}));
    parapet->Clear();
    table->Clear();
    finder->TryRecalculateRoomClearances(room);
    EXPECT_TRUE(finder->IsPassable({10, 4}));
    EXPECT_TRUE(finder->IsPassable({5, 3}, {2, 2}, CellTypes::FLOOR));
}

TEST(PathBlockerTest, StaysInTheWayWhenSomethingElseHasMoved) {
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    RunFrames(5);
    const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
    const Vector2 place = floor.Entrance->area->Center();
    GameObject* fire = GameObject::Instantiate(OrvikResources::Load("Props/Campfire"), place);
    RunFrames();
    // Taken now, because the fire is gone when the cell is asked for again.
    const IntVector2 cell(fire->GetComponent<SpeculativeRigidbody>()->UnitCenter());
    auto isOccupied = [&] {
        // Flagging forces a fresh calculation, as if something else in the room had moved; the
        // fire has to be found anew by it.
        Pathfinder::Instance()->FlagRoomAsDirty(floor.Entrance);
        Pathfinder::Instance()->TryRecalculateRoomClearances(floor.Entrance);
        return floor.GetCellSafe(cell)->isOccupied;
    };
    EXPECT_TRUE(isOccupied());
    fire->Destroy();
    RunFrames(2);
    EXPECT_FALSE(isOccupied());
}
