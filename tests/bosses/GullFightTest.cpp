/*
 * Tests the "gull" boss: its last stand, its leaps, the ways to interrupt them, and its intro. In
 * the air its body is switched off, and the tests use this as the sign for takeoff and landing. An
 * interruption has to bring back at once what the flight has hidden. A first kill merely leads to
 * the last stand, and the boss can die for good after its health limit has dropped to 0.
 */
#include <gtest/gtest.h>

#include "BossFight.h"
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "bosses/common/BossKillCam.h"
#include "combat/shots/Projectile.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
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
    // The kill leaves exactly 1 point of health, which has to last until the last stand has begun.
    EXPECT_EQ(boss->healthHaver()->GetCurrentHealth(), 1) << "there is a stand to make";
    // The last stand has a fixed place in the room, 19 units right of its lower left corner and 13
    // above it. With the corner at (40, 60) that is (59, 73).
    const Vector2 place = room->area->UnitBottomLeft() + Vector2(19, 13);
    RunUntil([&] { return boss->healthHaver()->minimumHealth == 0; });
    EXPECT_LT(Vector2::Distance(boss->specRigidbody()->UnitCenter(), place), 0.5f);
    RunFrames(60);
    EXPECT_GT(StaticReferenceManager::AllProjectiles().size(), 2);

    // The same call as before, but the limit is gone by now, so this time the boss dies.
    Kill(boss);
    RunUntil([] { return !BossKillCam::BossDeathCamRunning; });
    RunFrames(30);
    EXPECT_FALSE(room->IsSealed());
    EXPECT_TRUE(FindObject("Crow(Clone)"));
    EXPECT_FALSE(player->BossKillingMode.Value()) << "it stays until the floor ends";
    constexpr int kCarriedAway = 12 * 60;
    RunFrames(kCarriedAway);
    // After these 720 frames the object is still there to be asked, but it is no longer drawn.
    EXPECT_FALSE(boss->renderer()->IsEnabled());
}

// A partner's copy of it plays other clips.
TEST_F(GullFightTest, GullLeapsOverPits) {
    Begin("gull");
    player->WarpToPoint(boss->CenterPosition() - Vector2(8, 8));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    BecomeTarget();
    LeaveAttack("leap");
    RunUntil([&] { return !boss->specRigidbody()->IsEnabled(); });
    boss->aiAnimator()->SetEnabled(true);
    // Stands in for those other clips: the leap has to go on, and to keep the boss above the pits,
    // whatever clip is playing.
    boss->aiAnimator()->PlayUntilCancelled("idle");
    // Each cell of the room becomes a pit, so the boss has no ground to land on, wherever the leap
    // is broken off.
    for (IntVector2 cell : room->roomCells)
        GameManager::Instance()->Dungeon()->data->GetCellSafe(cell)->type = CellType::PIT;
    RunFrames(5);
    EXPECT_FALSE(boss->IsFalling());
    // The end of the leap ends its protection too: the body is back in the same frame, and a few
    // frames later the boss falls.
    boss->behaviorSpeculator()->Interrupt();
    EXPECT_TRUE(boss->specRigidbody()->IsEnabled()) << "whoever brings it down sees it";
    RunFrames(5);
    EXPECT_TRUE(boss->IsFalling());
}

TEST_F(GullFightTest, GullLeavesWavesWhereItLandsOnceItIsHalfBeaten) {
    Begin("gull");
    player->WarpToPoint(boss->CenterPosition() - Vector2(8, 8));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    LeaveAttack("leap");
    // Waits for the takeoff first, because the body is also on before the leap and a wait for the
    // landing alone would be over at once. Then it counts the shots of the 60 frames after the
    // landing.
    auto countShotsOfLanding = [&] {
        RunUntil([&] { return !boss->specRigidbody()->IsEnabled(); });
        RunUntil([&] { return boss->specRigidbody()->IsEnabled(); });
        return CountShots(60);
    };
    // The healthy boss has to land without a single shot. After the wound, the same leap must give
    // more than 25.
    EXPECT_EQ(countShotsOfLanding(), 0);
    Wound(boss);
    EXPECT_GT(countShotsOfLanding(), 25);
}

// Some items do so. It went on unseen, and nobody could hurt it.
TEST_F(GullFightTest, GullThatIsBroughtDownStandsThere) {
    Begin("gull");
    player->WarpToPoint(boss->CenterPosition() - Vector2(8, 8));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    BecomeTarget();
    for (const char* attack : {"leap", "rockets", "last stand"}) {
        LeaveAttack(attack);
        // The last stand does not come by choice but has to be set off by a kill. The string_view
        // makes this a comparison of the text and not of two pointers.
        if (attack == std::string_view("last stand")) Kill(boss);
        RunUntil([&] { return !boss->specRigidbody()->IsEnabled(); });
        // Body, picture and animator are checked without a frame in between, so the interruption
        // itself has to restore them.
        boss->behaviorSpeculator()->Interrupt();
        EXPECT_TRUE(boss->specRigidbody()->IsEnabled()) << attack;
        EXPECT_TRUE(boss->renderer()->IsEnabled()) << attack;
        EXPECT_TRUE(boss->aiAnimator()->IsEnabled()) << attack;
    }
}

TEST_F(GullFightTest, AnyButtonSkipsTheIntro) {
    Begin("gull");
    player->WarpToPoint(boss->CenterPosition() - Vector2(8, 8));
    RunUntil([] { return GameManager::IsBossIntro; });
    // Lets the intro get well under way first, so that the key has something to cut short.
    RunFrames(200);
    InputFeed::Key(KeyCode::Space, true);
    RunFrames(2);
    InputFeed::Key(KeyCode::Space, false);
    constexpr int kWayBack = 90;
    // Within these 90 frames the intro has to be over and the boss ready to fight. The test does
    // not call SkipIntro, as the key alone is on trial.
    RunFrames(kWayBack);
    EXPECT_FALSE(GameManager::IsBossIntro);
    EXPECT_EQ(boss->State, AIActor::ActorState::Normal);
}

TEST_F(GullFightTest, GullHoldsNobodyWhenItGoesInItsIntro) {
    Begin("gull");
    LoseBossInIntro(100);
}
