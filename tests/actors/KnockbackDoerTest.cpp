/*
 * Pushes a reaper and reads the velocity that KnockbackDoer leaves in its knockbackComponent after
 * some frames. PushedReaper drops the reaper's own start and frame, so nothing of its behaviour
 * mixes with the pushes. Single pushes fade with time, while continuous ones last until they are
 * ended by the number they were given.
 */
#include "actors/KnockbackDoer.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/ActiveKnockbackData.h"
#include "bosses/enemies/SuperReaperController.h"
#include "core/TimeInvariantBehaviour.h"

// Is pushed, but doesn't move.
class PushedReaper : public SuperReaperController {
public:
    void WhenStarted() override {}
    void EachFrame() override {}
    // Passes over SuperReaperController's version, since the start that would go before it is left
    // out too.
    void WhenDestroyed() override { OrvikBehaviour::WhenDestroyed(); }
};
CLASS(PushedReaper, SuperReaperController);

class KnockbackDoerTest : public testing::Test {
protected:
    KnockbackDoerTest() {
        GameObject* object = GameObject::Create("Reaper");
        object->AddComponent<EarlyUpdater>();
        reaper = object->AddComponent<PushedReaper>();
        knockback = object->AddComponent<KnockbackDoer>();
        RunFrames(2);
    }
    Vector2 VelocityAfter(int frames) {
        RunFrames(frames);
        return reaper->knockbackComponent;
    }

    PushedReaper* reaper;
    KnockbackDoer* knockback;
};

TEST_F(KnockbackDoerTest, PushesFadeAndWeighLessOnTheHeavy) {
    knockback->weight = 20;
    knockback->ApplyKnockback({3, 0}, 20);
    // 7.5 is left after a quarter of a second. After 33 frames the velocity is exactly zero, so a
    // push really ends.
    EXPECT_NEAR(VelocityAfter(15).x, 7.5f, 0.01f);
    RunFrames(17);
    EXPECT_EQ(VelocityAfter(1), Vector2());
}

TEST_F(KnockbackDoerTest, OneSourcePushesOnceAtATime) {
    GameObject* shot = GameObject::Create("Shot");
    EXPECT_TRUE(knockback->ApplySourcedKnockback({1, 0}, 10, shot));
    // Refused while the first push of this shot lasts. A push without a source still gets through,
    // and after 32 frames the shot may push again.
    EXPECT_FALSE(knockback->ApplySourcedKnockback({1, 0}, 10, shot));
    EXPECT_TRUE(knockback->ApplyKnockback({1, 0}, 10));
    RunFrames(32);
    EXPECT_TRUE(knockback->ApplySourcedKnockback({1, 0}, 10, shot));
}

TEST_F(KnockbackDoerTest, OnlyImmutablePushesMoveTheImmobile) {
    // A time of 100 s keeps the fading too small to notice. The last argument makes a push
    // immutable.
    knockback->ApplyKnockback({1, 0}, 10, 100, false);
    knockback->ApplyKnockback({0, 1}, 10, 100, true);
    knockback->SetImmobile(true, "Like-a-boss");
    EXPECT_FALSE(knockback->ApplyKnockback({1, 0}, 10));
    EXPECT_NEAR(VelocityAfter(1).x, 0, 0.01f);
    EXPECT_NEAR(reaper->knockbackComponent.y, 10, 0.01f);
    knockback->SetImmobile(false, "");
    // The ordinary push was held back, not removed, and returns with its full 10.
    EXPECT_NEAR(VelocityAfter(1).x, 10, 0.01f);
}

TEST_F(KnockbackDoerTest, ContinuousPushesLastUntilTheyAreEnded) {
    int wind = knockback->ApplyContinuousKnockback({1, 0}, 4);
    int belt = knockback->ApplyContinuousKnockback({0, 1}, 3);
    EXPECT_EQ(VelocityAfter(100), Vector2(4, 3));
    knockback->EndContinuousKnockback(wind);
    EXPECT_EQ(VelocityAfter(1), Vector2(0, 3));
    knockback->EndContinuousKnockback(belt);
    EXPECT_EQ(VelocityAfter(1), Vector2());
    // With both pushes ended the numbers begin at 0 again, so a number is no longer valid once its
    // push has ended.
    EXPECT_EQ(knockback->ApplyContinuousKnockback({1, 0}, 4), 0);
}
