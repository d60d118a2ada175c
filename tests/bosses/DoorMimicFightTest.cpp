/*
 * Follows the "doormimic" boss from its place in the room to the gate for the intro and back again
 * for the fight. The gate's position, read once the player has walked in, serves to find both the
 * disguised boss and the bars that seal the doorway.
 */
#include <gtest/gtest.h>

#include "BossFight.h"
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/DungeonDoorSubsidiaryBlocker.h"
#include "engine/scene/Scene.h"

using DoorMimicFightTest = BossFight;

TEST_F(DoorMimicFightTest, DoorMimicStandsInItsGateAndBarsItForTheFight) {
    Begin("doormimic");
    // Noted before anyone walks in, since the boss has to be back at exactly this point once the
    // intro is skipped.
    const Vector2 place = boss->transform()->Position();
    WalkIn();
    auto* gate = FindObject("TombrelBossDoor(Clone)")->GetComponent<DungeonDoorController>();
    const Vector2 doorway = gate->transform()->Position();
    RunUntil([&] { return Vector2::Distance(boss->transform()->Position(), doorway) < 2; });
    const float facing = boss->aiAnimator()->FacingDirection();
    RunFrames(150);
    EXPECT_NE(boss->aiAnimator()->FacingDirection(), facing) << "it turns to whoever came in";

    SkipIntro();
    EXPECT_EQ(Vector2(boss->transform()->Position()), place);
    auto* bars = FindFirst<DungeonDoorSubsidiaryBlocker>();
    ASSERT_TRUE(bars);
    EXPECT_TRUE(bars->isSealed);
    EXPECT_LT(Vector2::Distance(bars->transform()->Position(), doorway), 1.5f);
    Kill(boss);
    RunFrames(30);
    EXPECT_FALSE(bars->isSealed);
}
