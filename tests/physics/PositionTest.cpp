/*
 * Checks how a place in units is kept as a whole pixel and a remainder that together give the
 * units again.
 */
#include "physics/Position.h"

#include <gtest/gtest.h>

TEST(PositionTest, SplitsUnitsIntoTheNearestPixelAndTheRest) {
    const struct {
        float units;
        int pixel;
        float remainder;
    } cases[] = {
        {0.03125f, 0, 0.03125f}, {0.09375f, 2, -0.03125f}, {-0.03125f, 0, -0.03125f}, {-0.09375f, -2, 0.03125f},
        {2.5f, 40, 0},           {-1.02f, -16, -0.02f}};
    // Halves go to the even pixel: 0.03125 * 16 = 0.5 gives 0, 1.5 gives 2 with a negative
    // remainder.
    for (const auto& [units, pixel, remainder] : cases) {
        Position position(Vector2(units, 0));
        EXPECT_EQ(position.X(), pixel) << units;
        EXPECT_NEAR(position.Remainder().x, remainder, 1e-6f) << units;
        EXPECT_FLOAT_EQ(position.UnitX(), units);
    }
}

TEST(PositionTest, GathersPartsOfPixels) {
    Position position({0, 0}, {0.03f, 0.01f});
    EXPECT_EQ(position.GetPixelDelta({0.001f, 0}), IntVector2(0, 0));
    // 0.03 + 0.01 passes half a pixel, 0.03125; 0.03 + 0.001 doesn't.
    EXPECT_EQ(position.GetPixelDelta({0.01f, 0}), IntVector2(1, 0));
    EXPECT_EQ((position + IntVector2(3, 0)).Remainder(), position.Remainder());
    EXPECT_EQ((position + Vector2(0.01f, 0)).X(), 1);
    // Setting one axis clears the remainder of that axis only.
    position.SetX(5);
    EXPECT_EQ(position.Remainder(), Vector2(0, 0.01f));
}
