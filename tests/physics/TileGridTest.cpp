/*
 * Sends bodies against changed cells of a room and checks the pixel where they come to rest, which
 * depends on their layer and on the cell's walls. The last test leaves the simulation aside and
 * compares the tiles found for a move with a plain search, pixel by pixel.
 */
#include "physics/TileGrid.h"

#include <set>

#include "PhysicsKit.h"
#include "core/OrvikMathCollege.h"
#include "dungeon/cells/DungeonData.h"
#include "engine/math/Random.h"
#include "physics/NearbyTileData.h"
#include "physics/PhysicsEngineTile.h"

using enum CollisionLayer;

class TileGridTest : public PhysicsRoomTest {
protected:
    CellData& At(int x, int y) { return *DungeonData::Current()->GetCellSafe(x, y); }

    // Where a body ends that comes from a place with a velocity.
    IntVector2 Send(CollisionLayer layer, Vector2 start, Vector2 velocity, int size) {
        // The body is destroyed at once so that it doesn't stand in the way of the next one; its
        // position has to be read before that.
        SpeculativeRigidbody* body = AddBody(start, layer, size, size);
        body->Velocity = velocity;
        RunFrames(60);
        IntVector2 end = body->Position().PixelPosition();
        GameObject::DestroyNow(body);
        return end;
    }
};

TEST_F(TileGridTest, TopsOfWallsHideTheFloorBehindThem) {
    At(5, 1).isOccludedByTopWall = true;
    EXPECT_EQ(Send(PlayerCollider, {5, 5}, {0, -10}, 16).y, 24);
    EXPECT_EQ(Send(EnemyCollider, {5, 5}, {0, -10}, 16).y, 28);
    EXPECT_EQ(Send(Projectile, {5, 5}, {0, -10}, 8).y, 30);
    EXPECT_EQ(Send(LowObstacle, {5, 5}, {0, -10}, 16).y, 16);

    // A diagonal one cuts the corner off: the further to the right, the deeper.
    At(5, 1).diagonalWallType = DiagonalWallType::SOUTHWEST;
    // The sends above already used this cell, so tiles kept from then must go before the new shape
    // can count.
    World().ClearAllCachedTiles();
    // At the cell's left edge the body stops 8 pixels above the floor at 16; half a cell further
    // right it gets down to it.
    EXPECT_EQ(Send(LowObstacle, {5, 5}, {0, -10}, 1).y, 24);
    EXPECT_EQ(Send(LowObstacle, {5.5f, 5}, {0, -10}, 1).y, 16);
}

TEST_F(TileGridTest, PostsAtTheCornersStopWhatComesFromTheSide) {
    CellData& corner = At(10, 6);
    corner.type = CellType::WALL;
    corner.diagonalWallType = DiagonalWallType::SOUTHWEST;
    corner.cellVisualData.precludeAllTileDrawing = false;  // leaves nothing but the posts
    // On its 21 pixels up from 80 it drifts about 6 to the left, from 168 to the post near the
    // cell's left edge at 160. The next one flies straight up past it.
    EXPECT_EQ(Send(Projectile, {10.5f, 5}, {-3, 10}, 1).y, 101);
    EXPECT_EQ(Send(Projectile, {10.1f, 5}, {0, 10}, 1).y, 175);
}

TEST_F(TileGridTest, FindsAllThatABodyMeetsOnItsWay) {
    const DungeonData* cells = DungeonData::Current();
    // With walls everywhere, each cell within bounds counts as a tile to be found.
    for (const auto& column : cells->cellData)
        for (CellData* cell : column) cell->type = CellType::WALL;
    TileGrid grid;
    grid.Use(cells, World().TileMap);
    for (int i = 0; i < 2000; ++i) {
        IntVector2 size(Random::Range(1, 60), Random::Range(1, 60));
        IntVector2 start(Random::Range(0, 250), Random::Range(0, 120));
        IntVector2 move(Random::Range(-300, 300), Random::Range(-200, 200));

        std::set<std::pair<int, int>> expected, found;
        PhysicsEngine::StepList steps;
        PhysicsEngine::PixelMovementGenerator(move, steps);
        IntVector2 at = start;
        for (const PixelColliderStepData& step : steps) {
            at += step.deltaPos;
            // The shift rounds down below zero too, so pixel -1 lies in cell -1, where a division
            // by 16 would give 0.
            for (int x = at.x >> 4; x <= (at.x + size.x - 1) >> 4; ++x)
                for (int y = at.y >> 4; y <= (at.y + size.y - 1) >> 4; ++y)
                    if (cells->CheckInBounds(x, y)) expected.emplace(x, y);
        }

        Vector2 margin(0.25f, 0.25f), from = PhysicsEngine::PixelToUnit(start), way = PhysicsEngine::PixelToUnit(move);
        Vector2 unitSize = PhysicsEngine::PixelToUnit(size);
        NearbyTileData tiles(grid, Vector2::Min(from, from + way) - margin,
                             Vector2::Max(from, from + way) + unitSize + margin, unitSize, from, way);
        while (PhysicsEngineTile* tile = tiles.GetNextNearbyTile()) found.emplace(tile->X, tile->Y);
        // More tiles than needed may be found, but none may be missing. Both sets are sorted, as
        // includes demands.
        EXPECT_TRUE(std::ranges::includes(found, expected)) << start.ToString() << " " << move.ToString();
    }
}
