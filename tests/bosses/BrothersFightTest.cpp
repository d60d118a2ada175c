/*
 * Fights the two brothers who share one room. The fixture keeps one of them as boss and the tests
 * find the other through BroController, holding a reference because he may be gone by the end. The
 * first death must only enrage the survivor, and what belongs to a won fight, such as the kill
 * camera, the flag and the open room, comes with the second.
 */
#include <gtest/gtest.h>

#include "BossFight.h"
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/AttackBehaviorGroup.h"
#include "ai/BehaviorSpeculator.h"
#include "bosses/brothers/BroController.h"
#include "bosses/common/BossKillCam.h"
#include "dungeon/rooms/RoomHandler.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/RunFloor.h"
#include "run/TombrelFlags.h"

using BrothersFightTest = BossFight;

TEST_F(BrothersFightTest, TwinsRageWhenTheyAreAlone) {
    Begin("brothers");
    WalkIn();
    RunUntil([] { return !GameManager::IsBossIntro; });
    Ref<AIActor> other = BroController::GetOtherBro(boss->gameObject())->aiActor();
    EXPECT_GT(Vector2::Distance(boss->CenterPosition(), other->CenterPosition()), 2);
    for (AIActor* brother : {boss.Get(), other.Get()}) EXPECT_FALSE(brother->aiAnimator()->LockFacingDirection);
    // Set low so that passing 150 after his brother's death can only come from healing.
    other->healthHaver()->ForceSetCurrentHealth(40);
    RunFrames(120);

    Kill(boss);
    EXPECT_FALSE(BossKillCam::BossDeathCamRunning);
    RunUntil([&] { return other->healthHaver()->GetCurrentHealth() > 150; });
    RunUntil([&] { return other->MovementSpeed == 5; });
    EXPECT_TRUE(other->behaviorSpeculator()->IsEnabled());
    EXPECT_FALSE(GameStatsManager::Instance()->GetFlag(TombrelFlags::BOSSKILLED_BULLET_BROS));
    BecomeTarget();
    // Keeps the name of the first attack after the rage begins; later ones don't overwrite it.
    std::string first;
    RunUntil([&] {
        const AttackBehaviorBase* attack = other->behaviorSpeculator()->ActiveContinuousAttackBehavior();
        // The active behaviour may be a group, which stands for the attack it is running at the
        // moment.
        if (const auto* group = As<AttackBehaviorGroup>(attack)) attack = group->CurrentBehavior();
        if (attack && first.empty()) first = attack->groupNickname;
        return other->aiAnimator()->IsPlaying("charge");
    });
    EXPECT_EQ(first, "angry");

    Kill(other);
    EXPECT_TRUE(BossKillCam::BossDeathCamRunning);
    RunUntil([&] { return !room->IsSealed(); });
    EXPECT_TRUE(GameStatsManager::Instance()->GetFlag(TombrelFlags::BOSSKILLED_BULLET_BROS));
}

TEST_F(BrothersFightTest, TheFloorCountsAsClearedOnceWhenBothFallTogether) {
    Begin("brothers");
    WalkIn();
    RunUntil([] { return !GameManager::IsBossIntro; });
    Ref<AIActor> other = BroController::GetOtherBro(boss->gameObject())->aiActor();
    ASSERT_FALSE(RunFloor::Current().countsCleared.empty());
    const TrackedStats cleared = RunFloor::Current().countsCleared[0];
    const float before = GameStatsManager::Instance()->GetPlayerStatValue(cleared);
    Kill(boss);
    // The second falls while the first is still dying, so both ends overlap and each might count
    // the floor.
    RunFrames(10);
    Kill(other);
    RunUntil([&] { return !room->IsSealed(); });
    // Exactly one more than before, not two, although two bosses died.
    EXPECT_EQ(GameStatsManager::Instance()->GetPlayerStatValue(cleared), before + 1);
}

// He has these rows for nothing else.
TEST_F(BrothersFightTest, OneShootsThroughTheRingsOfTheOther) {
    Begin("brothers");
    WalkIn();
    SkipIntro();
    BecomeTarget();
    // Only the boss is limited to this attack. The other keeps his own choice, so his rows must
    // come as an answer to it.
    LeaveAttack("shake");
    const AIActor* other = BroController::GetOtherBro(boss->gameObject())->aiActor();
    RunUntil([&] {
        const AttackBehaviorBase* attack = other->behaviorSpeculator()->AttackBehaviorGroup()->CurrentBehavior();
        return attack && attack->groupNickname == "rows";
    });
}
