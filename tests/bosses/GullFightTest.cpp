#include <gtest/gtest.h>

#include "BossFight.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "bosses/common/BossKillCam.h"
#include "combat/shots/Projectile.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "engine/input/Input.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"

using GullFightTest = BossFight;

TEST_F(GullFightTest, GullCannotDieBeforeItsLastStand) {
    Begin("gull");
    player->WarpToPoint(boss->CenterPosition() - Vector2(8, 8));
    RunUntil([] { return GameManager::IsBossIntro; });
    RunFrames(60);
    EXPECT_FALSE(boss->renderer()->IsEnabled()) << "a copy plays the intro";
    SkipIntro();
    EXPECT_TRUE(boss->renderer()->IsEnabled());
    EXPECT_FALSE(FindObject("gull_placeholder"));

    Kill(boss);
    RunFrames(2);
    ASSERT_TRUE(boss->healthHaver()->IsAlive());
    EXPECT_EQ(boss->healthHaver()->GetCurrentHealth(), 1) << "there is a stand to make";
    const Vector2 place = room->area->UnitBottomLeft() + Vector2(19, 13);
    RunUntil([&] { return boss->healthHaver()->minimumHealth == 0; });
    EXPECT_LT(Vector2::Distance(boss->specRigidbody()->UnitCenter(), place), 0.5f);
    RunFrames(60);
    EXPECT_GT(StaticReferenceManager::AllProjectiles().size(), 2);

    Kill(boss);
    RunUntil([] { return !BossKillCam::BossDeathCamRunning; });
    RunFrames(30);
    EXPECT_FALSE(room->IsSealed());
    EXPECT_TRUE(FindObject("Crow(Clone)"));
    EXPECT_FALSE(player->BossKillingMode.Value()) << "it stays until the floor ends";
    constexpr int kCarriedAway = 12 * 60;
    RunFrames(kCarriedAway);
    EXPECT_FALSE(boss->renderer()->IsEnabled());
}

TEST_F(GullFightTest, AnyButtonSkipsTheIntro) {
    Begin("gull");
    player->WarpToPoint(boss->CenterPosition() - Vector2(8, 8));
    RunUntil([] { return GameManager::IsBossIntro; });
    RunFrames(200);
    InputFeed::Key(KeyCode::Space, true);
    RunFrames(2);
    InputFeed::Key(KeyCode::Space, false);
    constexpr int kWayBack = 90;
    RunFrames(kWayBack);
    EXPECT_FALSE(GameManager::IsBossIntro);
    EXPECT_EQ(boss->State, AIActor::ActorState::Normal);
}

TEST_F(GullFightTest, GullHoldsNobodyWhenItGoesInItsIntro) {
    Begin("gull");
    LoseBossInIntro(100);
}
