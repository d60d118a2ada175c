/*
 * Checks what the floor says and does about pits, breakable walls and splashing water. The fixture
 * builds a small room from text whose middle wall, column 3, ends above two pits at (3, 1) and (4,
 * 1). The tests change cells of that map and then ask the floor, or send a ray through the
 * physics, to see that the cell data and the collision agree.
 */
#include "dungeon/Dungeon.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/tiles/DungeonMaterial.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/RaycastResult.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/GameManager.h"
#include "showroom/HandMadeRoom.h"
#include "world/SpawnManager.h"

class DungeonTest : public testing::Test {
protected:
    DungeonTest() {
        auto* room = GameObject::Create("Room")->AddComponent<HandMadeRoom>();
        room->rows = {"#######",  //
                      "#..#..#",  //
                      "#..#..#",  //
                      "#..#..#",  //
                      "#.#oo.#",  //
                      "#######"};
        room->Build();
        floor = GameManager::Instance()->Dungeon();
    }
    CellType TypeAt(int x, int y) const { return floor->data->GetCellTypeSafe(x, y); }

    Dungeon* floor;
};

TEST_F(DungeonTest, WhatStandsOverAPitFalls) {
    // A point exactly on a cell's lower left corner belongs to that cell, so (4, 1) is still over
    // the pit and (5, 1) is already beside it.
    Vector3 pit(3.5f, 1.5f), edge(4, 1);
    EXPECT_TRUE(floor->CellSupportsFalling(pit));
    EXPECT_TRUE(floor->CellIsPit(edge));
    EXPECT_FALSE(floor->CellIsPit({5, 1}));
    EXPECT_TRUE(floor->CellIsNearPit({5, 1}));
    EXPECT_FALSE(floor->CellIsPit({-0.5f, 1}));
    // Just left of the grid, -0.5 still counts as column 0, which is wall; -1 doesn't.
    EXPECT_TRUE(floor->CellExists(Vector2(-0.5f, 1)));
    EXPECT_FALSE(floor->CellExists(Vector2(-1, 1)));

    auto* platform = GameObject::Create("Platform")->AddComponent<SpeculativeRigidbody>();
    platform->transform()->SetPosition({3, 1});
    // Twelve pixels at 16 to the unit reach from x = 3 to 3.75. The point at 3.5 is carried, while
    // 3.8 lies in the same cell but beyond the platform and falls.
    platform->PixelColliders = {PixelCollider::CreateRectangle(CollisionLayer::MovingPlatform, 0, 0, 12, 16)};
    platform->Initialize();
    floor->data->GetCellSafe(3, 1)->platforms = {platform};
    EXPECT_FALSE(floor->ShouldReallyFall(pit));
    EXPECT_TRUE(floor->ShouldReallyFall({3.8f, 1.5f}));

    floor->data->GetCellSafe(4, 1)->fallingPrevented = true;
    // The flag stops the fall but doesn't change what the cell is.
    EXPECT_TRUE(floor->CellIsPit(edge));
    EXPECT_FALSE(floor->ShouldReallyFall(edge));
}

TEST_F(DungeonTest, BreakingAWallOpensTheWay) {
    auto isBlocked = [](float y) {
        std::unique_ptr<RaycastResult> hit;
        // The ray runs east from 2.5 to 4.5 and so crosses the whole of column 3.
        bool isHit = PhysicsEngine::Instance()->Raycast({2.5f, y}, {1, 0}, 2, hit);
        // Ray results come from a pool, so this one is given back before returning.
        RaycastResult::Pool.Free(hit);
        return isHit;
    };
    EXPECT_TRUE(isBlocked(3.5f));
    // A wall that isn't marked breakable stays as it is.
    EXPECT_EQ(floor->DestroyWallAtPosition(3, 3, false), nullptr);
    EXPECT_EQ(TypeAt(3, 3), CellType::WALL);
    floor->data->GetCellSafe(3, 3)->breakable = true;
    // With (3, 3) gone, (3, 2) would stand alone between the new floor and the pit at (3, 1), so
    // it is opened as well.
    floor->DestroyWallAtPosition(3, 3, false);
    EXPECT_EQ(TypeAt(3, 3), CellType::FLOOR);
    EXPECT_EQ(TypeAt(3, 2), CellType::FLOOR);  // it was a single cell then
    EXPECT_EQ(TypeAt(3, 4), CellType::WALL);   // that joins the outer wall
    EXPECT_FALSE(isBlocked(3.5f));
    EXPECT_FALSE(isBlocked(2.5f));
    floor->ConstructWallAtPosition(3, 3, false);
    EXPECT_TRUE(isBlocked(3.5f));
}

TEST_F(DungeonTest, WaterSplashesOnceAtATime) {
    auto* spawner = GameObject::Create("_SpawnManager")->AddComponent<SpawnManager>();
    spawner->VFX = spawner->transform();
    Ref<DungeonMaterial> material = New<DungeonMaterial>();
    floor->roomMaterialDefinitions = {material};
    Ref<RoomHandler> room = New<RoomHandler>(New<CellArea>(IntVector2(), IntVector2(7, 6), 0));
    floor->data->rooms = {room};
    // The material is found through the room nearest to a cell, so the cells must know their room
    // before a splash is asked for.
    for (auto& column : floor->data->cellData)
        for (CellData* cell : column) cell->nearestRoom = room;
    const TileIndices& tiles = floor->tileIndices;
    Vector2 point(3.5f, 1.5f);
    EXPECT_EQ(tiles.DoSplashAtPosition(point), nullptr);
    material->pitfallVFXPrefab = GameObject::Create("Water Splash");
    EXPECT_TRUE(tiles.PitAtPositionIsWater(point));
    EXPECT_NE(tiles.DoSplashAtPosition(point), nullptr);
    // The wait belongs to the place: a second splash here is refused, while the neighbouring pit
    // cell splashes at once. After 16 frames this one may do so again.
    EXPECT_EQ(tiles.DoSplashAtPosition(point), nullptr);
    EXPECT_NE(tiles.DoSplashAtPosition({4.5f, 1.5f}), nullptr);
    RunFrames(16);
    EXPECT_NE(tiles.DoSplashAtPosition(point), nullptr);
}
