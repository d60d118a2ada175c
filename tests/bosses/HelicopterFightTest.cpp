/*
 * Tests the "helicopter" boss: its intro, where it hovers, one flame pattern, and its death, after
 * which the room stays sealed and the way on leads down to the next level. Further tests keep it
 * in view of two players, end the program during its explosion, and take it away before its death
 * has run its course. Places are given from the lower left corner of the room. Most of the checks
 * on movement run frame by frame, since a short lapse would already be a fault in the fight.
 */
#include <gtest/gtest.h>

#include "BossFight.h"
#include "actors/AIActor.h"
#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "bulletscript/BulletScriptSource.h"
#include "combat/shots/Projectile.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/scene/FrameLoop.h"
#include "items/loot/RewardPedestal.h"
#include "items/pickups/CurrencyPickup.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/StaticReferenceManager.h"
#include "text/TextBoxManager.h"
#include "view/camera/CameraController.h"

using HelicopterFightTest = BossFight;

TEST_F(HelicopterFightTest, HearseHoversAboveThePlayerAndLeavesOnlyTheWayDown) {
    Begin("helicopter");
    const Vector2 corner = room->area->UnitBottomLeft();
    player->WarpToPoint(corner + Vector2(20, 4));
    RunUntil([] { return GameManager::IsBossIntro; });
    // The text box has to appear before its end can be awaited; otherwise the second wait would be
    // over before the boss has said anything.
    RunUntil([&] { return TextBoxManager::HasTextBox(boss->transform()); });
    RunUntil([&] { return !TextBoxManager::HasTextBox(boss->transform()); });
    RunFrames(60);
    EXPECT_TRUE(GameManager::IsBossIntro);  // until somebody presses a button
    InputFeed::Key(KeyCode::Space, true);
    RunFrames();
    InputFeed::Key(KeyCode::Space, false);
    RunUntil([] { return !GameManager::IsBossIntro; });
    CameraController* camera = GameManager::Instance()->MainCameraController();
    // The view is wider than usual for the whole fight. The same camera is asked again after the
    // kill, when the scale must be back at 1.
    EXPECT_EQ(camera->OverrideZoomScale(), 0.75f);

    // Measured from centre to centre, so it stays the same when boss and player move together.
    // About 7 units are wanted, with anything from 4.5 to 9.5 accepted.
    auto height = [&] { return boss->specRigidbody()->UnitCenter().y - player->specRigidbody()->UnitCenter().y; };
    // Two places 14 units apart: the boss has to follow the player up the room instead of keeping
    // a height of its own.
    for (float y : {4, 18}) {
        player->WarpToPoint(corner + Vector2(20, y));
        RunFrames(300);
        EXPECT_NEAR(height(), 7, 2.5f);
    }
    player->SetIsFlying(true, "Test");
    // Hovering 7 units above him would put the boss about 44 above the corner. This is where the
    // upper edge of the room has to hold it back.
    player->WarpToPoint(corner + Vector2(20, 37));
    for (int frame = 0; frame < 1200; ++frame) {  // with all that it does
        RunFrames();
        ASSERT_LE(boss->specRigidbody()->HitboxPixelCollider()->UnitTopRight().y, room->area->UnitTop() + 0.1f)
            << "nothing would reach it in frame " << frame;
    }

    boss->behaviorSpeculator()->InterruptAndDisable();
    StaticReferenceManager::DestroyAllProjectiles();
    BulletScriptSource::Run(boss->gameObject(), boss->bulletBank(), {"HelicopterFlames1"});
    RunFrames(130);
    // Sorts the flames by their x, rounded to whole units, so 19.6 and 20.3 both belong to lane
    // 20. There must be four lanes in all, with more than 5 flames in each.
    std::map<int, int> lanes;
    for (Projectile* flame : StaticReferenceManager::AllProjectiles())
        ++lanes[static_cast<int>(std::round(flame->transform()->Position().x))];
    EXPECT_EQ(lanes.size(), 4u);
    for (const auto& [x, flames] : lanes) EXPECT_GT(flames, 5) << "some end at the walls between them";

    Kill(boss);
    RunUntil([&] { return !boss; });
    RunFrames(120);
    EXPECT_EQ(camera->OverrideZoomScale(), 1);
    // Unlike a room that opens after its boss, this one stays shut. The player gets on when he is
    // put at the pits, which has to load the next level.
    EXPECT_TRUE(room->IsSealed());
    EXPECT_TRUE(FindFirst<RewardPedestal>());
    EXPECT_TRUE(FindFirst<CurrencyPickup>()) << "nothing that it leaves falls into the pits below it";
    player->WarpToPoint(corner + Vector2(20, 32));
    RunUntil([] { return GameManager::Instance()->IsLoadingLevel(); });
}

TEST_F(HelicopterFightTest, HearseStaysInThePictureOfTwoWhoAreFarApart) {
    Begin("helicopter");
    const Vector2 corner = room->area->UnitBottomLeft();
    GameManager* game = GameManager::Instance();
    game->SetCurrentGameType(GameManager::GameType::COOP_2_PLAYER);
    auto* partner = GameObject::Instantiate(OrvikResources::Load("PlayerCoopCultist"), player->transform()->Position())
                        ->GetComponent<PlayerController>();
    partner->PlayerIDX = 1;
    // The partner has to outlast some 1200 frames of the fight without anybody steering him.
    partner->healthHaver()->PreventAllDamage = true;
    game->SetSecondaryPlayer(partner);
    // Called once the partner is set up and registered, so that the list of players is renewed
    // with him in it.
    game->RefreshAllPlayers();
    RunFrames(5);
    player->WarpToPoint(corner + Vector2(20, 4));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    // The two now stand 13 units apart, one at a height of 4 and the other at 17, so the boss
    // cannot be near both.
    partner->WarpToPoint(corner + Vector2(20, 17));
    // Gives the boss and the camera time to settle; after that the boss has to be visible in each
    // of the 900 frames.
    RunFrames(300);
    for (int frame = 0; frame < 900; ++frame) {
        RunFrames();
        ASSERT_TRUE(game->MainCameraController()->PointIsVisible(boss->specRigidbody()->UnitCenter())) << frame;
    }
}

TEST_F(HelicopterFightTest, TheProgramMayEndWhileTheHearseExplodes) {
    Begin("helicopter");
    player->WarpToPoint(room->area->UnitBottomLeft() + Vector2(20, 4));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    Kill(boss);
    // The explosions follow the boss's last words. The 30 frames after them bring the test into
    // the middle of this stage.
    RunUntil([&] { return !TextBoxManager::HasTextBox(boss->transform()); });
    RunFrames(30);
    GameManager::Instance()->WhenQuitting();
    FrameLoop::Reset();
    // The flag outlives this test, so it is taken back for whatever runs next in the same process.
    GameManager::IsShuttingDown = false;
    EXPECT_FALSE(boss);
}

// Online, the other peer may take it away before its last explosion.
TEST_F(HelicopterFightTest, HelicoptersPitsLeadOnHoweverItGoes) {
    Begin("helicopter");
    player->WarpToPoint(room->area->UnitBottomLeft() + Vector2(20, 4));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    Kill(boss);
    RunFrames(30);
    // Removes the boss 30 frames after the kill, so the rest of its death does not run.
    boss->gameObject()->Destroy();
    RunFrames(3);
    // The level behind the pits has to be set by then already, or by the removal itself; it must
    // not depend on the last explosion.
    EXPECT_EQ(player->LevelToLoadOnPitfall, "tt_forge");
}
