/*
 * Fights the bosses of the soldier's, convict's and robot's pasts, from the opening story to the
 * credits. Each case loads its scene, brings the hero to the boss, skips the intro, measures the
 * attacks, then kills the boss and hears the story out. Victory is checked last, in the live
 * statistics as well as in the save. To examine one attack by itself, a case first narrows the
 * boss down with LeaveAttack and then waits for the shots or lights that belong to it.
 */
#include <gtest/gtest.h>

#include "BossFight.h"
#include "actors/AIActor.h"
#include "actors/AIBeamShooter.h"
#include "actors/HealthHaver.h"
#include "bosses/enemies/DimensionFogController.h"
#include "combat/shots/Projectile.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Scene.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/CharacterSpecificTombrelFlags.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/SaveManager.h"
#include "run/StaticReferenceManager.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "ui/DezavazovivController.h"
#include "world/SleepingCrowd.h"
#include "world/pasts/ConvictPastController.h"
#include "world/pasts/TimeTubeCreditsController.h"

// The last of each hero's own story.
class PastBossFightTest : public BossFight {
protected:
    // Follows two beats of lit and burning squares. The boss must already be limited to its
    // "dance" attack, or the waits may not see the squares in turn.
    void ExpectOtherSquaresToBurnAfterAWarning();
};

namespace {
// The credits count as begun in either form, the time tube or the open book. The book may not
// exist yet, hence the null check.
bool AreCreditsRolling() {
    const DezavazovivController* book = DezavazovivController::Instance();
    return TimeTubeCreditsController::IsTimeTubing || (book && book->IsOpen());
}
void ExpectVictory(PlayableCharacters hero, TombrelFlags flag) {
    const GameStatsManager* stats = GameStatsManager::Instance();
    EXPECT_TRUE(stats->GetCharacterSpecificFlag(hero, CharacterSpecificTombrelFlags::KILLED_PAST));
    EXPECT_TRUE(stats->GetFlag(flag));
    // Reads the save back into a separate object, so a victory that is only in memory fails. The
    // count must be exactly 1 in both places, which also catches a win recorded twice.
    Ref<GameStatsManager> saved;
    ASSERT_TRUE(SaveManager::Load(SaveManager::GameSave(), saved));
    EXPECT_EQ(saved->GetPlayerStatValue(TrackedStats::TIMES_KILLED_PAST), 1) << "whoever leaves now has won";
    EXPECT_EQ(stats->GetPlayerStatValue(TrackedStats::TIMES_KILLED_PAST), 1);
}
// Matches the whole name of an instantiated prefab: "Cog" finds "Cog(Clone)" but not
// "BigCog(Clone)". Positions are copied, so the result can still be compared after the shots are
// gone.
std::vector<Vector2> ShotsOf(const std::string& name) {
    std::vector<Vector2> places;
    for (const Projectile* shot : StaticReferenceManager::AllProjectiles())
        if (shot->Name() == name + "(Clone)") places.push_back(shot->transform()->Position());
    return places;
}
std::vector<Vector2> LitSquares() {
    std::vector<Vector2> places;
    for (const spkBaseSprite* light : FindAll<spkBaseSprite>())
        if (light->Name().starts_with("LitSquare")) places.push_back(light->transform()->Position());
    return places;
}
}  // namespace

// Who stands where it is still dark is safe, and must move for the next time.
void PastBossFightTest::ExpectOtherSquaresToBurnAfterAWarning() {
    constexpr int kWarning = 40;
    auto areBurning = [] { return !ShotsOf("BurningSquare").empty(); };
    auto isAmong = [](const std::vector<Vector2>& places, Vector2 place) {
        return std::ranges::any_of(places, [&](Vector2 other) { return Vector2::Distance(place, other) < 1; });
    };
    std::vector<Vector2> last;
    for (int beat = 0; beat < 2; ++beat) {
        RunUntil([&] { return !areBurning() && !LitSquares().empty(); });
        const std::vector<Vector2> lit = LitSquares();
        // The first warning must last at least 40 frames from the moment it is seen. The second
        // may have begun while the first flames were still burning, so only one more frame is
        // asked of it.
        RunFrames(beat == 0 ? kWarning : 1);
        EXPECT_FALSE(areBurning());
        RunUntil(areBurning);
        for (const Vector2 flames : ShotsOf("BurningSquare")) {
            EXPECT_TRUE(isAmong(lit, flames));
            // `last` is empty in the first beat, so this can fail only in the second, where no
            // flame may lie within one unit of an earlier one.
            EXPECT_FALSE(isAmong(last, flames));
        }
        last = ShotsOf("BurningSquare");
    }
}

TEST_F(PastBossFightTest, TheWatchIsCompleteOnceTheGateIsShut) {
    Begin("pastsoldier");
    player->WarpToPoint(boss->CenterPosition() - Vector2(0, 9));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    BecomeTarget();
    const auto* fog = FindFirst<DimensionFogController>();
    int shots = 0;
    float widest = 0;
    for (int i = 0; i < 1500; ++i) {
        RunFrames();
        shots = std::max(shots, static_cast<int>(StaticReferenceManager::AllProjectiles().size()));
        // Keeps the peak radius, since the fog may have shrunk again by the end. Comparing with
        // exactly 11 demands that it reaches this size and never exceeds it.
        widest = std::max(widest, fog->radius);
    }
    EXPECT_GT(shots, 40);
    EXPECT_EQ(widest, 11);

    Kill(boss);
    // The handle turns false when the boss object is destroyed, which comes later than the killing
    // blow.
    RunUntil([&] { return !boss; });
    HearStoryUntil(AreCreditsRolling);
    ExpectVictory(PlayableCharacters::Soldier, TombrelFlags::BOSSKILLED_SOLDIER_PAST);
}

TEST_F(PastBossFightTest, ZarodPaysAndTheConvictDrivesOff) {
    Begin("pastconvict");
    HearStoryUntil([&] { return !player->IsInputOverridden(); });
    const auto waiters = room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All);
    EXPECT_EQ(std::ranges::count_if(waiters, [](const AIActor* enemy) { return !enemy->healthHaver()->IsBoss(); }), 4);
    for (AIActor* enemy : waiters)
        if (enemy != boss) Kill(enemy);

    auto* zarod = FindObject("ZarodAtTheBar");
    // Visits two points on the street before going in, to show that neither makes the door blocker
    // appear.
    for (const Vector2 onTheStreet : {Vector2(18, -10), Vector2(30, -5)}) {
        player->WarpToPoint(Vector2(zarod->transform()->Position()) + onTheStreet);
        RunFrames(60);
    }
    EXPECT_FALSE(FindFirst<ConvictPastController>()->MainDoorBlocker->gameObject()->IsActive())
        << "it would shut him out";
    player->WarpToPoint(Vector2(zarod->transform()->Position()) - Vector2(1, 6));
    HearStoryUntil([] { return GameManager::IsBossIntro; });
    EXPECT_LT(Vector2::Distance(boss->transform()->Position(), zarod->transform()->Position()), 0.1f);
    SkipIntro();
    BecomeTarget();
    EXPECT_GT(CountShots(1800), 20);

    // Clears the room down to the boss, so that the count of 3 further down means the boss and two
    // newly called helpers.
    for (AIActor* enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
        if (enemy != boss) enemy->EraseFromExistence();
    LeaveAttack("dance");
    ExpectOtherSquaresToBurnAfterAWarning();
    LeaveAttack("waiters");
    auto helpers = [&] { return room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All); };
    RunUntil([&] { return helpers().size() == 3; });
    Ref waiter = helpers()[0] == boss ? helpers()[1] : helpers()[0];
    // His height when first seen serves as the ground. If that is 12, the wait ends once he is
    // above 18, and up there he must still count as gone.
    const float ground = waiter->transform()->Position().y;
    RunUntil([&] { return waiter->transform()->Position().y > ground + 6; });
    EXPECT_TRUE(waiter->IsGone) << "he comes down a rope";
    RunFrames(150);
    EXPECT_FALSE(waiter->IsGone);
    EXPECT_TRUE(waiter->healthHaver()->IsVulnerable());

    LeaveAttack("dance");
    // The boss is killed while squares are lit, that is, with flames already announced. Those must
    // not come, so each of the next 400 frames is checked.
    RunUntil([] { return !LitSquares().empty(); });
    Kill(boss);
    for (int i = 0; i < 400; ++i) {
        RunFrames();
        ASSERT_TRUE(ShotsOf("BurningSquare").empty()) << "nobody is burnt after his end";
    }
    EXPECT_TRUE(LitSquares().empty());
    EXPECT_TRUE(zarod->IsActive()) << "he lies there";
    EXPECT_FALSE(boss) << "who stands in him couldn't get out";
    auto* car = FindObject("Car");
    // Noted before the hero gets to the car, because the drive is measured from here: a car at x =
    // 50 has to end at 80.
    const float place = car->transform()->Position().x;
    player->WarpToPoint(Vector2(car->transform()->Position()) + Vector2(-0.5f, 1));
    RunUntil([&] { return AreCreditsRolling(); });
    EXPECT_NEAR(car->transform()->Position().x, place + 30, 0.1f);
    ExpectVictory(PlayableCharacters::Convict, TombrelFlags::BOSSKILLED_CONVICT_PAST);
}

TEST_F(PastBossFightTest, TheRobotSaysGoodNightToTheSleepers) {
    Begin("pastrobot");
    HearStoryUntil([&] { return !player->IsInputOverridden(); });
    const Vector2 throne = FindObject("Regent")->transform()->Position();
    player->WarpToPoint(throne - Vector2(0, 11));
    HearStoryUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    BecomeTarget();
    EXPECT_GT(CountShots(1800), 20);
    auto* crowd = FindFirst<SleepingCrowd>();
    EXPECT_FALSE(crowd->RobotsOff);

    LeaveAttack("crowd");
    RunUntil([] { return !ShotsOf("Cog").empty(); });
    // Checked as soon as the first cogs exist, before they can fly far, so their places still tell
    // who threw them.
    for (const Vector2 cog : ShotsOf("Cog"))
        EXPECT_GT(Vector2::Distance(cog, boss->CenterPosition()), 5) << "those around him have thrown it";

    LeaveAttack("oil");
    const auto* lamp = boss->GetComponent<AIBeamShooter>();
    RunUntil([&] { return lamp->IsFiringLaser(); });
    // Starts at 1 because the wait above ends with the beam already on. After that, each change
    // from off to on adds one.
    int arcs = 1;
    float lit = 0;
    bool wasLit = true;
    for (int i = 0; i < 180; ++i, wasLit = lamp->IsFiringLaser()) {
        const float angle = lamp->LaserAngle();
        RunFrames();
        // DeltaAngle takes the short way round, so a step from 350 to 10 degrees adds 20 and not
        // 340. Three arcs of 60 degrees make the expected 180.
        if (wasLit) lit += std::abs(Mathf::DeltaAngle(angle, lamp->LaserAngle()));
        arcs += lamp->IsFiringLaser() && !wasLit;
    }
    EXPECT_EQ(arcs, 3);
    EXPECT_NEAR(lit, 180, 35) << "every other sixth of the circle";

    Kill(boss);
    // The crowd switches off during the story after the kill, so the talk has to be heard before
    // the enemies are counted.
    HearStoryUntil([&] { return crowd->RobotsOff; });
    RunFrames(200);
    EXPECT_EQ(room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All).size(), 10u) << "what lives comes back";
    HearStoryUntil(AreCreditsRolling);
    ExpectVictory(PlayableCharacters::Robot, TombrelFlags::BOSSKILLED_ROBOT_PAST);
}
