/*
 * Checks that the game speed is the product of factors held per owner, and that the scaled clock
 * moves once a frame. The state is static, so the first test clears it at both ends.
 */
#include "core/OrvikTime.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "core/PeersFrame.h"
#include "modes/ChallengeManager.h"

TEST(OrvikTimeTest, SpeedIsTheProductOfAllFactors) {
    OrvikTime::ClearAllMultipliers();
    Ref<GameObject> pause = GameObject::Create(), item = GameObject::Create();
    OrvikTime::RegisterTimeScaleMultiplier(0.5f, item);
    OrvikTime::RegisterTimeScaleMultiplier(0.5f, item);
    // Registering twice for one owner multiplies his factors, while the Set below replaces what he
    // had.
    EXPECT_EQ(Time::TimeScale(), 0.25f);
    OrvikTime::SetTimeScaleMultiplier(0.5f, item);
    OrvikTime::RegisterTimeScaleMultiplier(3, pause);
    // 0.5 * 3 is 1.5, but outside challenge mode the speed is capped at 1.
    EXPECT_EQ(Time::TimeScale(), 1);
    ChallengeManager::CHALLENGE_MODE_ACTIVE = true;
    OrvikTime::UpdateTimeScale();
    EXPECT_EQ(Time::TimeScale(), 1.5f);
    ChallengeManager::CHALLENGE_MODE_ACTIVE = false;

    // Whoever is destroyed slows nobody any more, and may still say so himself.
    pause->DestroyNow();
    // The factor of the destroyed owner is dropped here, which leaves only the item's 0.5.
    OrvikTime::CacheDeltaTimeForFrame();
    EXPECT_EQ(Time::TimeScale(), 0.5f);
    OrvikTime::ClearMultiplier(pause.Identity());
    EXPECT_EQ(Time::TimeScale(), 0.5f);
    ExpectError("TIMESCALE WAS MY NAN ALL ALONG");
    // A NaN factor is reported and the speed becomes 1.
    OrvikTime::SetTimeScaleMultiplier(NAN, item);
    EXPECT_EQ(Time::TimeScale(), 1);
    OrvikTime::ClearAllMultipliers();
}

TEST(OrvikTimeTest, ScaledClockAdvancesOnceAFrame) {
    float before = OrvikTime::ScaledTimeSinceStartup();
    RunFrames();
    OrvikTime::CacheDeltaTimeForFrame();
    {
        // The longer frame time holds only in this block. Reading the clock here must not advance
        // it a second time, or the difference would exceed 1 / 60.
        const PeersFrame longer(0.1f);
        OrvikTime::ScaledTimeSinceStartup();
    }
    EXPECT_NEAR(OrvikTime::ScaledTimeSinceStartup() - before, 1.0f / 60.0f, 1e-5f);
}
