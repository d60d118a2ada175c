#include <gtest/gtest.h>

#include "BossFight.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/loot/RewardPedestal.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/TombrelFlags.h"

using RivalFightTest = BossFight;

TEST_F(RivalFightTest, RivalWakesHisKnightsAsHeLosesHealth) {
    Begin("rival");
    player->WarpToPoint(boss->CenterPosition() - Vector2(0, 8));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    auto countAwake = [&] {
        int awake = 0;
        for (const AIActor* enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
            awake += enemy != boss && enemy->behaviorSpeculator()->IsEnabled();
        return awake;
    };
    RunFrames(60);
    EXPECT_EQ(countAwake(), 0);
    for (int knights : {1, 2}) {
        Hit(boss, (knights == 1 ? 0.51f : 0.31f) * boss->healthHaver()->GetMaxHealth());
        RunFrames(2);
        EXPECT_EQ(countAwake(), knights);
    }
    Kill(boss);
    RunUntil([&] { return !boss; });
    RunFrames(60);
    EXPECT_FALSE(room->IsSealed());
    EXPECT_TRUE(FindFirst<RewardPedestal>());
    EXPECT_TRUE(GameStatsManager::Instance()->GetFlag(TombrelFlags::TUTORIAL_KILLED_ZIRIDIRS_RIVAL));
}
