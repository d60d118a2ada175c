/*
 * Drives the "bunker" boss through two fights: one follows its clips from day to day and then
 * counts the shots of its volley, the other measures a single pattern and then the body that
 * remains after death. Both put the player below the boss, wait for the intro and skip it before
 * they act. The boss, player and room come from the BossFight fixture, whose helpers also let the
 * frames pass, so the order of the calls is the timeline of the fight.
 */
#include <gtest/gtest.h>

#include "BossFight.h"
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "ai/BehaviorSpeculator.h"
#include "bulletscript/BulletScriptSource.h"
#include "combat/shots/Projectile.h"
#include "core/CollisionLayer.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"

using BunkerFightTest = BossFight;

TEST_F(BunkerFightTest, BunkerOpensALidADayAndAllAtOnceWhenItSuffers) {
    Begin("bunker");
    player->WarpToPoint(boss->CenterPosition() - Vector2(4, 10));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    BecomeTarget();
    // Each wait begins where the last one ended, so the clips have to come in this order. The
    // second monday shows that the week starts over.
    for (const char* day : {"monday", "tuesday", "wednesday", "thursday", "friday", "saturday", "sunday", "monday"})
        RunUntil([&] { return boss->aiAnimator()->IsPlaying(day); });
    Wound(boss);
    RunUntil([&] { return boss->aiAnimator()->IsPlaying("fire"); });
    EXPECT_GT(CountShots(150), 30);
}

TEST_F(BunkerFightTest, BunkerFiresAlongItsFrontAndStaysAsAnObstacle) {
    Begin("bunker");
    player->WarpToPoint(boss->CenterPosition() - Vector2(4, 10));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    // With its own attacks stopped, the spread measured below belongs to the one script that is
    // started by hand.
    boss->behaviorSpeculator()->InterruptAndDisable();
    const Vector2 front = boss->transform()->Find("Front")->Position();
    BulletScriptSource::Run(boss->transform()->Find("Front")->gameObject(), boss->bulletBank(), {"BunkerArc1"});
    RunFrames(2);
    // Both start at 0, the middle of the front, and widen to the farthest shot on either side. The
    // shots should reach 3.25 units each way, a line about 6.5 units wide.
    float left = 0, right = 0;
    for (const Projectile* shot : StaticReferenceManager::AllProjectiles()) {
        left = std::min(left, shot->transform()->Position().x - front.x);
        right = std::max(right, shot->transform()->Position().x - front.x);
    }
    EXPECT_NEAR(left, -3.25f, 0.3f);
    EXPECT_NEAR(right, 3.25f, 0.3f);
    RunFrames(40);
    for (const Projectile* shot : StaticReferenceManager::AllProjectiles())
        EXPECT_LT(shot->transform()->Position().y, front.y);

    // Taken while boss is still set: the test waits below until boss is empty, yet goes on to
    // examine this object and its body.
    GameObject* ruin = boss->gameObject();
    SpeculativeRigidbody* body = boss->specRigidbody();
    const Vector3 place = ruin->transform()->Position();
    const float height = body->UnitHeight();
    SpeculativeRigidbody* feet = player->specRigidbody();
    auto beSafe = [&](bool isSafe) {  // as after a hit
        using CollisionMask::LayerToMask;
        feet->IgnoreLayers(ruin, isSafe ? LayerToMask(CollisionLayer::EnemyCollider, CollisionLayer::EnemyHitBox) : 0);
    };
    beSafe(true);
    // He stands inside the boss when it dies, so what remains takes shape around him. The overlap
    // asserted further down proves that he really starts within it.
    player->WarpToPoint(body->UnitCenter() - Vector2(0, 0.75f));
    Kill(boss);
    RunUntil([&] { return !boss; });
    RunFrames(60);
    beSafe(false);
    RunUntil([&] { return player->AcceptingAnyInput(); });
    ASSERT_TRUE(feet->GroundPixelCollider()->Overlaps(body->PixelColliders[0]));
    // S comes first with collisions in force and has to lead out of the overlap. W then pushes
    // back while he ignores the enemy layers, and still has to end below the lower edge.
    for (KeyCode way : {KeyCode::S, KeyCode::W}) {  // out, and not in again
        beSafe(way == KeyCode::W);
        InputFeed::Key(way, true);
        RunFrames(60);
        InputFeed::Key(way, false);
        EXPECT_LE(feet->GroundPixelCollider()->UnitTop(), body->UnitBottom());
    }
    EXPECT_TRUE(ruin->IsActive());
    EXPECT_EQ(ruin->transform()->Position(), place);
    EXPECT_EQ(body->PixelColliders.size(), 1u);
    EXPECT_LT(body->UnitHeight(), height);
    EXPECT_FALSE(room->IsSealed());
}
