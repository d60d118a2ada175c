/*
 * Drives a hero with a simulated pad and checks where he aims: along the right stick, at a target
 * in his room, or the way he walks. The fixture puts its own ship in the place of the level's
 * player, and targets join by being entered in the room's list. Input and targets take effect only
 * when frames run, so each test changes something, runs frames and then reads the aim; the numbers
 * of frames bound how long an aim is held.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/HealthHaver.h"
#include "core/OrvikTime.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "input/AutoAimTarget.h"
#include "input/SettingData.h"
#include "input/SettingService.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerSpaceshipController.h"
#include "player/PlayerStats.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"

// Aims without a gun.
class AimingShip : public PlayerSpaceshipController {
public:
    // These overrides call PlayerController directly and so pass over what
    // PlayerSpaceshipController does in the same places. The tests thereby see the common aiming.
    void WhenStarted() override { PlayerController::WhenStarted(); }
    void EachFrame() override { PlayerController::EachFrame(); }
    std::string GetBaseAnimationName(Vector2, float, bool, bool) override { return "idle"; }

protected:
    Vector2 HandlePlayerInput() override { return PlayerController::HandlePlayerInput(); }
};
CLASS(AimingShip, PlayerSpaceshipController);

namespace {
// Drifts by itself.
class Balloon : public AutoAimTarget {
public:
    Vector2 velocity;
    // Stands for being alive: a test clears it to make the target invalid while the object stays.
    bool isThere = true;

    void WhenStarted() override {}
    bool IsValid() const override { return isThere; }
    Vector2 AimCenter() const override { return transform()->Position(); }
    Vector2 Velocity() const override { return velocity; }
};
}  // namespace
CLASS(Balloon, AutoAimTarget);

namespace {
class AimingTest : public testing::Test {
protected:
    AimingTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames();
        manager = GameManager::Instance();
        // The level brings its own player, who must be gone before the ship is made with the same
        // PlayerIDX of 0.
        manager->PrimaryPlayer()->gameObject()->DestroyNow();
        ship = GameObject::Instantiate(LoadTemplate(R"(
position: [12, 8]
components:
  - SpeculativeRigidbody:
      PixelColliders:
        - {CollisionLayer: PlayerHitBox, ColliderGenerationMode: Manual, ManualWidth: 16, ManualHeight: 16}
  - HealthHaver
  - PlayerStats: {}
  - AimingShip: {PlayerIDX: 0, stats: ., gunAttachPoint: ./Gun, HasShadow: false}
children:
  - name: PlayerSprite
    components:
      - spkSprite: {collection: "orvik_resources_001:Characters/Hero", spriteName: idle_001}
      - spkSpriteAnimator: {library: "orvik_resources_001:Characters/Hero", defaultClip: idle}
  - {name: Gun, position: [0.5, 0.5]}
)"))
                   ->GetComponent<PlayerController>();
        room = manager->Dungeon()->data->Entrance;
        ship->ForceChangeRoom(room);
        InputManager::Attach(pad);
        RunFrames(2);
        // Every test starts out aiming to the right, which some rely on as the aim that must not
        // change.
        Push({1, 0});
    }
    // The input manager outlasts the test, so the pad has to be taken out again.
    ~AimingTest() override { InputManager::Detach(pad); }

    void Push(Vector2 direction) {
        pad->SetStick(InputStick::Right, direction);
        RunFrames();
    }
    // The distance counts from the ship's centre, as in Aim(), so an aim at a resting target
    // equals the distance it was given.
    Balloon* AddTarget(Vector2 distance) {
        auto* target = GameObject::Create("Balloon")->AddComponent<Balloon>();
        target->transform()->SetPosition(ship->CenterPosition() + distance);
        room->autoAimTargets.push_back(target);
        return target;
    }
    Vector2 Aim() const { return ship->CurAimPoint - ship->CenterPosition(); }

    Ref<InputDevice> pad = New<InputDevice>("pad");
    GameManager* manager;
    PlayerController* ship;
    RoomHandler* room;
};

TEST_F(AimingTest, FollowsTheStickAndRemembersIt) {
    EXPECT_EQ(Aim().Normalized(), Vector2(1, 0));
    Push({0, 1});
    Push({0, 0});
    EXPECT_EQ(Aim().Normalized(), Vector2(0, 1));
    EXPECT_NEAR(ship->CurrentGunAngle(), 90, 0.01f);
}

TEST_F(AimingTest, IsDrawnToTheNearestAndLeavesItSlowly) {
    Push({0, 0});
    AddTarget({0, 4});
    RunFrames();
    EXPECT_EQ(Aim(), Vector2(0, 4));
    Balloon* nearer = AddTarget({-3, 0});
    // The old target is kept for at least 25 frames though the new one is nearer, 3 units against
    // 4; after 35 the aim has changed.
    RunFrames(25);
    EXPECT_EQ(Aim(), Vector2(0, 4));
    RunFrames(10);
    EXPECT_EQ(Aim(), Vector2(-3, 0));
    nearer->isThere = false;
    RunFrames();
    EXPECT_EQ(Aim(), Vector2(0, 4));  // at once: nobody fires at the dead
}

TEST_F(AimingTest, RestsForAMomentWhereTheLastOneFell) {
    Push({0, 0});
    Balloon* last = AddTarget({0, 4});
    RunFrames(40);
    last->isThere = false;
    pad->SetStick(InputStick::Left, {1, 0});
    for (int frame = 0; frame < 25; ++frame) {
        RunFrames();
        // The remembered place stays behind while he walks to the right, so the angle drifts and
        // needs the wide tolerance.
        EXPECT_NEAR(ship->CurrentGunAngle(), 90, 15) << frame;  // he walks past the place
    }
    RunFrames(10);
    EXPECT_NEAR(ship->CurrentGunAngle(), 0, 1);
}

// A shot that is pressed then goes where he aims, too.
TEST_F(AimingTest, GoesOnInTheHaltOfAHit) {
    // The multiplier is kept under the ship's object, and the same key takes it off at the end.
    OrvikTime::SetTimeScaleMultiplier(0, ship->gameObject());
    RunFrames();
    Push({0, 1});
    RunFrames();
    EXPECT_NEAR(ship->CurrentGunAngle(), 90, 1);
    OrvikTime::ClearMultiplier(ship->gameObject());
}

TEST_F(AimingTest, WhoeverWalksLooksThereHoweverSlowlyHeWalks) {
    Push({0, 0});
    pad->SetStick(InputStick::Left, {-0.45f, 0});
    RunFrames(10);
    // Left may come out as 180 or as -180.
    EXPECT_NEAR(std::abs(ship->CurrentGunAngle()), 180, 1);
}

TEST_F(AimingTest, AStickThatSwingsBackTurnsNobodyRound) {
    Push({0, 0});
    // One value per frame: the released stick swings past its centre for two frames before it
    // rests. The aim must stay to the right.
    for (const float x : {1.0f, 1.0f, 0.6f, -0.35f, -0.25f, 0.0f}) {
        pad->SetStick(InputStick::Left, {x, 0});
        RunFrames();
    }
    RunFrames(5);
    EXPECT_NEAR(ship->CurrentGunAngle(), 0, 1);
}

TEST_F(AimingTest, WallsProtectWhatIsBehindThem) {
    Push({0, 0});
    ship->transform()->SetPosition({9, 3.5f});  // east of a pillar
    // The transform was moved by hand, so the body has to take over the new place before sight is
    // judged from it.
    ship->specRigidbody()->Reinitialize();
    AddTarget({-5, 0});
    RunFrames();
    EXPECT_EQ(Aim().Normalized(), Vector2(1, 0));
    // This target is farther away than the hidden one, 6 units against 5, and is chosen because
    // nothing stands between.
    AddTarget({0, 6});
    RunFrames(31);
    EXPECT_EQ(Aim(), Vector2(0, 6));
}

TEST_F(AimingTest, APadsStickLeadsAtOnceThoughAnEnemyIsNearer) {
    SettingService::Instnace()->SettingData()->IsPushAutoAim = false;  // only says how fingers aim
    AddTarget({0, -4});
    // Without the stick he turns to the target below; the next push has to win within its own
    // frame.
    Push({0, 0});
    Push({0.6f, 0.6f});
    EXPECT_NEAR(Mathf::DeltaAngle(ship->CurrentGunAngle(), 45), 0, 1);
    room->autoAimTargets.clear();
    Push({0, 0});  // what he had aimed at before is forgotten
    EXPECT_NEAR(Mathf::DeltaAngle(ship->CurrentGunAngle(), 45), 0, 1);
}
}  // namespace
