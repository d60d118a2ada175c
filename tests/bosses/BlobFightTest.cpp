/*
 * Fights the great blob from its intro to its reward: it must seal the room, shoot a good deal,
 * and leave one enemy behind when it dies.
 */
#include <gtest/gtest.h>

#include "BossFight.h"
#include "actors/AIActor.h"
#include "combat/shots/Projectile.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/loot/RewardPedestal.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/StaticReferenceManager.h"
#include "run/TombrelFlags.h"

using BlobFightTest = BossFight;

TEST_F(BlobFightTest, TheGreatBlobLeavesWhatLivedInIt) {
    Begin("blob");
    player->WarpToPoint(boss->CenterPosition() - Vector2(8, 4));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    EXPECT_TRUE(room->IsSealed());
    int shots = 0;
    for (int i = 0; i < 1200; ++i) {
        RunFrames();
        // Counts what is in the air in one frame, not the total fired.
        shots = std::max(shots, static_cast<int>(StaticReferenceManager::AllProjectiles().size()));
    }
    EXPECT_GT(shots, 20);

    Kill(boss);
    RunUntil([&] { return !boss; });
    EXPECT_FALSE(FindObject("Dudirivid Scaler"));
    EXPECT_TRUE(GameStatsManager::Instance()->GetFlag(TombrelFlags::BOSSKILLED_DUDIRIVID));
    const auto left = room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All);
    // Has to be an assert, as the next line reads the first element. That enemy is marked to
    // outlive the boss.
    ASSERT_EQ(left.size(), 1u);
    EXPECT_TRUE(left[0]->PreventAutoKillOnBossDeath);
    EXPECT_TRUE(FindFirst<RewardPedestal>());
}
