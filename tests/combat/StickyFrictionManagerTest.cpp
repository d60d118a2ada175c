/*
 * Asks the manager for short stops of time and compares the time scale frame by frame with what is
 * expected. The fixture fixes a frame at a sixtieth of a second and supplies fresh options, and
 * puts the shared time scale back afterwards, as a test may end while time is stopped.
 */
#include "combat/StickyFrictionManager.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"

namespace {
class StickyFrictionManagerTest : public testing::Test {
protected:
    StickyFrictionManager* manager = StickyFrictionManager::Instance();

    StickyFrictionManagerTest() {
        GameManager::INVARIANT_DELTA_TIME = 1.0f / 60;
        GameManager::SetOptions(New<GameOptions>());
    }
    ~StickyFrictionManagerTest() override {
        GameManager::SetOptions(nullptr);
        Time::SetTimeScale(1);
    }
    // The speeds of time in the next frames.
    static std::vector<float> Run(int frames) {
        std::vector<float> speeds;
        for (int i = 0; i < frames; ++i) {
            RunFrames();
            speeds.push_back(Time::TimeScale());
        }
        return speeds;
    }
};
}  // namespace

TEST_F(StickyFrictionManagerTest, StopsTimeForAMoment) {
    manager->RegisterDeathStickyFriction();
    manager->RegisterDeathStickyFriction();  // has no effect so soon after the other
    EXPECT_EQ(Run(6), (std::vector<float>{0, 0, 0, 0, 1, 1}));

    // Three quarters of a second after another, half of it.
    Run(60);
    manager->RegisterDeathStickyFriction();
    // The first frame shows the stop, and the 45 together are the three quarters of a second.
    EXPECT_EQ(Run(45)[0], 0);
    manager->RegisterDeathStickyFriction();
    EXPECT_NEAR(Run(1)[0], 0.5f, 0.05f);
}

TEST_F(StickyFrictionManagerTest, FollowsTheOptions) {
    struct {
        float multiplier;
        // A stop of 0.075 seconds is 4.5 frames, so at full strength all four frames stand still.
        // Half of it is 2.25 frames and stops two, and zero stops none.
        std::vector<float> speeds;
    } cases[] = {{0, {1, 1, 1, 1}}, {0.5f, {0, 0, 1, 1}}, {1, {0, 0, 0, 0}}};
    for (const auto& [multiplier, speeds] : cases) {
        GameManager::Options()->m_stickyFrictionMultiplier = multiplier;
        manager->RegisterCustomStickyFriction(0.075f, 0, false, true);
        EXPECT_EQ(Run(4), speeds);
    }
}

TEST_F(StickyFrictionManagerTest, GrowsWithTheDamage) {
    // A damage of 15 is halfway between 10 and 20, which gives 0.06 seconds, halfway between 0.02
    // and 0.1. That is 3.6 frames, of which three stand still.
    StickyFrictionManager::DamageFriction friction{true, 0.02f, 0.1f, 10, 20};
    manager->RegisterDamageStickyFriction(15, friction);
    EXPECT_EQ(Run(5), (std::vector<float>{0, 0, 0, 1, 1}));
}

TEST_F(StickyFrictionManagerTest, EasesBackAndLetsGoWithItsScene) {
    manager->RegisterCustomStickyFriction(0.2f, 0, true);
    // Six frames are half of the 0.2 seconds, and the speed is then 0.5 * 0.5 * 0.5 = 0.125, as
    // with a cubic curve.
    EXPECT_NEAR(Run(6).back(), 0.125f, 0.001f);
    manager->RegisterCustomStickyFriction(1, 0.25f, false, true);
    EXPECT_EQ(Run(1)[0], 1);  // too soon
    manager->gameObject()->DestroyNow();
    EXPECT_EQ(Time::TimeScale(), 1);
}
