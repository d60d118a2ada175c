/*
 * Drives a player through a loaded test level by feeding key and mouse states, running frames and
 * then comparing positions, flags and counters with expected numbers. googletest builds a new
 * fixture for each test, which loads the level and fetches the player and his physics body before
 * the test's code starts. Input and engine calls mostly show their effect after some frames, so
 * the order of press, run, release and check is part of what is tested. Frame counts are turned
 * into time at 60 frames a second unless a test sets another rate. Where a test moves a transform
 * directly, it calls Reinitialize on the body next, so that physics goes on from the new place.
 */
#include "player/PlayerController.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/beams/BeamController.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "engine/gfx/Renderer.h"
#include "engine/input/Input.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "items/passive/BlinkPassiveItem.h"
#include "items/passive/RollChangingItem.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "view/camera/PlaceInView.h"
#include "world/traps/SlideSurface.h"

// Does nothing by itself.
class StillEnemy : public AIActor {
public:
    // These two overrides call GameActor's versions directly and so pass over AIActor's, while the
    // empty EachFrame leaves out its work per frame. What remains is an actor with a type, a body
    // and health, but no behaviour that could disturb a measurement.
    void WhenCreated() override { GameActor::WhenCreated(); }
    void WhenStarted() override { GameActor::WhenStarted(); }
    void EachFrame() override {}
};
CLASS(StillEnemy, AIActor);

namespace {
class PlayerControllerTest : public testing::Test {
protected:
    // The order matters: the player comes out of the loaded level, so the pointers can be fetched
    // only after it has been instantiated and has run.
    PlayerControllerTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(5);  // nothing moves in the first ones
        player = GameManager::Instance()->PrimaryPlayer();
        body = player->specRigidbody();
    }
    // Presses the keys together, so two of them make a diagonal. No frame runs after the release;
    // the game notices it in the next frames that the caller runs, and what is read right after
    // Hold is the state of the last frame with the keys down.
    static void Hold(std::initializer_list<KeyCode> keys, int frames) {
        for (KeyCode key : keys) InputFeed::Key(key, true);
        RunFrames(frames);
        for (KeyCode key : keys) InputFeed::Key(key, false);
    }
    // Button 1 is down for a single frame. The release is noticed in the frames that follow, so
    // two calls need a frame between them to count as two presses.
    static void PressRoll() {
        InputFeed::MouseButton(1, true);
        RunFrames();
        InputFeed::MouseButton(1, false);
    }
    // Runs the game until the roll is over and returns how many frames that took, or 0 if he isn't
    // rolling. The bound of 1000 turns a roll that never ends into a failed expectation instead of
    // a hanging test.
    int CountRollFrames() const {
        int frames = 0;
        for (; player->IsRizovOriving() && frames < 1000; ++frames) RunFrames();
        return frames;
    }

    // Both belong to the loaded level, not to the fixture, which neither deletes nor replaces
    // them.
    PlayerController* player;
    SpeculativeRigidbody* body;
};

TEST_F(PlayerControllerTest, WalksUpToWallsAndAlongThem) {
    Vector2 start = body->UnitCenter();
    Hold({KeyCode::D}, 30);
    // 30 frames are half a second, so 3.5 units mean a walking speed of 7 units a second. The
    // tolerance is a sixteenth of a unit, one pixel.
    EXPECT_NEAR(body->UnitCenter().x - start.x, 3.5f, 1 / 16.0f);
    Hold({KeyCode::A}, 200);
    // 200 frames would carry him over 23 units, so the wall whose face lies at x = 1 must have
    // stopped him. The comparison is exact: he may neither overlap the wall nor keep a gap.
    EXPECT_EQ(body->UnitLeft(), 1);
    start = body->UnitCenter();
    Hold({KeyCode::A, KeyCode::S}, 30);
    EXPECT_EQ(body->UnitLeft(), 1);
    // Pushing into the wall costs no speed along it. He covers the full 3.5 units downwards, not
    // the 2.5 or so that would be left of a diagonal step.
    EXPECT_NEAR(start.y - body->UnitCenter().y, 3.5f, 1 / 16.0f);
}

TEST_F(PlayerControllerTest, SlipsPastCornersOnWhichItWouldCatch) {
    constexpr float kPillar = 6, kPillarEnd = 8;
    // Takes the place for the lower left corner of the body. The transform lies elsewhere, so it
    // is shifted by the difference between the wanted and the present corner instead of being set
    // outright.
    auto putAt = [&](float left, float bottom) {
        const Vector2 way = Vector2(left, bottom) - Vector2(body->UnitLeft(), body->UnitBottom());
        body->transform()->SetPosition(body->transform()->Position() + Vector3(way));
        body->Reinitialize();
    };
    // Measures the upper side of the pillar instead of assuming it: he starts above it, walks down
    // for a second and stops where it holds him. The assertion after it makes sure that he has
    // moved at all.
    putAt(kPillar + 0.5f, 9);
    Hold({KeyCode::S}, 60);
    const float top = body->UnitBottom();
    ASSERT_LT(top, 9);
    struct Case {
        int overlap;  // pixels
        CellType behind;
        bool passes;
    };
    // He comes from the right with his lower edge a little below the pillar's top. With 3 pixels
    // of overlap (0.19 units) he is lifted over the corner, with 8 (half a unit) he stays caught,
    // and with 3 he also stays if the cells he would be led into are a pit.
    for (const Case& each : {Case{3, CellType::FLOOR, true}, {8, CellType::FLOOR, false}, {3, CellType::PIT, false}}) {
        // Column 7 lies within the pillar, which spans x = 6 to 8. The type is written anew for
        // each case, so the pit of one case doesn't leak into another.
        for (const int y : {7, 8, 9}) DungeonData::Current()->GetCellSafe(7, y)->type = each.behind;
        putAt(kPillarEnd + 1, top - PhysicsEngine::PixelToUnit(each.overlap));
        Hold({KeyCode::A}, 30);
        EXPECT_EQ(body->UnitLeft() < kPillarEnd, each.passes) << each.overlap << " " << ToText(each.behind);
        EXPECT_FALSE(player->IsFalling());
    }
}

// The upper wall of a doorway to the side reaches down to where his soles look clear of it.
TEST_F(PlayerControllerTest, SlipsIntoDoorwaysBelowTheirUpperWall) {
    constexpr float kPillar = 6, kPillarEnd = 8;
    const auto putAt = [&](float left, float bottom) {
        const Vector2 way = Vector2(left, bottom) - Vector2(body->UnitLeft(), body->UnitBottom());
        body->transform()->SetPosition(body->transform()->Position() + Vector3(way));
        body->Reinitialize();
    };
    // The same measurement from below: he walks up until the pillar's underside stops him, and the
    // top of his body then gives the height of that underside.
    putAt(kPillar + 0.5f, 2);
    Hold({KeyCode::W}, 60);
    const float foot = body->UnitTop();
    ASSERT_LT(foot, 9);
    for (const bool isDoorway : {false, true}) {
        // The geometry is the same in both rounds; the mark on the cells alone decides. An
        // ordinary wall must go on stopping him.
        for (int y = 0; y < 9; ++y) DungeonData::Current()->GetCellSafe(7, y)->isExitCell = isDoorway;
        // His lower edge is now level with the pillar's underside, so the whole height of his body
        // is beside the wall. That is far more than the few pixels by which he slips past an
        // ordinary corner.
        putAt(kPillarEnd + 1, foot);
        Hold({KeyCode::A}, 30);
        EXPECT_EQ(body->UnitLeft() < kPillarEnd, isDoorway);
    }
}

// Nobody sticks at the hole on the way to the gate, wherever he walks straight up to it. It is mended little by little.
TEST_F(PlayerControllerTest, SlipsPastTheHoleInTheHall) {
    constexpr float kMiddle = 30;
    Foyer::DoIntroSequence = false;
    // An upper bound for the first stage. Later it holds the result of the stage before, so each
    // stage must lead him less far aside than the last.
    float lastWay = 3;
    for (const int attempts : {0, 4, 5}) {
        SCOPED_TRACE(attempts);
        // Both the number and the flag are set before the floor is instantiated, so that it finds
        // them when it starts. The flag is set in the last round only.
        GameStatsManager::Instance()->SetStat(TrackedStats::NUMBER_ATTEMPTS, static_cast<float>(attempts));
        GameStatsManager::Instance()->SetFlag(TombrelFlags::ZORUVEZADE_UNLOCKED, attempts == 5);
        GameObject* floor = GameObject::Instantiate(OrvikResources::Load("foyer_001:MendedFloor"), Vector3(kMiddle, 8));
        RunFrames(5);
        float longestWay = 0;
        // Tries 49 starting points, one pixel apart, from 1.5 units left of the middle to 1.5
        // units right of it. A place where he sticks may be a single pixel wide.
        for (int pixels = -24; pixels <= 24; ++pixels) {
            const Vector2 below(kMiddle + PhysicsEngine::PixelToUnit(pixels), 6);
            body->transform()->SetPosition(body->transform()->Position() + Vector3(below - body->UnitCenter()));
            body->Reinitialize();
            Hold({KeyCode::W}, 60);
            EXPECT_GT(body->UnitBottom(), 9) << pixels;
            // Keeps the largest sideways shift of this stage. It is how far he had to be led round
            // the hole while he held nothing but the key for up.
            longestWay = std::max(longestWay, std::abs(body->UnitCenter().x - below.x));
        }
        EXPECT_LT(longestWay, lastWay);
        lastWay = longestWay;
        // Gone at once, not at the end of a frame, so that two floors never lie on each other when
        // the next round creates its own.
        floor->DestroyNow();
    }
    // In the last stage he walks straight up from each of the starting points.
    EXPECT_EQ(lastWay, 0);
}

TEST_F(PlayerControllerTest, RollsAsFarWhateverTheFramesLast) {
    for (float timeScale : {1.0f, 0.3f, 3.0f}) {
        Time::SetTimeScale(timeScale);
        Vector2 start = body->UnitCenter();
        // The length of 3 must not matter: below, the distance is expected to be that of the
        // roll's stats, not three times as much.
        ASSERT_TRUE(player->StartBrindlecrest({-3, 0}));  // as it is given
        EXPECT_FALSE(player->healthHaver()->IsVulnerable());
        // Converts frames into game time. At a scale of 3 each frame lasts 0.05 seconds, at 0.3
        // only 0.005, so the tolerance of about two frames is scaled as well.
        float seconds = static_cast<float>(CountRollFrames()) / 60 * timeScale;
        EXPECT_NEAR(seconds, player->rollStats.time, 2.1f * timeScale / 60);
        EXPECT_NEAR(start.x - body->UnitCenter().x, player->rollStats.distance, 1 / 16.0f) << timeScale;
        EXPECT_TRUE(player->healthHaver()->IsVulnerable());
        // Rolls back to the right, so the next time scale starts from about the same place and not
        // closer to a wall.
        ASSERT_TRUE(player->StartBrindlecrest({1, 0}));
        CountRollFrames();
    }
}

// By which one finds it among bullets and flames.
TEST_F(PlayerControllerTest, HasARimWhileItRolls) {
    const Renderer* rim = player->sprite()->transform()->Find("Rim")->GetComponent<Renderer>();
    EXPECT_FALSE(rim->IsEnabled());
    ASSERT_TRUE(player->StartBrindlecrest({1, 0}));
    RunFrames(5);
    EXPECT_TRUE(rim->IsEnabled());
    // Hiding the player must hide the rim too, even in the middle of a roll. The renderer is
    // switched back under the same reason, \"test\".
    player->ToggleRenderer(false, "test");
    RunFrames(2);
    EXPECT_FALSE(rim->IsEnabled());
    player->ToggleRenderer(true, "test");
    CountRollFrames();
    RunFrames(20);
    EXPECT_FALSE(rim->IsEnabled()) << "in peace nobody needs it";
}

TEST_F(PlayerControllerTest, RollsWhereItWalksOrWillInAMoment) {
    // The press comes before any direction. Four frames later he still stands, but the press is
    // remembered, and the key for right then turns it into a roll.
    PressRoll();
    RunFrames(3);
    EXPECT_FALSE(player->IsRizovOriving());
    InputFeed::Key(KeyCode::D, true);
    RunFrames(2);
    EXPECT_TRUE(player->IsRizovOriving());
    EXPECT_EQ(player->lockedBrindlecrestDirection, Vector2(1, 0));
    InputFeed::Key(KeyCode::D, false);
    CountRollFrames();
    RunFrames(10);

    // The counterpart: after 21 frames the press has lapsed, and walking off must not start a
    // roll. A new press with the key already down then works within its own frame.
    PressRoll();
    RunFrames(20);  // the press is spent
    InputFeed::Key(KeyCode::W, true);
    RunFrames(2);
    EXPECT_FALSE(player->IsRizovOriving());
    PressRoll();
    EXPECT_TRUE(player->IsRizovOriving());
    EXPECT_EQ(player->lockedBrindlecrestDirection, Vector2(0, 1));
}

// Another direction counts if it follows at once; whoever has stood for a while stays where he is.
TEST_F(PlayerControllerTest, RollsOnWhereItWasWalkingWhenTheKeyIsLetGoFirst) {
    struct Case {
        int framesBetween;
        std::optional<KeyCode> next;
        Vector2 direction;
    };
    // An empty direction means that no roll is expected. One frame after letting go he still rolls
    // right; if W follows the press by a frame, W wins; after 10 frames of standing the old
    // direction no longer counts.
    for (const Case& each : {Case{1, {}, {1, 0}}, {1, KeyCode::W, {0, 1}}, {10, {}, {}}}) {
        Hold({KeyCode::D}, 10);
        RunFrames(each.framesBetween);
        PressRoll();
        if (each.next) InputFeed::Key(*each.next, true);
        // Leaves time for a press that still waits for a direction. The roll needn't have begun in
        // the frame of the press.
        RunFrames(7);
        if (each.next) InputFeed::Key(*each.next, false);
        EXPECT_EQ(player->IsRizovOriving(), each.direction != Vector2()) << each.framesBetween;
        if (player->IsRizovOriving()) EXPECT_EQ(player->lockedBrindlecrestDirection, each.direction);
        CountRollFrames();
        RunFrames(30);
    }
}

TEST_F(PlayerControllerTest, RollsOnWhenItPressesAgainInARollWhoseKeyIsLetGo) {
    // Taken from the modified time, so that the timing below follows the player's stats. The
    // division by frames assumes 60 a second.
    const int rollFrames = static_cast<int>(player->rollStats.GetModifiedTime(player) * 60);
    struct Case {
        KeyCode before, after;  // the second press
        Vector2 direction;
    };
    // The key pressed after the second press beats the one held during it, and that one beats the
    // direction of the first roll. With neither, he goes on to the left.
    for (const Case& each : {Case{KeyCode::None, KeyCode::None, {-1, 0}},
                             {KeyCode::None, KeyCode::W, {0, 1}},
                             {KeyCode::W, KeyCode::None, {0, 1}},
                             {KeyCode::W, KeyCode::D, {1, 0}}}) {
        InputFeed::Key(KeyCode::A, true);
        PressRoll();
        RunFrames(3);
        InputFeed::Key(KeyCode::A, false);
        // Places the second press late in the first roll: 1 + 3 + (rollFrames - 15) + 2 + 1 comes
        // to 8 frames before its end. Changing one of these waits shifts the press, perhaps out of
        // the roll.
        RunFrames(rollFrames - 15);
        if (each.before != KeyCode::None) InputFeed::Key(each.before, true);
        RunFrames(2);
        PressRoll();
        if (each.before != KeyCode::None) InputFeed::Key(each.before, false);
        if (each.after != KeyCode::None) InputFeed::Key(each.after, true);
        const int frames = CountRollFrames();
        // What is left of the first roll plus a full second one is more than one roll's length and
        // less than two. A press that is lost fails the lower bound, one that counts twice the
        // upper.
        EXPECT_GT(frames, rollFrames);
        EXPECT_LT(frames, 2 * rollFrames) << "one roll for each press";
        EXPECT_EQ(player->lockedBrindlecrestDirection, each.direction);
        if (each.after != KeyCode::None) InputFeed::Key(each.after, false);
        RunFrames(30);
    }
}

// Once, however often he has pressed.
TEST_F(PlayerControllerTest, FiresAfterTheRollOrReloadInWhichHePressed) {
    // Static because the handler is a lambda turned into a plain function pointer, which can
    // capture nothing. It outlives the test, hence the explicit reset.
    static int s_shots;
    s_shots = 0;
    player->CurrentGun()->OnPostFired.Add<+[](PlayerController*, Gun*) { ++s_shots; }>();
    ASSERT_TRUE(player->StartBrindlecrest({-1, 0}));
    // Three clicks of 4 frames each, 12 frames in all, which must fit into the roll; the
    // expectation after the loop checks that they did.
    for (int i = 0; i < 3; ++i)
        for (const bool isDown : {true, false}) {
            InputFeed::MouseButton(0, isDown);
            RunFrames(2);
        }
    EXPECT_TRUE(player->IsRizovOriving());
    CountRollFrames();
    RunFrames(60);
    EXPECT_EQ(s_shots, 1);

    Gun* gun = player->CurrentGun();
    ASSERT_TRUE(gun->Reload());
    // Waits until 8 frames before the reload ends. The click takes 4 of them, so it falls wholly
    // into the reload, and the shot must come by itself afterwards.
    RunFrames(static_cast<int>(gun->AdjustedReloadTime() * 60) - 8);
    for (const bool isDown : {true, false}) {
        InputFeed::MouseButton(0, isDown);
        RunFrames(2);
    }
    EXPECT_TRUE(gun->IsReloading());
    RunFrames(30);
    // One shot from the roll and one from the reload.
    EXPECT_EQ(s_shots, 2);
}

TEST_F(PlayerControllerTest, HisSecondGunAnswersAPressOnceWhileTheFirstIsLoaded) {
    constexpr int kHearthpipe = 1001, kBeaconet = 1004;
    static int s_shots;
    while (player->inventory->AllGuns().size() > 1) player->inventory->DestroyGun(player->inventory->AllGuns().back());
    for (const int id : {kHearthpipe, kBeaconet}) {
        s_shots = 0;
        Gun* first = player->CurrentGun();
        // Uses up a round first, so that the reload further down has something to refill.
        ASSERT_EQ(first->Attack(), GunAttackResult::Success);
        first->CeaseAttack();
        Gun* second = player->inventory->AddGunToInventory(As<Gun>(PickupObjectDatabase::GetById(id)));
        player->inventory->SetDualWielding(true, "test");
        // Slot 0 in the main hand puts the added gun into the other one, which the assertion
        // confirms before anything is counted.
        player->inventory->ChangeGun(0);
        ASSERT_EQ(player->CurrentSecondaryGun(), second);
        second->OnPostFired.Add<+[](PlayerController*, Gun*) { ++s_shots; }>();
        RunFrames(30);
        ASSERT_TRUE(first->Reload());
        InputFeed::MouseButton(0, true);
        RunFrames(2);
        // The first kind of gun gets a short press and must fire once. The second kind gets its
        // trigger held, since its beam is looked for while the button is still down.
        if (id == kHearthpipe) InputFeed::MouseButton(0, false);
        RunFrames(20);
        EXPECT_TRUE(first->IsReloading());
        if (id == kHearthpipe) EXPECT_EQ(s_shots, 1);
        if (id == kBeaconet) EXPECT_EQ(FindAll<BeamController>().size(), 1u);
        InputFeed::MouseButton(0, false);
        RunFrames(90);
        EXPECT_TRUE(FindAll<BeamController>().empty());
        // Undoes the setup so that the next round again starts with a single gun; otherwise the
        // gun of this round could end up in the other hand.
        player->inventory->SetDualWielding(false, "test");
        player->inventory->DestroyGun(second);
        RunFrames();
    }
}

TEST_F(PlayerControllerTest, UsesTheBlankThatHePressedWhileTimeStoodStill) {
    player->SetBlanks(2);
    Time::SetTimeScale(0);
    // The key goes down and up again while the time scale is 0. The press must outlast both the
    // stop and the release, and be spent once when time runs again.
    InputFeed::Key(KeyCode::Q, true);
    RunFrames(4);
    InputFeed::Key(KeyCode::Q, false);
    EXPECT_EQ(player->Blanks(), 2);
    Time::SetTimeScale(1);
    RunFrames(4);
    EXPECT_EQ(player->Blanks(), 1);
}

TEST_F(PlayerControllerTest, KeepsHisChargeWhenHeIsHitAndFiresWhenHeLetsGo) {
    constexpr int kSlingshot = 2073;
    Gun* gun = player->inventory->AddGunToInventory(As<Gun>(PickupObjectDatabase::GetById(kSlingshot)), true);
    // Read before the trigger is pulled: charging costs nothing, and the round is spent when he
    // lets go.
    const int ammo = gun->CurrentAmmo();
    RunFrames(30);
    InputFeed::MouseButton(0, true);
    RunFrames(90);
    player->healthHaver()->ApplyDamage(0.5f, {}, "a test");
    RunFrames(10);
    EXPECT_TRUE(gun->IsCharging());
    EXPECT_EQ(gun->CurrentAmmo(), ammo);
    InputFeed::MouseButton(0, false);
    RunFrames(10);
    EXPECT_EQ(gun->CurrentAmmo(), ammo - 1);
}

TEST_F(PlayerControllerTest, BootsAllowASecondRollInTheAir) {
    // Without boots first, because the flag is raised and never lowered again here.
    for (bool hasBoots : {false, true}) {
        if (hasBoots) PassiveItem::IncrementFlag(player, ClassInfoOf<PegasusBootsItem>);
        ASSERT_TRUE(player->StartBrindlecrest({1, 0}));
        RunFrames(5);
        EXPECT_EQ(player->StartBrindlecrest({-1, 0}), hasBoots);
        RunFrames(5);
        // Refused in both rounds: without boots he is still in his first roll, with them he has
        // used up the second.
        EXPECT_FALSE(player->StartBrindlecrest({1, 0}));
        CountRollFrames();
    }
}

TEST_F(PlayerControllerTest, LandsBeforePitsButNotInTheMiddle) {
    constexpr float kPit = 17;
    // Starts a roll to the right from the given place and returns how far his right side has come
    // when the roll ends, he falls, or 60 frames have passed. The transform is set one unit left
    // of the value given.
    auto rollFrom = [&](float feet) {
        player->transform()->SetPosition({feet - 1, 8.5f});
        body->Reinitialize();
        player->StartBrindlecrest({1, 0});
        for (int i = 0; i < 60 && player->IsRizovOriving() && !player->IsFalling(); ++i) RunFrames();
        return body->UnitRight();
    };
    // The pit begins at x = 17. From 5 units before it the roll is cut short with his right side
    // at the edge; from 3 units it carries him more than a unit beyond, and he falls. The falling
    // case comes last because it leaves him unfit for another roll.
    EXPECT_NEAR(rollFrom(kPit - 5), kPit, 1 / 16.0f);
    EXPECT_FALSE(player->IsFalling());
    EXPECT_GT(rollFrom(kPit - 3), kPit + 1);
    EXPECT_TRUE(player->IsFalling());
}

TEST_F(PlayerControllerTest, FallsIntoPitsAndComesBack) {
    float health = player->healthHaver()->GetCurrentHealth();
    InputFeed::Key(KeyCode::D, true);
    for (int i = 0; i < 100 && !player->IsFalling(); ++i) RunFrames();
    ASSERT_TRUE(player->IsFalling());
    EXPECT_GT(body->UnitLeft(), 17);  // well past the edge
    // Let go during the fall, so that he doesn't walk on when he is back.
    InputFeed::Key(KeyCode::D, false);
    const float edge = PlaceInView(*player).y;
    RunFrames(60);
    EXPECT_NEAR(PlaceInView(*player).y, edge, 0.1f) << "the picture doesn't sink with him";
    RunFrames(30);
    EXPECT_TRUE(FindObject("thrown out player")) << "one sees him on his way back";
    // Waits for the moment in which the fall costs him health. At that moment he must already be
    // back before the edge, though he doesn't obey yet.
    for (int i = 0; i < 200 && player->healthHaver()->GetCurrentHealth() == health; ++i) RunFrames();
    EXPECT_LT(body->UnitRight(), 17.1f) << "what he loses by it lies where he can reach it";
    EXPECT_FALSE(player->AcceptingAnyInput());
    RunFrames(180);
    EXPECT_FALSE(FindObject("thrown out player"));
    EXPECT_FALSE(player->IsFalling());
    EXPECT_TRUE(player->AcceptingAnyInput());
    EXPECT_LT(body->UnitRight(), 17.1f);
    // Half a unit of health, taken once for the whole fall.
    EXPECT_EQ(player->healthHaver()->GetCurrentHealth(), health - 0.5f);
    EXPECT_TRUE(body->CollideWithTileMap);
}

TEST_F(PlayerControllerTest, FallsOnlyOnceByOnePress) {
    const auto waitForFall = [this](int frames) {
        for (int i = 0; i < frames && !player->IsFalling(); ++i) RunFrames();
        return player->IsFalling();
    };
    InputFeed::Key(KeyCode::D, true);
    ASSERT_TRUE(waitForFall(100));
    for (int i = 0; i < 400 && !player->AcceptingAnyInput(); ++i) RunFrames();
    const float back = body->UnitLeft();
    // The key for right has been down since before the fall. He still obeys it and walks, but the
    // edge holds him back.
    EXPECT_FALSE(waitForFall(100));
    EXPECT_GT(body->UnitLeft(), back) << "he walks up to the edge";
    const float edge = std::ceil(body->UnitRight());
    // The platform adjoins the edge at which he stands, at the next whole cell. The same held key
    // now leads him on, so what stops him is the pit and not the key.
    GameObject* ferry = GameObject::Instantiate(OrvikResources::Load("Props/Platform"),
                                                Vector2(edge, std::floor(body->UnitBottom()) - 1));
    EXPECT_FALSE(waitForFall(30));
    EXPECT_GT(body->UnitLeft(), edge) << "and onto what carries him";
    // He is taken off the platform before it goes, or he would be left above the pit.
    player->WarpToPoint(Vector2(player->transform()->Position()) - Vector2(4, 0));
    ferry->Destroy();
    // The release needs frames of its own; otherwise the key would seem to have been held
    // throughout, and the second fall wouldn't be allowed.
    InputFeed::Key(KeyCode::D, false);
    RunFrames(2);
    InputFeed::Key(KeyCode::D, true);
    EXPECT_TRUE(waitForFall(100));
    InputFeed::Key(KeyCode::D, false);
}

TEST_F(PlayerControllerTest, FallsOnlyOnceByOnePressHoweverFarAFrameLeadsHim) {
    GameManager::Options()->IncreaseSpeedOutOfCombat = true;
    // The two rates with six starts each make 12 falls. At half a unit each they cost 6, which an
    // ordinary maximum might not bear.
    player->healthHaver()->SetHealthMaximum(100, 100);
    const auto waitForFall = [this] {
        for (int i = 0; i < 60 && !player->IsFalling(); ++i) RunFrames();
        return player->IsFalling();
    };
    for (const int rate : {30, 15}) {
        SetFrameRate(rate);
        // Shifts the start by a pixel each time, so that the steps meet the edge at different
        // offsets. At 15 frames a second even the plain speed of 7 makes steps of almost half a
        // unit, and the option set above is there to lengthen them.
        for (int pixel = 0; pixel < 6; ++pixel) {
            player->transform()->SetPosition({12 + static_cast<float>(pixel) / 16, 8.5f});
            body->Reinitialize();
            InputFeed::Key(KeyCode::D, true);
            ASSERT_TRUE(waitForFall());
            for (int i = 0; i < 200 && !player->AcceptingAnyInput(); ++i) RunFrames();
            EXPECT_FALSE(waitForFall()) << pixel << " at " << rate;
            InputFeed::Key(KeyCode::D, false);
            RunSeconds(4);
        }
    }
}

TEST_F(PlayerControllerTest, HearsWhatIsPressedJustBeforeHeIsBack) {
    player->SetBlanks(2);
    player->Fall();
    // Chosen so that the presses come shortly before he obeys again. If the length of the fall
    // changes, this number has to follow.
    RunFrames(125);
    for (bool isDown : {true, false}) {
        InputFeed::Key(KeyCode::Q, isDown);
        InputFeed::MouseButton(1, isDown);
        RunFrames();
    }
    EXPECT_FALSE(player->AcceptingAnyInput());
    // Gives the remembered roll a direction. Both presses, though released long before, must take
    // effect within these 15 frames.
    InputFeed::Key(KeyCode::A, true);
    RunFrames(15);
    EXPECT_EQ(player->Blanks(), 1);
    EXPECT_TRUE(player->IsRizovOriving());
}

TEST_F(PlayerControllerTest, RollsIntoNoPitOnceMoreByAPressInTheFall) {
    // The same start as the one 3 units before the pit in the test of landing, from which a roll
    // ends in the fall.
    player->transform()->SetPosition({13, 8.5f});
    body->Reinitialize();
    InputFeed::Key(KeyCode::D, true);
    PressRoll();
    ASSERT_TRUE(player->IsRizovOriving());
    InputFeed::Key(KeyCode::D, false);
    RunFrames(5);
    // Asks for another roll during the first. This request must not survive the fall either.
    PressRoll();
    for (int i = 0; i < 60 && !player->IsFalling(); ++i) RunFrames();
    ASSERT_TRUE(player->IsFalling());
    for (int i = 0; i < 400 && !player->AcceptingAnyInput(); ++i) {
        // Presses anew every 10 frames and holds for 3, so some press comes just before he obeys
        // again. No direction is held then, and the one he rolled in before the fall must not
        // stand in for it.
        if (i % 10 == 0) InputFeed::MouseButton(1, true);
        if (i % 10 == 3) InputFeed::MouseButton(1, false);
        RunFrames();
    }
    // The loop may end while the button is down.
    InputFeed::MouseButton(1, false);
    for (int i = 0; i < 60; ++i) {
        RunFrames();
        ASSERT_FALSE(player->IsRizovOriving()) << i;
    }
}

TEST_F(PlayerControllerTest, ThrowsNoGunWhoseTriggerHeLetGoWhileHeFell) {
    const Ref<Gun> gun = player->inventory->AddGunToInventory(As<Gun>(PickupObjectDatabase::GetById(1001)), true);
    gun->LocalInfiniteAmmo = false;
    // An empty gun is thrown by holding its trigger, so the ammunition has to be 0 and the gun's
    // infinite supply off.
    gun->ammo = 0;
    RunFrames(10);
    gun->CanBeDropped = false;  // as one that is only lent
    InputFeed::MouseButton(0, true);
    RunFrames(30);
    // One that can't be dropped isn't even made ready. The trigger is then released and pulled
    // again, so that the throw is prepared by a press of its own.
    EXPECT_FALSE(gun->IsPreppedForThrow());
    InputFeed::MouseButton(0, false);
    RunFrames(10);
    gun->CanBeDropped = true;
    InputFeed::MouseButton(0, true);
    RunFrames(30);
    ASSERT_TRUE(gun->IsPreppedForThrow());
    player->ForceFall();
    RunFrames(30);
    // Let go in mid-fall. Back on his feet he must neither throw the gun for this release nor lose
    // it.
    InputFeed::MouseButton(0, false);
    RunFrames(240);
    ASSERT_TRUE(player->AcceptingAnyInput());
    EXPECT_EQ(player->CurrentGun(), gun);
}

// As by a boss whose fight begins.
TEST_F(PlayerControllerTest, StaysWhereSomebodyHasBroughtHimWhileHeFell) {
    const Vector2 place(30, 5);
    player->ForceFall();
    RunFrames(30);
    player->WarpToPoint(place);
    // Long enough for the fall to end. Its return to the ground must not overwrite the place of
    // the warp.
    RunFrames(240);
    EXPECT_TRUE(player->AcceptingAnyInput());
    EXPECT_LT(Vector2::Distance(player->transform()->Position(), place), 0.1f);
}

// Under the body, which lies beside his place, a trap has opened.
TEST_F(PlayerControllerTest, ComesBackToGroundThatIsStillThere) {
    const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
    // The warp sets the transform, but the body's centre has to lie at (25.5, 8.5), the middle of
    // cell (25, 8). The difference between the two is therefore added to the target.
    player->WarpToPoint(Vector2(25.5f, 8.5f) - body->UnitCenter() + Vector2(player->transform()->Position()));
    RunFrames(5);
    for (const IntVector2 cell : {IntVector2(25, 8), IntVector2(26, 8), IntVector2(25, 9), IntVector2(26, 9)})
        floor.GetCellSafe(cell)->type = CellType::PIT;
    RunFrames(2);
    ASSERT_TRUE(player->IsFalling());
    RunFrames(240);
    ASSERT_TRUE(player->AcceptingAnyInput());
    // Time enough to fall a second time if he had been put back above the opened cells.
    RunFrames(60);
    EXPECT_FALSE(player->IsFalling());
}

TEST_F(PlayerControllerTest, BlinksToTheLastFreePlace) {
    PassiveItem::IncrementFlag(player, ClassInfoOf<BlinkPassiveItem>);
    player->CurrentFireMeterValue = 0.3f;
    Vector2 start = body->UnitCenter();
    player->BlinkToPoint(start + Vector2(4, 0));
    EXPECT_TRUE(player->IsEthereal.Value());
    EXPECT_FALSE(player->IsVisible());
    EXPECT_EQ(player->CurrentFireMeterValue, 0);
    RunFrames(10);
    // He vanishes at once, but the body stays behind for a while; he is moved later in the blink.
    EXPECT_EQ(body->UnitCenter(), start);
    for (int i = 0; i < 100 && player->CurrentRollState() != PlayerController::RizovOrivState::None; ++i) RunFrames();
    EXPECT_EQ(body->UnitCenter(), start + Vector2(4, 0));
    EXPECT_TRUE(player->IsVisible());
    EXPECT_FALSE(player->IsEthereal.Value());

    // The target lies outside the room. He must end up inside it, close to the lower wall, instead
    // of staying put or landing in the wall.
    player->BlinkToPoint({body->UnitCenter().x, -3});
    RunFrames(60);
    EXPECT_GT(body->UnitBottom(), 1);
    EXPECT_LT(body->UnitBottom(), 2.1f);
}

TEST_F(PlayerControllerTest, BlinksOutOfWhateverMakesHimRoll) {
    PassiveItem::IncrementFlag(player, ClassInfoOf<BlinkPassiveItem>);
    const Vector2 start = body->UnitCenter();
    player->ForceStartBrindlecrest({1, 0});
    RunFrames(100);
    // The blink also answers a forced roll and must leave him visible and solid again at its end,
    // just as one to a chosen point does.
    EXPECT_GT(body->UnitCenter().x, start.x + 2);
    EXPECT_EQ(body->UnitCenter().y, start.y);
    EXPECT_TRUE(player->IsVisible());
    EXPECT_FALSE(player->IsEthereal.Value());
}

TEST_F(PlayerControllerTest, EndsARollWhereItLedThoughHeFindsTheBlinkOnTheWay) {
    const Vector2 start = body->UnitCenter();
    player->StartBrindlecrest({1, 0});
    RunFrames(10);
    // The item arrives in mid-roll. The roll must finish by its own rules, since it never set up a
    // target for a blink.
    PassiveItem::IncrementFlag(player, ClassInfoOf<BlinkPassiveItem>);
    CountRollFrames();
    RunFrames(10);
    EXPECT_GT(body->UnitCenter().x, start.x);
    EXPECT_EQ(body->UnitCenter().y, start.y);
}

TEST_F(PlayerControllerTest, BlinksThroughNoLockedDoor) {
    PassiveItem::IncrementFlag(player, ClassInfoOf<BlinkPassiveItem>);
    // Switched off before the door is added: the test needs no working door, just one whose lock
    // can be read through the cell.
    GameObject* object = GameObject::Create("Gate");
    object->SetActive(false);
    auto* door = object->AddComponent<DungeonDoorController>();
    const Vector2 start = body->UnitCenter(), beyond = start + Vector2(4, 0);
    GameManager::Instance()->Dungeon()->data->GetCellSafe(ToIntVector2(beyond))->exitDoor = door;
    // Locked first, since the blink that succeeds moves him to the target and would leave nothing
    // to measure.
    for (bool isLocked : {true, false}) {
        door->isLocked = isLocked;
        player->BlinkToPoint(beyond);
        RunFrames(100);
        EXPECT_EQ(body->UnitCenter().x == beyond.x, !isLocked);
    }
}

TEST_F(PlayerControllerTest, RollsThroughTheWeakAndStopsAtTheStrong) {
    for (float health : {3.0f, 20.0f}) {
        // A Ref, because the roll may destroy the object; it then reads as null, which is how the
        // kill is noticed below.
        Ref<GameObject> object = GameObject::Create("Kin");
        // The collider is 16 pixels, one unit, wide and high. Half a unit down centres it on his
        // height, and its near side lies 3 - 1 = 2 units from his centre.
        object->transform()->SetPosition(body->UnitCenter() - Vector2(3, 0.5f));
        auto* enemyBody = object->AddComponent<SpeculativeRigidbody>();
        enemyBody->PixelColliders = {PixelCollider::CreateRectangle(CollisionLayer::EnemyCollider, 0, 0, 16, 16)};
        auto* enemyHealth = object->AddComponent<HealthHaver>();
        // The object has no sprite that could flash.
        enemyHealth->flashesOnDamage = false;
        enemyHealth->maximumHealth = enemyHealth->currentHealth = health;
        object->AddComponent<StillEnemy>();
        RunFrames(2);

        float start = body->UnitCenter().x;
        ASSERT_TRUE(player->StartBrindlecrest({-1, 0}));
        CountRollFrames();
        bool isWeak = health < player->stats->rollDamage;
        EXPECT_EQ(!object, isWeak);
        // The kill stops the time for a moment, which costs a step.
        EXPECT_NEAR(start - body->UnitCenter().x, isWeak ? player->rollStats.distance : 1.7f, 0.25f);
        if (object) object->Destroy();
    }
}

TEST_F(PlayerControllerTest, IsSeenBeforeWhomItPassesThroughAndWhoWouldHideIt) {
    constexpr int kInside = 2;
    AIActor* enemy = AIActor::Spawn(OrvikResources::Load<AIActor>("Enemies/Wick"),
                                    player->CenterPosition() + Vector2(kInside + 1, 0), player->CurrentRoom());
    // Keeps the enemy from acting, so that the places compared below change by the test's moves
    // alone.
    enemy->SetEnabled(false);
    RunFrames(2);
    // Half a unit further up the screen than the enemy, where he would normally be hidden by it.
    const auto stepBehind = [&] {
        player->transform()->SetPosition(enemy->transform()->Position() + Vector3(0, 0.5f, 0));
        body->Reinitialize();
        RunFrames(2);
    };
    const auto isBefore = [&] {
        const auto depth = [](const GameActor& actor) {  // at any height that both have
            const Vector3 place = actor.sprite()->transform()->Position();
            return place.y + place.z;
        };
        // The smaller sum is drawn in front.
        return depth(*player) < depth(*enemy);
    };
    stepBehind();
    EXPECT_FALSE(isBefore());
    player->healthHaver()->ApplyDamage(0.5f, {}, "a test");
    stepBehind();
    EXPECT_TRUE(isBefore());
    // Being hit makes him incorporeal for a time. Once that is over he still stands inside the
    // enemy and must stay in front until he has left it.
    for (int i = 0; i < 300 && player->healthHaver()->IsIncorporeal(); ++i) RunFrames();
    RunFrames(2);
    EXPECT_TRUE(isBefore()) << "in him";
    // Stepping away ends the exception, so the next step behind the enemy hides him again as at
    // the start. The frames between the two moves are needed for the separation to be noticed.
    player->transform()->SetPosition(enemy->transform()->Position() - Vector3(4, 0, 0));
    body->Reinitialize();
    RunFrames(2);
    stepBehind();
    EXPECT_FALSE(isBefore());
    // At four times its size the enemy would cover him wholly, so he is drawn in front without
    // having been hit.
    enemy->sprite()->SetScale({4, 4, 1});
    player->transform()->SetPosition(enemy->sprite()->WorldCenter() - Vector2(0.5f, 1.5f));
    body->Reinitialize();
    RunFrames(2);
    EXPECT_TRUE(isBefore()) << "behind a giant";
}

TEST_F(PlayerControllerTest, TurnsOverOnlyWellPastTheVertical) {
    player->PlayerIDX = -1;  // faces what it is told
    // The order counts, as each result depends on the side he faced before. Unflipped he stays so
    // up to 104 degrees and turns at 106; flipped he stays so down to 76 and turns back at 74. The
    // gap keeps him from flickering when he aims straight up or down.
    for (auto [angle, isFlipped] :
         {std::pair(80, false), {100, false}, {-106, true}, {90, true}, {76, true}, {74, false}, {104, false}}) {
        player->HandleFlippingV2(static_cast<float>(angle));
        EXPECT_EQ(player->SpriteFlipped(), isFlipped) << angle;
        // The flip and the sprite's offset go together; one without the other would make the
        // picture jump sideways.
        EXPECT_EQ(player->sprite()->transform()->LocalPosition().x, isFlipped ? 1.5f : 0);
    }
}

TEST_F(PlayerControllerTest, HasAClipForEveryWayToStand) {
    constexpr Vector2 kStanding(0, 0), kWalking(1, 0);
    // The expected names are those for empty hands.
    player->inventory->DestroyAllGuns();
    struct Case {
        Vector2 direction;
        float angle;
        const char *name, *handless, *ghost;
    };
    // The ordinary names have no left: 180 degrees gives run_right, and the flip does the rest.
    // The ghost has names for both sides, and walking makes no difference to it.
    for (const Case& c : {Case{kStanding, 0, "idle_twohands", "idle", "ghost_idle_right"},
                          {kStanding, -90, "idle_forward_twohands", "idle_forward", "ghost_idle_front"},
                          {kStanding, 90, "idle_backward_twohands", "idle_backward", "ghost_idle_back"},
                          {kStanding, 155, "idle_bw_twohands", "idle_bw", "ghost_idle_back_left"},
                          {kWalking, 180, "run_right_twohands", "run_right", "ghost_idle_left"},
                          {kWalking, -60, "run_down_twohands", "run_down", "ghost_idle_front"},
                          {kWalking, 60, "run_up_twohands", "run_up", "ghost_idle_back"},
                          {kWalking, 25, "run_right_bw_twohands", "run_right_bw", "ghost_idle_back_right"}}) {
        EXPECT_EQ(player->GetBaseAnimationName(c.direction, c.angle), c.name);
        player->ForceHandless = true;
        EXPECT_EQ(player->GetBaseAnimationName(c.direction, c.angle), c.handless);
        // ForceHandless is still on here, so this also checks that the ghost's names take
        // precedence.
        player->IsGhost = true;
        EXPECT_EQ(player->GetBaseAnimationName(c.direction, c.angle), c.ghost);
        player->ForceHandless = player->IsGhost = false;
    }
}

TEST_F(PlayerControllerTest, DrawsSticksOntoAxesAndDiagonals) {
    struct Case {
        float angle, cardinal, ordinal, result;
    };
    // The two middle numbers are how many degrees off an axis or a diagonal still count as on it.
    // 97 is within 10 of 90 and is drawn there; 20 is within reach of neither and stays. 357 must
    // find 0 across the turn, and at 42, where both ranges apply, the diagonal wins.
    for (const Case& c : {Case{44, 0, 5, 45},
                          {3, 5, 0, 0},
                          {357, 5, 5, 0},
                          {97, 10, 5, 90},
                          {20, 10, 5, 20},
                          {42, 50, 5, 45},
                          {-135, 10, 5, -135}}) {
        Vector2 result = PlayerController::AdjustInputVector(OrvikMathCollege::DegreesToVector(c.angle, 0.6f),
                                                             c.cardinal, c.ordinal);
        // Comparing whole vectors also checks that the tilt of 0.6 is kept; just the angle may
        // change.
        EXPECT_LT(Vector2::Distance(result, OrvikMathCollege::DegreesToVector(c.result, 0.6f)), 0.001f) << c.angle;
    }
}

TEST_F(PlayerControllerTest, InputWaitsForLocksAndReasons) {
    using State = PlayerInputState;
    EXPECT_EQ(player->CurrentInputState(), State::AllInput);
    player->lockTimer = 0.1f;
    // Clearing the reasons doesn't lift the timer. Its 0.1 seconds are 6 frames, so 7 are enough
    // to end it.
    player->ClearAllInputOverrides();
    EXPECT_EQ(player->CurrentInputState(), State::NoInput);
    RunFrames(7);
    EXPECT_EQ(player->CurrentInputState(), State::AllInput);
    player->SetInputOverride("door");
    player->SetInputOverride("talk");
    // The reasons are kept apart by name: with the door's gone, the talk's still blocks him.
    player->ClearInputOverride("door");
    EXPECT_FALSE(player->AcceptingAnyInput());
    player->ClearInputOverride("talk");
    player->SetCurrentInputState(State::NoMovement);
    EXPECT_TRUE(player->AcceptingNonMotionInput());
    Vector2 start = body->UnitCenter();
    Hold({KeyCode::D}, 10);
    EXPECT_EQ(body->UnitCenter(), start);

    GameManager::Instance()->SetIsFoyer(true);
    player->lockTimer = 1;
    EXPECT_EQ(player->CurrentInputState(), State::NoInput);
    // No frame has run, so the timer can't have expired; setting the state lifts the lock at once.
    // In the foyer the full state then reads as the foyer's own.
    player->SetCurrentInputState(State::AllInput);
    EXPECT_EQ(player->CurrentInputState(), State::FoyerInputOnly);
}

TEST_F(PlayerControllerTest, ObeysAgainHoweverTheFindInHisHandsGoesAway) {
    GameObject* table = GameObject::Create("Table");
    // The table measures 56 by 40 pixels, 3.5 by 2.5 units. Placed 4 units to the left, its near
    // side is half a unit from him, so a roll to the left soon slides onto it.
    table->transform()->SetPosition(body->UnitBottomLeft() - Vector2(4, 1));
    table->AddComponent<SpeculativeRigidbody>()->PixelColliders = {
        PixelCollider::CreateRectangle(CollisionLayer::LowObstacle, 0, 0, 56, 40)};
    table->AddComponent<SlideSurface>();
    for (bool isSliding : {false, true}) {
        if (isSliding) {
            ASSERT_TRUE(player->StartBrindlecrest({-1, 0}));
            for (int i = 0; i < 30 && !player->IsSlidingOverSurface(); ++i) RunFrames();
            ASSERT_TRUE(player->IsSlidingOverSurface());
        }
        player->TriggerItemAcquisition();
        RunFrames();
        RunFrames(180);
        // The find takes control away and hides the gun. Both must come back, even if the slide
        // ended while he held it.
        EXPECT_TRUE(player->AcceptingNonMotionInput()) << (isSliding ? "after a slide" : "on his feet");
        EXPECT_TRUE(player->CurrentGun()->GetSprite()->renderer()->IsEnabled());
    }

    player->TriggerItemAcquisition();
    player->PrepareForSceneTransition();  // the partner has taken the lift
    RunFrames(180);
    // Here the end of the find must not give control back, because the transition has taken it as
    // well.
    EXPECT_FALSE(player->AcceptingAnyInput());
}

TEST_F(PlayerControllerTest, TakesGunsByNumberUnlessTheKeyDoesSomethingElse) {
    constexpr int kHearthpipe = 1001;
    player->inventory->AddGunToInventory(As<Gun>(PickupObjectDatabase::GetById(kHearthpipe)));
    // The second gun is read by index below, so it has to exist.
    ASSERT_GE(player->inventory->AllGuns().size(), 2);
    PlayerAction& blank = OrvikInput::GetInstanceForPlayer(player->PlayerIDX)->ActiveActions()->BlankAction;
    for (const bool isBound : {false, true}) {
        // With the key bound to another action, that action takes it and the gun in slot 0 stays
        // in his hands.
        if (isBound) blank.AddBinding(KeyCode::Key2);
        player->ChangeToGunSlot(0);
        Hold({KeyCode::Key2}, 2);
        EXPECT_EQ(player->CurrentGun(), player->inventory->AllGuns()[isBound ? 0 : 1]);
        RunFrames(2);
    }
    // The bindings belong to the input instance rather than to this fixture, so they are put back.
    blank.ResetBindings();
}

TEST_F(PlayerControllerTest, LeavesTheListOfPlayersWhenDisabled) {
    auto add = [] {
        return GameObject::Instantiate(OrvikResources::Load("PlayerRogue"))->GetComponent<PlayerController>();
    };
    PlayerController *second = add(), *third = add();
    EXPECT_TRUE(second->IsRemotePlayer());
    player->gameObject()->SetActive(false);
    // The order is compared too: the third player now stands before the second.
    EXPECT_EQ(PlayerController::alivePlayerControllers, (std::vector<Ref<PlayerController>>{third, second}));
}
}  // namespace
