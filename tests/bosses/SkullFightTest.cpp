/*
 * Tests the skull's rolling attack and its dark phase. The rolling tests choose the attack by name
 * and use the animation that is playing to tell charging, rolling and stopping apart; two of them
 * seed the random numbers, since the way he takes through the hall decides how long he rolls. The
 * last test goes on into the darkness, where he can't be killed until he has come back.
 */
#include <gtest/gtest.h>

#include "BossFight.h"
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "combat/shots/Projectile.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Random.h"
#include "items/loot/RewardPedestal.h"
#include "physics/SpeculativeRigidbody.h"
#include "physics/WallCorrection.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"

using SkullFightTest = BossFight;

TEST_F(SkullFightTest, SkullDoesntRollForeverAgainstWhoStandsAtAWall) {
    Begin("skull");
    player->WarpToPoint(room->area->UnitBottomLeft() + Vector2(4, 4));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    Random::Seed(5);  // he rolls straight into the player
    LeaveAttack("roll");
    RunUntil([&] { return boss->aiAnimator()->IsPlaying("roll"); });
    // Eleven seconds at 60 frames a second, after which he must have stopped even without a free
    // way.
    RunFrames(11 * 60);
    EXPECT_FALSE(boss->aiAnimator()->IsPlaying("roll"));
}

// His rolling shape is larger than he. In a wall he bounced fifty times a frame, and never got out.
TEST_F(SkullFightTest, SkullRollsOffFromBetweenAWallAndABarrel) {
    Begin("skull");
    const Vector2 corner = room->area->UnitBottomLeft(), between = corner + Vector2(12.5f, 9.5f);
    player->WarpToPoint(corner + Vector2(4, 4));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    LeaveAttack("roll");
    SpeculativeRigidbody* body = boss->specRigidbody();
    // While he charges he is put back between the wall and the barrel each frame, so that the roll
    // surely starts there. The body is set up anew after each move and then pushed out of the
    // walls, before the frame runs.
    while (!boss->aiAnimator()->IsPlaying("roll_charge")) {
        boss->transform()->SetPosition(between);
        body->Reinitialize();
        MoveOutOfWalls(*body);
        RunFrames();
    }
    RunUntil([&] { return boss->aiAnimator()->IsPlaying("roll"); });
    const Vector2 start = body->UnitCenter();
    RunFrames(20);
    EXPECT_GT(Vector2::Distance(body->UnitCenter(), start), 1);
}

TEST_F(SkullFightTest, SkullRollsUntilItHasHitThreeWallsAndLeavesNoCannonBalls) {
    Begin("skull");
    const Vector2 corner = room->area->UnitBottomLeft();
    player->WarpToPoint(corner + Vector2(4, 4));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    Random::Seed(1);  // some ways through the hall are so long that he stops before the third wall
    LeaveAttack("roll");
    RunUntil([&] { return boss->aiAnimator()->IsPlaying("roll"); });
    // Earlier shots would be counted as fired by the roll.
    StaticReferenceManager::DestroyAllProjectiles();
    size_t fired = 0, flying = 0;
    while (boss->aiAnimator()->IsPlaying("roll") || boss->aiAnimator()->IsPlaying("roll_stop")) {
        RunFrames();
        const size_t now = StaticReferenceManager::AllProjectiles().size();
        // Adds up the rises between frames: counts of 10, 14, 12 and 15 give 10 + 4 + 3 = 17. A
        // shot that vanishes in the same frame as another appears is missed, which is one reason
        // for the wide tolerance below.
        if (now > flying) fired += now - flying;
        flying = now;
    }
    EXPECT_NEAR(fired, 3 * 90, 40);
    LeaveAttack("");
    const Vector2 stop = boss->CenterPosition();
    const bool isLeft = stop.x < room->area->UnitCenter().x;
    // The player goes to the farther side at the same height, which leaves him a long way to go.
    player->WarpToPoint({isLeft ? room->area->UnitTopRight().x - 3 : corner.x + 3, stop.y});
    RunFrames(120);
    EXPECT_GT(Vector2::Distance(boss->CenterPosition(), stop), 1) << "it goes on by itself";

    LeaveAttack("darkness");
    auto countBalls = [] {
        return std::ranges::count_if(StaticReferenceManager::AllProjectiles(), [](const Projectile* projectile) {
            return projectile->gameObject()->Name() == "SkullCannon(Clone)";
        });
    };
    RunUntil([&] { return countBalls() > 2; });
    EXPECT_FALSE(boss->sprite()->renderer()->IsEnabled());
    EXPECT_TRUE(boss->transform()->Find("RoomPowder")->GetComponent<Renderer>()->IsEnabled()) << "it has become powder";
    Kill(boss);
    EXPECT_TRUE(boss->healthHaver()->IsAlive()) << "it isn't there";
    // As long as the minimum health is above zero no damage can kill him, so the second Kill has
    // to wait for this.
    RunUntil([&] { return boss->healthHaver()->minimumHealth == 0; });
    EXPECT_EQ(countBalls(), 0);
    EXPECT_FALSE(room->IsDarkAndTerrifying);

    Kill(boss);
    RunUntil([&] { return !boss; });
    EXPECT_FALSE(room->IsSealed());
    EXPECT_TRUE(FindFirst<RewardPedestal>());
}
