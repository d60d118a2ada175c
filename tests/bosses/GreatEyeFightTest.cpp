/*
 * Tests the "eyes" boss and its doubled form: the attacks in free play, the end of its beam in two
 * ways, the rewards, and the onlookers that mourn it. As the attacks come by chance, the tests
 * wait for a state with a generous limit of frames instead of counting on a fixed moment. What is
 * seen in single frames is summed up and judged when the waiting is over.
 */
#include <gtest/gtest.h>

#include "BossFight.h"
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "bosses/keeper/ZeziduravBounceRocket.h"
#include "bosses/keeper/ZeziduravController.h"
#include "combat/shots/Projectile.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "items/loot/RewardPedestal.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/StaticReferenceManager.h"
#include "run/TombrelFlags.h"

using GreatEyeFightTest = BossFight;

TEST_F(GreatEyeFightTest, TheGreatEyeSweepsItsBeamAndFiresItsTentacles) {
    Begin("eyes");
    player->WarpToPoint(boss->CenterPosition() - Vector2(8, 4));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    EXPECT_TRUE(room->IsSealed());
    auto* eye = boss->GetComponent<ZeziduravController>();
    Wound(boss);  // it keeps its rockets for then
    // These three sums end the loop as soon as each is high enough, or else after 9000 frames. The
    // expectations behind the loop then tell which attack was missing.
    int rockets = 0, shots = 0;
    float turned = 0, lastAngle = 0;
    bool wasFiring = false;
    // It chooses among its attacks by chance.
    for (int i = 0; i < 9000 && (shots <= 5 || rockets <= 60 || turned <= 20); ++i) {
        RunFrames();
        shots = std::max(shots, static_cast<int>(StaticReferenceManager::AllProjectiles().size()));
        // Counts the frames in which a rocket is about, not the rockets, so one that flies for 61
        // frames would do.
        if (FindFirst<ZeziduravBounceRocket>()) ++rockets;
        // Adds up the turning only if the beam was on in the frame before as well; the jump from
        // one beam to the next is no sweep. DeltaAngle goes the short way round, so from 350 to 10
        // degrees counts as 20 and not as 340.
        if (eye->FiringLaser() && wasFiring) turned += std::abs(Mathf::DeltaAngle(lastAngle, eye->LaserAngle()));
        wasFiring = eye->FiringLaser();
        lastAngle = eye->LaserAngle();
    }
    EXPECT_GT(shots, 5);
    EXPECT_GT(rockets, 60);
    EXPECT_GT(turned, 20) << "the beam follows the player";

    const auto waitForBeam = [&] {
        for (int i = 0; i < 9000 && !eye->FiringLaser(); ++i) RunFrames();
        ASSERT_TRUE(eye->FiringLaser());
    };
    waitForBeam();
    // This beam ends by itself, after which the eye has to be idle and free to turn again.
    RunUntil([&] { return !eye->FiringLaser(); });
    RunFrames(10);
    EXPECT_TRUE(boss->aiAnimator()->IsIdle());
    EXPECT_FALSE(boss->aiAnimator()->LockFacingDirection);

    // The second beam is cut short by death. No frame passes between the kill and the checks, so
    // the beam has to vanish at once.
    waitForBeam();
    RunFrames(30);
    Kill(boss);
    EXPECT_FALSE(eye->FiringLaser());
    EXPECT_FALSE(eye->LaserBeam());
    RunUntil([&] { return !boss; });
    RunFrames(200);
    EXPECT_TRUE(GameStatsManager::Instance()->GetFlag(TombrelFlags::BOSSKILLED_ZEZIDURAV));
    EXPECT_FALSE(room->IsSealed());
    EXPECT_TRUE(FindFirst<RewardPedestal>());
}

TEST_F(GreatEyeFightTest, TwoGreatEyesLeaveNineRewards) {
    Begin("doubled");
    player->WarpToPoint(boss->CenterPosition() - Vector2(4, 5));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    EXPECT_TRUE(GameManager::Instance()->Dungeon()->IsGlitchDungeon);
    const auto eyes = room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All);
    ASSERT_EQ(eyes.size(), 2u);
    // Both have to die before the room can open; the wait below covers the whole way there.
    for (AIActor* eye : eyes) Kill(eye);
    RunUntil([&] { return !room->IsSealed(); });
    RunFrames(60);
    EXPECT_EQ(FindAll<RewardPedestal>().size(), 9u + 1) << "and the one for who was never hit";
}

TEST_F(GreatEyeFightTest, OnlookersCryForTheGreatEye) {
    Begin("eyes");
    player->WarpToPoint(boss->CenterPosition() - Vector2(8, 4));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    auto* original = OrvikResources::Load("Enemies/Onlooker")->GetComponent<AIActor>();
    const Ref eye = AIActor::Spawn(original, boss->CenterPosition() - Vector2(4, 0), room, true);
    RunFrames(60);
    // The onlooker counts for clearing the room, and the test does not kill it. The room must open
    // all the same once the boss is dead, with the onlooker still there to cry.
    EXPECT_FALSE(eye->IgnoreForRoomClear);
    Kill(boss);
    RunUntil([&] { return !room->IsSealed(); });
    ASSERT_TRUE(eye);
    EXPECT_TRUE(eye->aiAnimator()->IsPlaying("cry"));
}
