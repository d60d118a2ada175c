/*
 * Tests the "gorgon" boss: its dive, its gaze, which turns a player to stone if he looks at her,
 * and the statue that it leaves. The first test leaves the boss one attack at a time, so that it
 * can wait for a certain state and act within it. Where the mouse points decides which way the
 * player looks, for the gaze as well as for the shots at the statue. The second test kills the
 * boss on a teleporter, where no statue may remain.
 */
#include <gtest/gtest.h>

#include "BossFight.h"
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "bosses/gorgon/RivaraDeathController.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/loot/RewardPedestal.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "world/elevators/TeleporterController.h"

using GorgonFightTest = BossFight;

TEST_F(GorgonFightTest, GorgonDivesStaresAndTurnsToStone) {
    Begin("gorgon");
    player->WarpToPoint(boss->CenterPosition() - Vector2(8, 6));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    LeaveAttack("dive");
    RunUntil([&] { return boss->IsGone; });
    // Killed in the middle of its dive it has to live on, for it must come up again before it can
    // die.
    Kill(boss);
    ASSERT_TRUE(boss->healthHaver()->IsAlive());
    const Vector2 corner = room->area->UnitBottomLeft(), farCorner = room->area->UnitTopRight();
    // The corner is close to two walls, which makes it a hard case for the bounds that are checked
    // while the boss is away.
    player->WarpToPoint(corner + Vector2(1, 1));
    while (boss->IsGone) {
        RunFrames();
        const PixelCollider& body = *boss->specRigidbody()->PrimaryPixelCollider();
        ASSERT_TRUE(body.UnitLeft() >= corner.x && body.UnitBottom() >= corner.y && body.UnitRight() <= farCorner.x &&
                    body.UnitTop() <= farCorner.y);
    }
    // The lower limit of its health is lifted some time after it has come up; from then on a kill
    // is final.
    RunUntil([&] { return boss->healthHaver()->minimumHealth == 0; });

    InputFeed::MoveMouse({1270, 360});  // he looks to the right
    LeaveAttack("gaze");
    for (bool looksAtHer : {true, false}) {
        RunUntil([&] { return boss->aiAnimator()->IsPlaying("gaze"); });
        // He looks to the right throughout. At 5 units to her left he faces her and turns to
        // stone; at 5 units to her right she is behind his back and he does not.
        player->WarpToPoint(boss->CenterPosition() + Vector2(looksAtHer ? -5 : 5, 0));
        player->CurrentStoneGunTimer = 0;
        bool isStone = false;
        // Looks at the timer in each frame of the clip and remembers a single hit, since the stare
        // may take effect at any point of it. The reset above keeps the first pass from counting
        // in the second.
        for (; boss->aiAnimator()->IsPlaying("gaze"); RunFrames()) isStone |= player->CurrentStoneGunTimer > 0;
        EXPECT_EQ(isStone, looksAtHer);
    }

    player->WarpToPoint(corner + Vector2(1, 1));
    Kill(boss);
    RunUntil([&] { return !boss; });
    Ref<RivaraDeathController> statue = FindFirst<RivaraDeathController>();
    ASSERT_TRUE(statue);
    RunFrames(60);
    EXPECT_FALSE(room->IsSealed());
    EXPECT_TRUE(FindFirst<RewardPedestal>());
    // He must not be stone while he shoots. The statue is 3 units to his right, where the mouse
    // still points, so holding the button is enough to break it.
    player->CurrentStoneGunTimer = 0;
    player->WarpToPoint(statue->specRigidbody()->UnitCenter() - Vector2(3, 0));
    InputFeed::MouseButton(0, true);
    RunUntil([&] { return !statue; });
}

TEST_F(GorgonFightTest, NoStatueStaysOnATeleporter) {
    Begin("gorgon");
    room->AddProceduralTeleporterToRoom();
    const auto* pad = FindFirst<TeleporterController>();
    ASSERT_TRUE(pad);
    player->WarpToPoint(boss->CenterPosition() - Vector2(8, 6));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    boss->behaviorSpeculator()->InterruptAndDisable();
    boss->transform()->SetPosition(pad->transform()->Position());
    // Moving the transform alone is not enough here: the body is set up again, so that the boss
    // dies on the pad in the physics too.
    boss->specRigidbody()->Reinitialize();
    Kill(boss);
    RunUntil([&] { return !boss; });
    RunFrames(60);
    EXPECT_FALSE(FindFirst<RivaraDeathController>());
}
