#include <gtest/gtest.h>

#include "../TestMain.h"
#include "../dungeon/CastleFloor.h"
#include "dungeon/CellData.h"
#include "dungeon/Dungeon.h"
#include "dungeon/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "engine/scene/Scene.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/TrackedStats.h"
#include "world/MajorBreakable.h"
#include "world/SecretRoomDoorBeer.h"
#include "world/SecretRoomManager.h"

TEST(SecretRoomTest, IsHiddenUntilAnExplosionBreaksItsWall) {
    Scenes::Load("traps");
    WaitForFloor();
    const DungeonData& data = *GameManager::Instance()->Dungeon()->data;
    auto secret = std::ranges::find_if(data.rooms, [](const RoomHandler* room) { return room->IsSecretRoom(); });
    ASSERT_NE(secret, data.rooms.end());
    SecretRoomManager* manager = (*secret)->secretRoomManager;
    ASSERT_EQ(manager->doorObjects.size(), 1u);
    SecretRoomDoorBeer* door = manager->doorObjects[0];
    const CellData* inside = data[(*secret)->GetCenterCell()];
    EXPECT_TRUE(inside->isSecretRoomCell);
    EXPECT_TRUE(manager->ceilingRenderer->IsEnabled());

    auto* wall = door->collider.colliderObject->GetComponent<MajorBreakable>();
    for (int i = 0; i < 5; ++i) wall->ApplyDamage(1000, {0, 1}, false);
    EXPECT_EQ(wall->HitPoints, 1);
    wall->ApplyDamage(1000, {0, 1}, false, true);  // an explosion that spares such walls
    EXPECT_FALSE(manager->IsOpen());

    const float found = GameStatsManager::Instance()->GetPlayerStatValue(TrackedStats::SECRET_ROOMS_FOUND);
    wall->ApplyDamage(1000, {0, 1}, false, true, true);
    EXPECT_TRUE(manager->IsOpen());
    EXPECT_FALSE((*secret)->IsSecretRoom());
    EXPECT_FALSE(inside->isSecretRoomCell);
    EXPECT_FALSE(manager->ceilingRenderer->IsEnabled());
    EXPECT_FALSE(door->ColliderBody()->IsEnabled());
    manager->SetIsOpen(true);
    EXPECT_EQ(GameStatsManager::Instance()->GetPlayerStatValue(TrackedStats::SECRET_ROOMS_FOUND), found + 1);
    RunFrames(60);
}
