#include <gtest/gtest.h>

#include "dungeon/Dungeon.h"
#include "dungeon/LoopDungeonGenerator.h"
#include "dungeon/RoomHandler.h"
#include "run/DungeonDatabase.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"

// The first floor, as players get it.
TEST(CastleTest, IsLaidOutWithEverySeed) {
    GameManager::EnsureExistence();
    GameStatsManager::Load(1);
    Dungeon* castle = DungeonDatabase::GetOrLoadByName("Base_Castle");
    for (int seed = 1; seed <= 20; ++seed) {
        Ref<DungeonData> data = New<LoopDungeonGenerator>(castle, seed, true)->GenerateDungeonLayout();
        ASSERT_TRUE(data) << seed;
        EXPECT_GE(data->rooms.size(), 13u) << seed;
        EXPECT_GE(data->Exit->distanceFromEntrance, 6) << seed;
    }
}
