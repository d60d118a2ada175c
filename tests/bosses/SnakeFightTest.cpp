/*
 * Tests the snake, a head with a chain of body segments linked in both directions. The first test
 * follows it from the figure it draws in its intro through its spacing, the loss of a segment's
 * shell, a meal that makes it longer, and its death. The second checks that it reaches a player on
 * the other side of an obstacle.
 */
#include <gtest/gtest.h>

#include "BossFight.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "bosses/serpent/RozidivuvaBodyController.h"
#include "bosses/serpent/RozidivuvaBodyPickupController.h"
#include "bosses/serpent/RozidivuvaHeadController.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/TombrelFlags.h"
#include "world/breakables/MajorBreakable.h"

using SnakeFightTest = BossFight;

TEST_F(SnakeFightTest, SnakeFollowsItsHeadAndGrowsWithWhatItEats) {
    Begin("snake");
    auto* head = boss->GetComponent<RozidivuvaHeadController>();
    player->WarpToPoint(boss->CenterPosition() - Vector2(14, 8));
    RunUntil([] { return GameManager::IsBossIntro; });
    const Vector2 start = boss->transform()->Position();
    // Keeps the greatest sideways distance from the start, as the snake has come back part of the
    // way by the time the loop ends.
    float reach = 0;
    for (int i = 0; i < 300; ++i) {
        RunFrames();
        reach = std::max(reach, std::abs(boss->transform()->Position().x - start.x));
    }
    EXPECT_NEAR(reach, 8, 0.3f) << "it draws an eight";
    SkipIntro();
    RunFrames(300);
    const size_t length = head->Body.size();
    EXPECT_EQ(length, 8);
    // Neighbours lie the sum of their attach radii apart along the path. In a bend the straight
    // line between them is shorter, so that distance has only an upper limit.
    for (const RozidivuvaSegment* part = head; part->next; part = part->next) {
        const float spacing = part->attachRadius + part->next->attachRadius;
        EXPECT_NEAR(part->next->PathDist - part->PathDist, spacing, 0.01f);
        EXPECT_LT(Vector2::Distance(part->center->Position(), part->next->center->Position()), spacing + 0.1f);
    }

    auto* last = As<RozidivuvaBodyController>(head->Body.back().Get());
    last->majorBreakable()->Break({});
    // A segment that is broken must ignore an order to fire.
    last->Fire({"RozidivuvaCircleBursts1"});
    EXPECT_FALSE(last->IsShooting());

    Hit(boss, 0.25f * boss->healthHaver()->GetMaxHealth());
    // Read after the hit, so that any gain comes from the meal.
    const float health = boss->healthHaver()->GetCurrentHealth();
    RunFrames(2);
    EXPECT_EQ(head->AvailablePickups.Count(), 1);
    RunUntil([&] { return head->Body.size() > length; });
    EXPECT_GT(boss->healthHaver()->GetCurrentHealth(), health);
    // The new segment has to be linked backwards as well as forwards.
    EXPECT_EQ(head->next->previous, head);

    RunFrames(5);
    Kill(boss);  // with its mouth full
    RunUntil([&] { return !boss; });
    RunFrames(120);
    // Neither a segment nor a pickup may outlive the head, even one that was just being swallowed.
    EXPECT_TRUE(FindAll<RozidivuvaSegment>().empty());
    EXPECT_TRUE(FindAll<RozidivuvaBodyPickupController>().empty());
    EXPECT_TRUE(GameStatsManager::Instance()->GetFlag(TombrelFlags::BOSSKILLED_ROZIDIVUVA));
    EXPECT_FALSE(room->IsSealed());
}

TEST_F(SnakeFightTest, SnakeFindsItsWayAroundTheFurnace) {
    Begin("snake");
    player->WarpToPoint(boss->CenterPosition() - Vector2(14, 8));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    const Vector2 corner = room->area->UnitBottomLeft();
    boss->transform()->SetPosition(corner + Vector2(9, 20));
    boss->specRigidbody()->Reinitialize();
    // Head and player are at the same height, 31 - 9 = 22 units apart, with the furnace to be
    // passed on the way.
    player->WarpToPoint(corner + Vector2(31, 20));
    constexpr int kLongEnough = 1200;
    int frames = 0;
    // Ends when the snake is within five units or after 1200 frames; only in the second case does
    // frames reach the limit.
    while (++frames < kLongEnough && Vector2::Distance(boss->CenterPosition(), player->CenterPosition()) > 5)
        RunFrames();
    EXPECT_LT(frames, kLongEnough);
}
