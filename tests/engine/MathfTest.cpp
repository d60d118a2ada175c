/*
 * Pins down the edges of the scalar and 2D vector maths, where a plausible rewrite would differ
 * first: halves, overflow, the seam of a circle, steps past the target, zero lengths and zero
 * time.
 */
#include "engine/math/Mathf.h"

#include <gtest/gtest.h>

#include "engine/math/Vector.h"

TEST(MathfTest, RoundsHalvesToEven) {
    // A half goes to the even neighbour, so 1.5 and 2.5 both give 2.
    const float table[][2] = {{0.5f, 0}, {1.5f, 2}, {2.5f, 2}, {-0.5f, 0}, {-1.5f, -2}, {2.6f, 3}};
    for (auto [value, rounded] : table) EXPECT_EQ(Mathf::RoundToInt(value), rounded) << value;
    EXPECT_EQ(Mathf::FloorToInt(-0.25f), -1);
    // Too large for an int, where a plain cast would be undefined, so the result stops at the
    // limit.
    EXPECT_EQ(Mathf::CeilToInt(1e20f), INT32_MAX);
    EXPECT_EQ(Mathf::FloorToInt(-1e20f), INT32_MIN);
}

TEST(MathfTest, WrapsNumbersAndAngles) {
    EXPECT_FLOAT_EQ(Mathf::Repeat(-1, 3), 2);
    EXPECT_FLOAT_EQ(Mathf::PingPong(4, 3), 2);
    EXPECT_FLOAT_EQ(Mathf::PingPong(-1, 3), 1);
    EXPECT_FLOAT_EQ(Mathf::DeltaAngle(350, 10), 20);
    // Exactly half a turn could go either way; the positive one is expected.
    EXPECT_FLOAT_EQ(Mathf::DeltaAngle(10, -170), 180);
    // The result isn't wrapped: 350 plus half of 20 is 360, not 0.
    EXPECT_FLOAT_EQ(Mathf::LerpAngle(350, 10, 0.5f), 360);
    EXPECT_FLOAT_EQ(Mathf::MoveTowardsAngle(10, 350, 5), 5);
    EXPECT_FLOAT_EQ(Mathf::MoveTowardsAngle(10, 350, 30), 350);
}

TEST(MathfTest, StepsAndBlendsStopAtTheirEnds) {
    EXPECT_EQ(Mathf::MoveTowards(1, -1, 0.5f), 0.5f);
    EXPECT_EQ(Mathf::MoveTowards(1, -1, 5), -1);
    EXPECT_EQ(Mathf::Lerp(2, 4, 3), 4);
    EXPECT_EQ(Mathf::LerpUnclamped(2, 4, 3), 8);
    EXPECT_EQ(Mathf::InverseLerp(3, 3, 5), 0);
    // With t = 0.25, t * t * (3 - 2t) is 0.15625, and 10 + 10 * 0.15625 is 11.5625.
    EXPECT_FLOAT_EQ(Mathf::SmoothStep(10, 20, 0.25f), 11.5625f);
    EXPECT_EQ(Mathf::Sign(0), 1);
    EXPECT_TRUE(Mathf::Approximately(1000000, 1000000.5f));
    EXPECT_FALSE(Mathf::Approximately(0, 1e-7f));
}

TEST(MathfTest, SmoothDampNearsTheTargetWithoutPassingIt) {
    for (float step : {1 / 240.0f, 1 / 60.0f, 0.2f}) {
        float value = 0, velocity = 0;
        for (float time = 0; time < 3; time += step) {
            float next = Mathf::SmoothDamp(value, 10, velocity, 0.3f, Mathf::Infinity, step);
            EXPECT_GE(next, value);
            EXPECT_LE(next, 10);
            value = next;
        }
        EXPECT_NEAR(value, 10, 1e-3f);
    }
    float velocity = 0;
    // The speed limit of 6 allows at most 0.6 in 0.1 s, however far the target is.
    EXPECT_LE(Mathf::SmoothDamp(0, 1000, velocity, 0.3f, 6, 0.1f), 0.6f);
    // A step of no time must neither divide by zero nor stir the velocity.
    EXPECT_EQ(Mathf::SmoothDamp(5, 5, velocity = 0, 0.3f, 6, 0), 5);
    EXPECT_EQ(velocity, 0);
}

TEST(MathfTest, VectorsMeasureAndMove) {
    EXPECT_FLOAT_EQ(Vector2::SignedAngle({1, 0}, {0, -2}), -90);
    EXPECT_FLOAT_EQ(Vector2::Angle({1, 0}, {-1, 0}), 180);
    // A vector without length has no direction; the angle is 0 instead of NaN.
    EXPECT_EQ(Vector2::Angle({0, 0}, {-1, -1}), 0);
    EXPECT_EQ(Vector2::MoveTowards({0, 0}, {3, 4}, 2.5f), Vector2(1.5f, 2));
    EXPECT_EQ(Vector2::MoveTowards({3, 4}, {3, 4}, 0), Vector2(3, 4));
    EXPECT_EQ(Vector2::ClampMagnitude({3, 4}, 1), Vector2(0.6f, 0.8f));
    EXPECT_EQ(Vector2::Reflect({1, -1}, {0, 1}), Vector2(1, 1));
}
