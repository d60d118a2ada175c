/*
 * Checks the order in which the tower has to be taken apart: a battery's destruction opens an
 * iris, the iris can then be destroyed, and the boss becomes vulnerable once both sides are done.
 * The sequence is run in both phases, with the irises swapped in the second. The behaviours are
 * interrupted first, so the tower doesn't attack meanwhile.
 */
#include <gtest/gtest.h>

#include "BossFight.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "bosses/tower/TowerBossController.h"
#include "bosses/tower/TowerBossParts.h"
#include "dungeon/rooms/RoomHandler.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

using TowerFightTest = BossFight;

TEST_F(TowerFightTest, TowerCanBeHurtOnlyWithoutItsFuses) {
    Begin("tower");
    // Switches the boss off and on again before the fight, which has to work all the same
    // afterwards.
    for (bool isNear : {false, true}) {
        boss->gameObject()->SetActive(isNear);
        RunFrames(2);
    }
    player->WarpToPoint(boss->CenterPosition() - Vector2(4, 12));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    boss->behaviorSpeculator()->InterruptAndDisable();
    auto* tower = boss->GetComponent<TowerBossController>();
    std::vector<TowerBossBatteryController*> batteries = FindAll<TowerBossBatteryController>();
    // Sorted from left to right, so that index 0 is the left battery, as it is the left iris in
    // the array below.
    std::ranges::sort(batteries, {}, [](const auto* battery) { return battery->transform()->Position().x; });
    // Waits until the part can be hurt, which also lets a battery recover from an earlier round.
    auto destroy = [&](const OrvikBehaviour* part) {
        RunUntil([&] { return part->healthHaver()->IsVulnerable(); });
        part->healthHaver()->ApplyDamage(1000, {}, "Test");
        RunFrames(2);
    };
    const std::array irises = {tower->irisLeft.Get(), tower->irisRight.Get()};
    auto openCockpit = [&](bool isSwapped) {
        for (size_t side : {0, 1}) {
            EXPECT_FALSE(boss->healthHaver()->IsVulnerable());
            destroy(batteries[side]);
            EXPECT_FALSE(batteries[side]->IsVulnerable());
            // Swapped, battery 0 opens iris 1 and battery 1 opens iris 0.
            TowerBossIrisController* iris = irises[isSwapped ? 1 - side : side];
            ASSERT_TRUE(iris->IsOpen());
            destroy(iris);
            EXPECT_FALSE(iris->IsOpen());
        }
        EXPECT_TRUE(boss->healthHaver()->IsVulnerable());
    };

    destroy(batteries[0]);
    // 605 frames without touching the open iris; openCockpit then has to destroy the same battery
    // once more.
    RunFrames(10 * 60 + 5);
    EXPECT_FALSE(irises[0]->IsOpen()) << "it shuts again";
    openCockpit(false);
    EXPECT_TRUE(room->IsSealed());
    Wound(boss);
    RunFrames(2);
    EXPECT_EQ(tower->currentPhase, TowerBossController::TowerBossPhase::PHASE_TWO);
    openCockpit(true);
    Kill(boss);
    RunUntil([&] { return !boss; });
    EXPECT_FALSE(room->IsSealed());
}
