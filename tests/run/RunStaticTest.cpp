#include "run/RunStatic.h"

#include <gtest/gtest.h>

#include "world/HeartDispenser.h"

// Whoever comes back to a session gets them from his partner.
TEST(RunStaticTest, NumbersThatNoRunHasChangeNothing) {
    int& hearts = HeartDispenser::CurrentHalfHeartsStored;
    RunStatic::Values values;
    float& told = values["HeartDispenser::CurrentHalfHeartsStored"];
    for (float value : {3.0f, 1e30f, -1e30f, std::numeric_limits<float>::quiet_NaN()}) {
        told = value;
        RunStatic::RestoreAll(values);
        EXPECT_EQ(hearts, 3) << value;
    }
    hearts = 0;
}
