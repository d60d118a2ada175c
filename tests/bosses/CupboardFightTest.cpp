/*
 * Tests the "cupboard" boss, which comes down its room together with the camera and lets nobody
 * past. The first test holds the up key against it, kills it and checks that its remains open a
 * way; the second takes the player out to the entrance room in the middle of the fight; the third
 * runs the challenge in which two enemies ride on it. Positions are noted before the frames run
 * and compared afterwards, so each note must be taken before the boss moves on.
 */
#include <gtest/gtest.h>

#include "BossFight.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/shots/Projectile.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/loot/RewardPedestal.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "view/camera/CameraController.h"

using CupboardFightTest = BossFight;
using CupboardChallengeTest = BossChallenge;

// Nobody gets past it until it is dead; then a way leads through it.
TEST_F(CupboardFightTest, CupboardDrivesPlayersDownItsRoom) {
    Begin("cupboard");
    WalkIn();
    SkipIntro();
    RunFrames(60);
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    EXPECT_TRUE(camera->ManualControl());
    // Starting heights of the boss and of the camera. Both must have sunk by more than 2 units at
    // the end of the 900 frames.
    const float top = boss->specRigidbody()->UnitBottom(), view = camera->OverridePosition.y;
    InputFeed::Key(KeyCode::W, true);
    int shots = 0;
    for (int i = 0; i < 900; ++i) {
        RunFrames();
        // Keeps the largest number of shots alive in one frame, not the sum of those fired.
        shots = std::max(shots, static_cast<int>(StaticReferenceManager::AllProjectiles().size()));
        // Asked in each frame, as a look at the end would miss a player who slipped past and came
        // back. The margin lets him overlap the boss by up to half a unit.
        ASSERT_LT(player->specRigidbody()->UnitBottom(), boss->specRigidbody()->UnitBottom() + 0.5f);
    }
    InputFeed::Key(KeyCode::W, false);
    EXPECT_GT(shots, 20);
    EXPECT_LT(boss->specRigidbody()->UnitBottom(), top - 2);
    EXPECT_LT(camera->OverridePosition.y, view - 2);

    // The object and its body are needed after boss has become empty, so they are noted before the
    // kill.
    GameObject* remains = boss->gameObject();
    SpeculativeRigidbody* body = boss->specRigidbody();
    Kill(boss);
    RunUntil([&] { return !boss; });
    RunUntil([&] { return FindFirst<RewardPedestal>() != nullptr; });
    auto* reward = FindFirst<RewardPedestal>();
    // A chance of 1 leaves no room for luck: if the pedestal is still no mimic after 240 frames,
    // something other than the roll has prevented it.
    reward->overrideMimicChance = 1;  // but its room allows none
    RunFrames(240);
    EXPECT_FALSE(reward->IsMimic());
    EXPECT_TRUE(remains->IsActive());
    // The way through shows in the colliders: the first one no longer blocks, while the third is
    // in force although the fight is over.
    EXPECT_FALSE(body->PixelColliders[0]->Enabled);
    EXPECT_TRUE(body->PixelColliders[2]->Enabled);
    EXPECT_FALSE(room->IsSealed());
}

// His partner may fight on.
TEST_F(CupboardFightTest, WhoeverEscapesIsFreeOfItsCameraAndBounds) {
    Begin("cupboard");
    WalkIn();
    SkipIntro();
    RunFrames(60);
    RoomHandler* start = GameManager::Instance()->Dungeon()->data->Entrance;
    // Were both the same room, the player would not have escaped at all and the checks below would
    // say nothing.
    ASSERT_NE(start, room);
    player->WarpToPoint(start->GetCenteredVisibleClearSpot(3, 3).ToCenterVector2());
    player->ForceChangeRoom(start);
    RunFrames(2);
    EXPECT_FALSE(GameManager::Instance()->MainCameraController()->ManualControl());
    const Vector2 place = player->CenterPosition();
    InputFeed::Key(KeyCode::S, true);
    RunFrames(10);
    InputFeed::Key(KeyCode::S, false);
    // Ten frames of walking down must carry him more than 0.2 units, which shows that no bound of
    // the fight holds him in place.
    EXPECT_LT(player->CenterPosition().y, place.y - 0.2f);
}

TEST_F(CupboardChallengeTest, MarksmenRideOnTheCupboard) {
    Begin("cupboard");
    WalkIn();
    SkipIntro();
    ExpectChallenge("Top Shelf");
    BecomeTarget();
    RunFrames(10);
    // The references are tested again after the kill, where they have to turn empty along with the
    // boss.
    std::vector<Ref<AIActor>> snipers;
    for (AIActor* enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
        if (enemy != boss) snipers.push_back(enemy);
    ASSERT_EQ(snipers.size(), 2u);
    // The offset from the boss, not a place in the room: if both sink by 2 units it stays the
    // same, so a change means that the rider has slipped.
    auto place = [&] { return snipers[0]->specRigidbody()->UnitCenter() - boss->specRigidbody()->UnitCenter(); };
    const Vector2 seat = place();
    const float top = boss->specRigidbody()->UnitBottom();
    // A heavy hit with an upward push. The marksman has to survive it and keep his seat while the
    // boss moves on.
    snipers[0]->healthHaver()->ApplyDamage(1000, {0, 30}, "Test");
    LeaveAttack("none");
    RunFrames(300);
    ASSERT_TRUE(snipers[0]);
    EXPECT_LT(boss->specRigidbody()->UnitBottom(), top - 0.5f);
    EXPECT_LT(Vector2::Distance(place(), seat), 0.1f);
    EXPECT_GT(CountShots(300), 0);

    Kill(boss);
    // The riders go with the boss although nobody has killed them, and the room opens after that.
    RunUntil([&] { return !boss && !snipers[0] && !snipers[1]; });
    RunFrames(120);
    EXPECT_FALSE(room->IsSealed());
}
