/*
 * Fights the bell boss through its hiding attack twice and then runs its mine script by hand.
 * LeaveAttack steers which attack comes next, and the living enemies besides the boss are counted
 * to follow each phase. The scripts run on the boss's own bullet bank, so it has to stay alive
 * until they are done.
 */
#include <gtest/gtest.h>

#include "BossFight.h"
#include "actors/AIActor.h"
#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "bulletscript/BulletScriptSource.h"
#include "combat/shots/Projectile.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/loot/RewardPedestal.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"

using BellFightTest = BossFight;

TEST_F(BellFightTest, BellHidesBelowOneOfManyAndTakesBackItsMines) {
    Begin("bell");
    const Vector2 corner = room->area->UnitBottomLeft();
    player->WarpToPoint(corner + Vector2(4, 4));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    auto others = [&] {
        std::vector<AIActor*> enemies;
        for (AIActor* enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
            if (enemy != boss && enemy->healthHaver()->IsAlive()) enemies.push_back(enemy);
        return enemies;
    };
    LeaveAttack("shells");
    // The first round kills the bell that hides the boss; the second leaves all of them alone to
    // see what they do by themselves.
    for (bool isFound : {true, false}) {
        RunUntil([&] { return others().size() == 5; });
        LeaveAttack("");
        RunFrames(90);
        // Shots from before would spoil the exact count below.
        StaticReferenceManager::DestroyAllProjectiles();
        const std::vector<AIActor*> bells = others();
        // The right bell is the one without a script to fire when it goes.
        AIActor* right =
            *std::ranges::find_if(bells, [](AIActor* bell) { return !bell->healthHaver()->spawnBulletScript; });
        const Vector2 place = right->specRigidbody()->UnitBottomCenter();
        if (isFound) {
            Kill(right);
            EXPECT_LT(Vector2::Distance(boss->specRigidbody()->UnitBottomCenter(), place), 1);
        }
        RunUntil([&] { return others().empty(); });
        // Nobody fires after the right guess. Otherwise the four wrong bells leave 23 shots each,
        // 92 together.
        EXPECT_EQ(StaticReferenceManager::AllProjectiles().size(), isFound ? 0u : 4u * 23);
        RunUntil([&] { return boss->healthHaver()->minimumHealth == 0; });
        EXPECT_FALSE(boss->IsGone);
        LeaveAttack("shells");
    }
    LeaveAttack("");

    player->WarpToPoint(corner + Vector2(1, 1));
    BulletScriptSelector script;
    script.scriptTypeName = "ZozeZediraMineCircle1";
    BulletScriptSource* source = BulletScriptSource::Run(boss->gameObject(), boss->bulletBank(), script);
    size_t mines = 0;
    // Keeps the highest number seen, since the mines are gone again when the script ends.
    for (; !source->IsEnded(); RunFrames()) mines = std::max(mines, others().size());
    EXPECT_LE(mines, 9u);
    EXPECT_GE(mines, 6u);  // the walls may catch those of the widest ring
    EXPECT_TRUE(others().empty());

    source = BulletScriptSource::Run(boss->gameObject(), boss->bulletBank(), script);
    RunUntil([&] { return others().size() > 2; });
    RunFrames(5);
    // Stops the script in the middle, with more than two mines out, so clearing up can't depend on
    // its reaching the end.
    source->ForceStop();
    RunFrames(120);
    EXPECT_TRUE(others().empty()) << "also those that were in the air";

    Kill(boss);
    RunUntil([&] { return !boss; });
    EXPECT_FALSE(room->IsSealed());
    EXPECT_TRUE(FindFirst<RewardPedestal>());
}
