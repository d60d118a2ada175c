/*
 * Plays the heroes' pasts from loading to the victory page, with key, mouse and pad input fed in
 * between frames. The fixture loads a scene and protects the hero, and its waiting loop also
 * clicks through dialogue, so most steps are just a condition to reach. Bosses are found in the
 * shared enemy list, watched for the shots they fire, and killed by direct damage. The two-player
 * cases also drive the duel, once act by act and once through a scripted second pad.
 */
#include <gtest/gtest.h>

#include <source_location>
#include <sstream>

#include "../TestMain.h"
#include "actors/AIActor.h"
#include "actors/CoreDamageTypes.h"
#include "actors/HealthHaver.h"
#include "combat/shots/Projectile.h"
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/Light.h"
#include "engine/gfx/Renderer.h"
#include "engine/input/Input.h"
#include "engine/input/InputScript.h"
#include "engine/scene/Scene.h"
#include "input/InputManagerEx.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerSpaceshipController.h"
#include "render/spkSpriteAnimator.h"
#include "run/CharacterSpecificTombrelFlags.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/StaticReferenceManager.h"
#include "run/TombrelFlags.h"
#include "text/PlayerCommentInteractable.h"
#include "ui/DezavazovivController.h"
#include "view/camera/CameraController.h"
#include "world/breakables/FlippableCover.h"
#include "world/elevators/WarpPointHandler.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/pasts/BulletPastRoomController.h"
#include "world/pasts/CoopDuel.h"
#include "world/pasts/CoopPastController.h"
#include "world/pasts/GuidePastController.h"

// The heroes' pasts, each from its beginning to the book's victory page.
class PastFightTest : public testing::Test {
protected:
    // Must come first in each test, since `player` is empty until it has run. It waits for the
    // manager, a floor whose generation has finished, and the end of loading, in that order,
    // because each check relies on the one before. The hero can't be hurt afterwards, so a test in
    // which he is to die must lift that itself.
    void Begin(const char* scene) {
        Scenes::Load(scene);
        RunUntil([] {
            Dungeon* floor = GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr;
            return floor && floor->FrameDungeonGenerationFinished >= 0 && !GameManager::Instance()->IsLoadingLevel();
        });
        RunFrames(60);
        player = GameManager::Instance()->PrimaryPlayer();
        player->healthHaver()->PreventAllDamage = true;
    }

    // Reads whatever is said meanwhile.
    template <class Condition>
    void RunUntil(Condition condition, std::source_location place = std::source_location::current()) {
        // E goes down in frame 0 and up in frame 1, then again in 20 and 21, and so on: a key held
        // down would give only one press. The limit of 20000 frames allows 1000 such taps.
        constexpr int kPatience = 20000, kPause = 20;  // the credits are long
        // The condition is called before each frame and once more after the loop. Some callers
        // kill enemies or advance a script in it, so it has to bear that additional call.
        for (int i = 0; i < kPatience && !condition(); ++i) {
            if (i % kPause < 2) InputFeed::Key(KeyCode::E, i % kPause == 0);
            RunFrames();
        }
        // The condition may come true right after a press, so the key is let go here before the
        // caller sends its own input.
        InputFeed::Key(KeyCode::E, false);
        // A failed ASSERT leaves only this helper, and the test goes on. The default argument is
        // evaluated where RunUntil is called, so the message names the line of the waiting step.
        ASSERT_TRUE(condition()) << "in line " << place.line();
    }

    void SkipIntro() {
        InputManagerEx::isNeedSkip = true;
        RunUntil([] { return !GameManager::IsBossIntro; });
    }

    // Also finds a boss whose object is still inactive, which the guide's and the pilot's tests
    // need before the fight. It returns null if there is none, and the callers use the result
    // unchecked.
    static AIActor* FindBoss() {
        for (AIActor* enemy : StaticReferenceManager::AllEnemies)
            if (enemy->healthHaver()->IsBoss()) return enemy;
        return nullptr;
    }

    // Compares the most shots present in any single frame, not the sum. Peaks of 8, 21 and 13 give
    // 21, which passes for a `count` of 20; exactly 20 would fail.
    static void ExpectShots(int frames, size_t count) {
        size_t shots = 0;
        for (int i = 0; i < frames; ++i) {
            RunFrames();
            shots = std::max<size_t>(shots, StaticReferenceManager::AllProjectiles().size());
        }
        EXPECT_GT(shots, count);
    }

    // Takes any GameActor, so it serves for the hero as well as for enemies.
    static void Kill(GameActor* enemy) {
        enemy->healthHaver()->ApplyDamage(10000, {}, "Test", {}, {}, true, nullptr, true);
    }

    void ExpectVictory(TombrelFlags flag) {
        RunUntil([] { return DezavazovivController::Instance()->IsOpen(); });
        EXPECT_TRUE(GameStatsManager::Instance()->GetFlag(flag));
    }

    Ref<PlayerController> player;
};

TEST_F(PastFightTest, GuideMeetsTheDoctorAndHisMachine) {
    Begin("pastguide");
    const Ref boss = FindBoss();
    EXPECT_FALSE(boss->gameObject()->IsActive());
    auto* mirror = FindFirst<PlayerCommentInteractable>();
    player->WarpToPoint(mirror->specRigidbody()->UnitCenter() - Vector2(0, 1.5f));
    RunFrames(10);
    mirror->Interact(player);
    RunUntil([] { return GameManager::IsBossIntro; });
    EXPECT_TRUE(boss->gameObject()->IsActive());
    EXPECT_FALSE(FindObject("FakeBullet(Clone)"));
    const Vector2 place = boss->transform()->Position();
    // Lets the boss rise by 5 units, for at most 600 frames, so that the intro is skipped while it
    // is in the air. It must then be back within half a unit of where it began.
    for (int i = 0; i < 600 && boss->transform()->Position().y < place.y + 5; ++i) RunFrames();
    SkipIntro();
    EXPECT_LT(Vector2::Distance(boss->transform()->Position(), place), 0.5f) << "it doesn't stay in the air";
    ExpectShots(900, 20);

    // Looked up while the fight is still on. No frame runs between the kill and the check, so the
    // doctor has to die in the same call as his machine.
    const Ref doctor = GuidePastController::FindDoctor();
    Kill(boss);
    EXPECT_TRUE(doctor->IsDead());
    ExpectVictory(TombrelFlags::BOSSKILLED_GUIDE_PAST);
}

TEST_F(PastFightTest, PilotFliesAgainstTheCollectors) {
    Begin("pastpilot");
    EXPECT_TRUE(As<PlayerSpaceshipController>(player.Get()));
    const Ref boss = FindBoss();
    EXPECT_FALSE(boss->gameObject()->IsActive());
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    ExpectShots(900, 15);

    // He can't leave the view.
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    const float x = camera->OverridePosition.x;
    // Pushes to the right for 300 frames. Both checks are needed: the ship would also stay visible
    // if the camera simply followed it.
    InputFeed::Key(KeyCode::D, true);
    RunFrames(300);
    InputFeed::Key(KeyCode::D, false);
    EXPECT_TRUE(camera->PointIsVisible(player->CenterPosition()));
    EXPECT_NEAR(camera->OverridePosition.x, x, 0.1f);

    Kill(boss);
    RunUntil([&] { return !boss; });
    ExpectVictory(TombrelFlags::BOSSKILLED_ROGUE_PAST);
}

// The last missiles may still be on their way.
TEST_F(PastFightTest, PilotWinsThoughHisShipBurstsFirst) {
    Begin("pastpilot");
    auto* ship = As<PlayerSpaceshipController>(player.Get());
    ship->Die({});
    RunFrames(60);
    EXPECT_FALSE(ship->gameObject()->IsActive());
    ship->ResurrectFromBossKill();
    // Gives a game over that was already on its way the time to appear, if the rescue failed to
    // stop it.
    RunFrames(300);
    EXPECT_FALSE(GameManager::Instance()->IsGameOver);
}

TEST_F(PastFightTest, TwoFightInTheOpenThenBetweenTablesThenInFire) {
    Begin("pastcoop");
    PlayerController* second = GameManager::Instance()->SecondaryPlayer();
    auto* duel = FindFirst<CoopDuel>();
    // Takes one point of health from the second player, the step that moves the duel on to its
    // next act.
    auto loseThird = [&] { second->healthHaver()->ApplyDamage(1, {}, "Test", {}, {}, true, nullptr, true); };
    // Samples a single point of the ring, 8 units to the right of the middle between the players.
    // For players at (10, 5) and (14, 5) that is (20, 5). It holds only while both stand evenly
    // about the centre.
    auto isRingBurning = [&] {
        constexpr float kRadius = 8;
        const Vector2 middle = (player->CenterPosition() + second->CenterPosition()) / 2;
        return DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(duel->Fire)
            ->IsPositionOnFire(middle + Vector2(kRadius, 0));
    };
    auto colorsOfLights = [] {
        std::vector<Color> colors;
        for (const Light* light : Light::All()) colors.push_back(light->color);
        return colors;
    };
    // Taken before the duel starts. The comparison at the end covers number, order and colour, so
    // a light left over fails it just as a changed one does.
    const std::vector<Color> before = colorsOfLights();
    GameManager::PVP_ENABLED = true;
    duel->Begin(second, player);
    RunFrames(60);
    EXPECT_EQ(duel->CurrentAct(), CoopDuel::InTheOpen);
    EXPECT_TRUE(FindAll<FlippableCover>().empty());

    loseThird();
    RunFrames(200);
    EXPECT_EQ(duel->CurrentAct(), CoopDuel::BetweenTables);
    EXPECT_GE(FindAll<FlippableCover>().size(), 4u);
    EXPECT_FALSE(isRingBurning());

    loseThird();
    RunFrames(300);
    EXPECT_EQ(duel->CurrentAct(), CoopDuel::InTheFire);
    EXPECT_TRUE(isRingBurning());
    EXPECT_FALSE(player->IsOnFire());
    const Vector2 place = player->transform()->Position();
    // 9.5 units up lies beyond the radius of 8, where he has to catch fire. The old place is kept
    // so that he can return before the final blows.
    player->WarpToPoint(place + Vector2(0, 9.5f));
    RunFrames(10);
    EXPECT_TRUE(player->IsOnFire()) << "the ring would close without him, and the duel never end";
    player->WarpToPoint(place);

    // Begin made him immune, and both players must fall here with no frame in between to test a
    // draw.
    player->healthHaver()->PreventAllDamage = false;
    Kill(player);
    loseThird();
    RunFrames(60);
    EXPECT_FALSE(GameManager::Instance()->IsPaused()) << "one of them has won, though both have fallen";
    EXPECT_TRUE(CoopPastController::Winner());
    EXPECT_FALSE(isRingBurning()) << "whoever has won can't burn while he talks";
    EXPECT_FALSE(GameManager::Instance()->Dungeon()->OverrideAmbientLight);
    EXPECT_EQ(colorsOfLights(), before) << "also of the candles, and the fire's own lights are gone";
}

TEST_F(PastFightTest, BulletGoesFromTheOldOneToTheFurnace) {
    using Rooms = BulletPastRoomController::BulletRoomCategory;
    Begin("pastbullet");
    auto director = [](Rooms room) { return BulletPastRoomController::Find(room); };
    auto isIn = [&](Rooms room) {
        return player->CurrentRoom() == GetAbsoluteRoom(XY(director(room)->transform()->Position()));
    };
    const WarpPointHandler* way = director(Rooms::ROOM_A)->ExitWarp;
    EXPECT_FALSE(player->CurrentGun());
    // Waits until the exit is shut before setting off the talk. Otherwise the next wait could take
    // an exit that had not been shut yet for one that was opened again.
    RunUntil([&] { return way->DISABLED_TEMPORARILY; });
    player->WarpToPoint(director(Rooms::ROOM_A)->OldBulletTalkTrigger->UnitCenter());
    RunUntil([&] { return player->CurrentGun() && !way->DISABLED_TEMPORARILY && player->AcceptingAnyInput(); });

    player->WarpToPoint(way->specRigidbody()->UnitCenter() - Vector2(0, 1.5f));
    InputFeed::Key(KeyCode::W, true);
    RunUntil([&] { return isIn(Rooms::ROOM_B); });
    InputFeed::Key(KeyCode::W, false);
    // From here on `way` means the exit of the second room, and the waits below depend on that.
    way = director(Rooms::ROOM_B)->ExitWarp;
    EXPECT_TRUE(way->DISABLED_TEMPORARILY);
    const SpeculativeRigidbody* gate = director(Rooms::ROOM_B)->ThroneRoomDoor;
    const Ref hidden = player->CurrentRoom()->ActiveEnemies().front();
    auto isBehindGate = [&] { return hidden->transform()->Position().y > gate->UnitBottomLeft().y; };
    // Puts one enemy 4 units above the gate's centre, where the hero can't reach him. Reinitialize
    // brings the physics body to the new position, which the transform alone would not do.
    hidden->transform()->SetPosition(gate->UnitCenter() + Vector2(0, 4));
    hidden->specRigidbody()->Reinitialize();
    EXPECT_TRUE(isBehindGate());
    RunUntil([&] { return !isBehindGate(); });  // which opens only with his death
    // The killing is part of the condition and so is repeated before each frame, which also
    // catches enemies who join the room later.
    RunUntil([&] {
        for (AIActor* enemy : player->CurrentRoom()->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
            if (enemy && enemy->healthHaver()->IsAlive()) Kill(enemy);
        return !way->DISABLED_TEMPORARILY;
    });
    // The gate gives way before he does.
    player->WarpToPoint(director(Rooms::ROOM_B)->ThroneRoomDoorTrigger->UnitCenter() - Vector2(0, 2));
    InputFeed::Key(KeyCode::W, true);
    RunUntil([&] { return isIn(Rooms::ROOM_C); });
    InputFeed::Key(KeyCode::W, false);
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    Ref<AIActor> boss;
    for (AIActor* enemy : player->CurrentRoom()->GetActiveEnemies(RoomHandler::ActiveEnemyType::All)) boss = enemy;
    ASSERT_TRUE(boss);
    ExpectShots(900, 20);
    Kill(boss);
    EXPECT_TRUE(boss->healthHaver()->IsAlive()) << "only his own shots hurt him";
    // The old one's present sends them back.
    RunUntil([&] {
        // Fire is let go on each pass and pressed only when a reflectable shot of the boss is
        // closer than 2.5 units: at 2 he strikes, at 3 he waits. If several qualify, the last in
        // the list decides both aim and trigger.
        player->forceFire = player->forceFireDown = false;
        for (const Projectile* shot : StaticReferenceManager::AllProjectiles()) {
            if (!shot || !shot->IsReflectedBySword || shot->Owner() != boss) continue;
            player->forceAimPoint = XY(shot->transform()->Position());
            player->forceFire = player->forceFireDown =
                Vector2::Distance(*player->forceAimPoint, player->CenterPosition()) < 2.5f;
        }
        return !boss || boss->healthHaver()->IsDead();
    });
    // The forced input would otherwise stay on and disturb the walk to the next room.
    player->forceFire = player->forceFireDown = false;
    player->forceAimPoint.reset();
    RunUntil([&] { return !director(Rooms::ROOM_C)->VirereFloorChunk->renderer()->IsEnabled(); });
    player->WarpToPoint(director(Rooms::ROOM_C)->VirereFlightCollider->UnitCenter());
    RunUntil([&] { return isIn(Rooms::ROOM_D); });

    // This intro is allowed to play out. Waiting for its start first matters, because the second
    // condition is already true before it begins.
    RunUntil([] { return GameManager::IsBossIntro; });
    RunUntil([] { return !GameManager::IsBossIntro; });
    for (AIActor* enemy : player->CurrentRoom()->GetActiveEnemies(RoomHandler::ActiveEnemyType::All)) boss = enemy;
    ExpectShots(1200, 5);
    Kill(boss);
    RunUntil([] { return DezavazovivController::Instance()->IsOpen(); });
    EXPECT_TRUE(GameStatsManager::Instance()->GetCharacterSpecificFlag(CharacterSpecificTombrelFlags::KILLED_PAST));
}

// Each answers with his own button.
TEST_F(PastFightTest, TwoPlayersFightForAChair) {
    std::string presses;
    // Writes one press for every 30 frames, "0 pad Action1", "30 pad Action1" and so on, enough
    // for the 20000 frames that a single wait can last.
    for (int frame = 0; frame < 20000; frame += 30) presses += Format("{0} pad Action1\n", frame);
    std::istringstream text(presses);
    InputScript secondPlayer(text, "second player");
    Begin("pastcoop");
    // Advance stands first in the condition so that the script moves on at each check, whether or
    // not the duel is open yet.
    RunUntil([&] { return secondPlayer.Advance() && GameManager::PVP_ENABLED; });
    PlayerController* loser = GameManager::Instance()->SecondaryPlayer();
    ASSERT_TRUE(loser);
    player->WarpToPoint(loser->CenterPosition() - Vector2(2, 0.5f));  // shots that fly in waves might go over him
    // Aims at the middle of the right edge, (1920, 540) on a 1920 by 1080 display, since the loser
    // stands two units to the right.
    InputFeed::MoveMouse({static_cast<float>(Display::Width()), static_cast<float>(Display::Height()) / 2});
    InputFeed::MouseButton(0, true);
    // The script is not advanced here, so the second player gets no new presses from it while he
    // is being shot at.
    RunUntil([&] { return loser->healthHaver()->IsDead(); });
    InputFeed::MouseButton(0, false);
    RunUntil([&] { return secondPlayer.Advance() && DezavazovivController::Instance()->IsOpen(); });
    EXPECT_EQ(CoopPastController::Winner(), player.Get());
    EXPECT_TRUE(GameStatsManager::Instance()->GetCharacterSpecificFlag(PlayableCharacters::CoopCultist,
                                                                       CharacterSpecificTombrelFlags::KILLED_PAST));
}
