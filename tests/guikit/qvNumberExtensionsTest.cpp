/*
 * Checks the helpers that snap numbers and vectors to multiples of a step, negative input and a
 * step of zero included.
 */
#include "guikit/qvNumberExtensions.h"

#include <gtest/gtest.h>

#include "guikit/qvVectorExtensions.h"

TEST(qvNumberExtensionsTest, RoundsToSteps) {
    EXPECT_EQ(Quantize(-0.3f, 0.25f), -0.5f);
    EXPECT_EQ(Quantize(7.5f, 0.0f), 7.5f);
    // Ints go toward zero (-7 / 4 is -1), floats down (-1.2 steps become -2).
    EXPECT_EQ(Quantize(-7, 4), -4);
    EXPECT_EQ(Quantize(7, 0), 7);
    // Halves go to the even number here, and up there.
    EXPECT_EQ(Quantize(Vector3(0.5f, 1.5f, -2.6f), 1), Vector3(0, 2, -3));
    EXPECT_EQ(QuantizeFloor(Vector3(0.5f, 1.5f, -2.6f), 1), Vector3(0, 1, -3));
    EXPECT_EQ(RoundToNearest(2.5f, 1.0f), 3);
    EXPECT_EQ(RoundToNearest(14, 5), 15);
    EXPECT_EQ(RoundToNearest(-14, 5), -10);
}
