/*
 * Plays the priest's boss fight, once by itself and once with a challenge. Both tests begin the
 * fight, set off the intro by moving the player near the room's lower left corner, and then follow
 * the room's darkness as it comes and goes. The first counts the shots that fly in the dark and
 * checks what a death there leaves behind, the second counts the enemies that stand around him
 * once it is light.
 */
#include <gtest/gtest.h>

#include "BossFight.h"
#include "actors/AIActor.h"
#include "combat/shots/Projectile.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/loot/RewardPedestal.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"

using PriestFightTest = BossFight;
using PriestChallengeTest = BossChallenge;

TEST_F(PriestFightTest, PriestMeltsIntoTheDarkAndShootsOutOfIt) {
    Begin("priest");
    const Vector2 corner = room->area->UnitBottomLeft();
    player->WarpToPoint(corner + Vector2(4, 4));
    RunUntil([] { return GameManager::IsBossIntro; });
    RunUntil([] { return !GameManager::IsBossIntro; });
    LeaveAttack("darkness");
    RunUntil([&] { return room->IsDarkAndTerrifying; });
    EXPECT_FALSE(boss->specRigidbody()->IsEnabled()) << "nobody can hit him there";
    size_t shots = 0;
    // RunFrames is the loop's step, so this keeps the largest number of projectiles alive at once
    // within 300 frames, not the number fired.
    for (int i = 0; i < 300; ++i, RunFrames()) shots = std::max(shots, StaticReferenceManager::AllProjectiles().size());
    EXPECT_GT(shots, 25u);

    Kill(boss);  // by a flame that he took along
    RunUntil([&] { return !room->IsDarkAndTerrifying; });
    RunUntil([&] { return !boss; });
    RunFrames(60);
    EXPECT_FALSE(room->IsSealed());
    EXPECT_TRUE(FindFirst<RewardPedestal>());
}

TEST_F(PriestChallengeTest, CandlesComeWithThePriestsLight) {
    Begin("priest");
    player->WarpToPoint(room->area->UnitBottomLeft() + Vector2(4, 4));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    ExpectChallenge("Evening Service");
    RunUntil([&] { return room->IsDarkAndTerrifying; });
    EXPECT_EQ(room->GetActiveEnemiesCount(RoomHandler::ActiveEnemyType::All), 1);
    RunUntil([&] { return !room->IsDarkAndTerrifying; });
    const auto enemies = room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All);
    // One enemy in the dark and seven after it: six have joined by the first frame of light.
    EXPECT_EQ(enemies.size(), 7u);
    for (const AIActor* enemy : enemies)
        EXPECT_LE(Vector2::Distance(enemy->CenterPosition(), boss->CenterPosition()), 21);
}
