/*
 * Runs one frame of a sixtieth of a second and checks that a mover changes place by its old
 * velocity before the acceleration counts.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "core/OrvikTime.h"
#include "core/SimpleMover.h"

TEST(SimpleMoverTest, UsesTheSpeedFromBefore) {
    auto* mover = GameObject::Create()->AddComponent<SimpleMover>();
    mover->velocity = {60, 0, 0};
    mover->acceleration = {0, -600, 0};
    RunFrames();
    OrvikTime::CacheDeltaTimeForFrame();
    // The first frames have already moved and accelerated it, so both values are set again before
    // the measured frame.
    mover->transform()->SetPosition({});
    mover->velocity = {60, 0, 0};
    RunFrames();
    // 60 / 60 gives 1 to the right and nothing down yet, while the velocity has already gained
    // -600 / 60 = -10.
    EXPECT_EQ(mover->transform()->Position(), Vector3(1, 0));
    EXPECT_EQ(mover->velocity, Vector3(60, -10));
}
