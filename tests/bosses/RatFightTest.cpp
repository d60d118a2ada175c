/*
 * Leads the rat's fight through its stages: the hall, the machine and the ring. Each stage has an
 * actor and a room of its own, so the tests look the next actor up by name and point the fixture's
 * boss and room at it before they go on. The other tests take single parts out of this: a second
 * visit after a reset, a wheel that touches the hero, and bullet patterns that are stopped
 * halfway. For these patterns the boss's own behaviour is switched off first, so that it adds no
 * attacks to the one under test.
 */
#include <gtest/gtest.h>

#include "BossFight.h"
#include "actors/AIActor.h"
#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "bosses/rat/RazerUvevOdaController.h"
#include "bulletscript/BulletScriptSource.h"
#include "combat/shots/Projectile.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "modes/PunchoutController.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/StaticReferenceManager.h"
#include "run/TombrelFlags.h"
#include "text/TextBoxManager.h"
#include "view/camera/CameraController.h"

using RatFightTest = BossFight;

TEST_F(RatFightTest, TheGreatRatFightsInHisHallInHisMachineAndInTheRing) {
    Begin("rat");
    // Points boss and room at the named actor. The helpers and lambdas below work on these two, so
    // it has to be called again whenever the fight passes to another actor.
    auto face = [&](const char* name) {
        for (AIActor* enemy : StaticReferenceManager::AllEnemies)
            if (enemy && enemy->ActorName == name) boss = enemy;
        room = boss->parentRoom;
    };
    face("Redudizaruz Ivu");
    const Vector2 hall = room->area->UnitBottomLeft();
    player->WarpToPoint(hall + Vector2(18, 5));
    RunUntil([&] { return TextBoxManager::HasTextBox(boss->transform()); });
    HearStoryUntil([] { return !GameManager::IsBossIntro; });
    EXPECT_TRUE(GameStatsManager::Instance()->GetFlag(TombrelFlags::HAS_ATTEMPTED_THIEVING_RAT));

    Hit(boss, 0.4f * boss->healthHaver()->GetMaxHealth());
    // Both waits are needed. Right after the hit he can still be vulnerable, and waiting for that
    // alone could end before he has left for the next chamber.
    RunUntil([&] { return !boss->healthHaver()->IsVulnerable(); });
    RunUntil([&] { return boss->healthHaver()->IsVulnerable(); });
    EXPECT_NEAR(boss->specRigidbody()->UnitCenter().y, hall.y + 35, 3) << "he has run on to the next chamber";
    Kill(boss);
    RunUntil([&] { return !boss; });
    EXPECT_TRUE(player->healthHaver()->IsAlive());
    player->WarpToPoint(hall + Vector2(18, 12));
    RunUntil([] { return GameManager::IsBossIntro; });

    face("Razer Uvev Oda");
    EXPECT_EQ(player->CurrentRoom(), room);
    SkipIntro();
    RunFrames(90);
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    // The wider view belongs to the machine's fight. The same camera is asked again after the
    // ring, where it must be back at 1.
    EXPECT_EQ(camera->OverrideZoomScale(), 0.66f);
    const auto* machine = boss->GetComponent<RazerUvevOdaController>();
    const float health = boss->healthHaver()->GetMaxHealth();
    // The damage names the tailgun's collider, so it counts against that part as well as the
    // whole. The hit takes 0.12 of the health and would leave 0.88; the expected 0.78 shows that
    // losing the part costs another 0.10.
    boss->healthHaver()->ApplyDamage(0.12f * health, {}, "Test", {}, {}, true,
                                     boss->specRigidbody()->PixelColliders[machine->Tailgun.PixelCollider], true);
    RunUntil([&] { return machine->IsTailgunDestroyed(); });
    EXPECT_FALSE(machine->IsRadomeDestroyed());
    EXPECT_NEAR(boss->healthHaver()->GetCurrentHealth(), 0.78f * health, 1) << "that hurt the rest, too";
    RunUntil([&] { return boss->behaviorSpeculator()->IsEnabled(); });

    Kill(boss);
    RunUntil([] { return PunchoutController::IsActive; });
    RunFrames(120);
    // Ends the ring with a win directly, without a boxing match. The instance is gone only when
    // the fade is through, hence the wait before anything else is checked.
    PunchoutController::Instance()->DoWinFade(true);
    RunUntil([] { return !PunchoutController::Instance(); });
    EXPECT_FALSE(boss);
    EXPECT_EQ(camera->OverrideZoomScale(), 1);
    EXPECT_TRUE(GameStatsManager::Instance()->GetFlag(TombrelFlags::BOSSKILLED_REDUDIZARUZIVU));
    player->WarpToPoint(room->area->UnitBottomLeft() + Vector2(23, 14.5f));
    RunUntil([&] { return player->CurrentRoom()->GetRoomName() == "Hoard"; });
}

// The rat has to be beaten again, and the hero to fall once more.
TEST_F(RatFightTest, TheMachineFightsAgainWithWhoeverHasLeftIt) {
    Begin("rat");
    auto face = [&](const char* name) {
        // Cleared first, so that a name that isn't found fails here and doesn't leave the former
        // actor in place. The ASSERT leaves only this lambda, not the test.
        boss = nullptr;
        for (AIActor* enemy : StaticReferenceManager::AllEnemies)
            if (enemy && enemy->ActorName == name) boss = enemy;
        ASSERT_TRUE(boss);
        room = boss->parentRoom;
    };
    for (int visit = 0; visit < 2; ++visit) {
        face("Redudizaruz Ivu");
        const Vector2 hall = room->area->UnitBottomLeft();
        player->WarpToPoint(hall + Vector2(18, 5));
        RunUntil([&] { return GameManager::IsBossIntro; });
        HearStoryUntil([] { return !GameManager::IsBossIntro; });
        Kill(boss);
        RunUntil([&] { return !boss; });
        player->WarpToPoint(hall + Vector2(18, 12));
        RunUntil([] { return GameManager::Instance()->MainCameraController()->ManualControl(); });
        if (visit > 0) room->ForcedActiveState.reset();
        RunUntil([] { return GameManager::IsBossIntro; });
        face("Razer Uvev Oda");
        EXPECT_TRUE(GameManager::Instance()->MainCameraController()->PointIsVisible(boss->CenterPosition()));
        SkipIntro();
        RunFrames(90);
        EXPECT_FALSE(GameManager::IsBossIntro);
        EXPECT_TRUE(GameManager::Instance()->MainCameraController()->PointIsVisible(player->CenterPosition()));
        // The rest of the loop prepares a second visit, so the last one stops here.
        if (visit > 0) break;
        // The player has to be out of the room before it is put to sleep and reset.
        player->EscapeRoom(PlayerControllerEscapeSealedRoomStyle::ESCAPE_SPIN, true);
        RunUntil([&] { return player->CurrentRoom() != room; });
        RunFrames(300);
        room->ForcedActiveState = false;  // on its floor it lies far away, and sleeps
        room->SetRoomActive(false);
        room->ResetPredefinedRoomLikeDarkSouls();
        RunFrames(10);
    }
}

TEST_F(RatFightTest, TheWheelOfCheeseBurstsAlsoWhenAHeroHasRunIntoIt) {
    Begin("rat");
    for (AIActor* enemy : StaticReferenceManager::AllEnemies)
        if (enemy && enemy->ActorName == "Redudizaruz Ivu") boss = enemy;
    const CellArea& hall = *boss->parentRoom->area;
    const Vector2 corner = hall.UnitBottomLeft() + Vector2(2, 2);
    player->WarpToPoint(hall.UnitBottomLeft() + Vector2(18, 5));
    RunUntil([&] { return TextBoxManager::HasTextBox(boss->transform()); });
    HearStoryUntil([] { return !GameManager::IsBossIntro; });
    boss->behaviorSpeculator()->InterruptAndDisable();
    BulletScriptSelector script;
    script.scriptTypeName = "RedudizaruzIvuCheeseWheel1";
    BulletScriptSource::Run(boss->gameObject(), boss->bulletBank(), script);
    player->WarpToPoint(corner);
    RunFrames(380);
    // From here on the hero can be hurt, so his health is read now and compared after he has met
    // the wheel.
    player->healthHaver()->PreventAllDamage = false;
    const float health = player->healthHaver()->GetCurrentHealth();
    player->WarpToPoint(hall.UnitCenter() - Vector2(4, 2.5f));
    // He starts left of the hall's middle, and the key is held for 40 frames to bring him into the
    // wheel.
    InputFeed::Key(KeyCode::D, true);
    RunFrames(40);
    InputFeed::Key(KeyCode::D, false);
    EXPECT_LT(player->healthHaver()->GetCurrentHealth(), health);
    // Out of the way again, while the wheel has 75 frames to burst in spite of the contact.
    player->WarpToPoint(corner);
    RunFrames(75);
    EXPECT_GT(StaticReferenceManager::AllProjectiles().size(), 50);
}

TEST_F(RatFightTest, TheRatsMachineTakesItsWheelsAndItsReticleBack) {
    Begin("ratmachine");
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    for (AIActor* enemy : StaticReferenceManager::AllEnemies)
        if (enemy && enemy->ActorName == "Razer Uvev Oda") boss = enemy;
    boss->behaviorSpeculator()->InterruptAndDisable();
    RunFrames(60);
    // Null entries and shots whose object is switched off don't count, so zero means that nothing
    // is in play even if the list isn't empty.
    auto shots = [] {
        return std::ranges::count_if(StaticReferenceManager::AllProjectiles(),
                                     [](const auto& shot) { return shot && shot->gameObject()->IsActive(); });
    };
    // Each pattern runs for its number of frames, is counted, stopped, and counted again three
    // frames later. The first row expects 8 * 37 + 43 = 339 bullets.
    struct {
        const char* pattern;
        int frames;
        long bullets, left;  // when it is stopped
    } cases[] = {
        {"RazerUvevOdaSpinners1", 50, 8 * (21 + 16) + 11 + 21 + 11, 0},
        {"RazerUvevOdaTailgun1", 100, 29, 0},
        {"RazerUvevOdaMissiles1", 29, 16, 16},
    };
    // The rows share one list of projectiles, so a pattern must leave nothing behind for the next
    // count to be right. The missiles, whose 16 shots outlive the stop, therefore come last.
    for (const auto& test : cases) {
        BulletScriptSelector script;
        script.scriptTypeName = test.pattern;
        BulletScriptSource* source = BulletScriptSource::Run(boss->gameObject(), boss->bulletBank(), script);
        RunFrames(test.frames);
        EXPECT_EQ(shots(), test.bullets) << test.pattern;
        source->ForceStop();
        RunFrames(3);
        EXPECT_EQ(shots(), test.left) << test.pattern;
    }
}
