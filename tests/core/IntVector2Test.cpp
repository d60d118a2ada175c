/*
 * Covers integer vectors and the helpers that turn float vectors into cells, angles and blends.
 * Much of it fixes the rounding, which differs by operation: division truncates, conversion to
 * cells floors unless told otherwise, and arithmetic wraps at the limits of int.
 */
#include "core/IntVector2.h"

#include <gtest/gtest.h>

#include "core/ColorExtensions.h"
#include "core/Vector3Extensions.h"

TEST(IntVector2Test, ArithmeticWrapsAndTruncates) {
    EXPECT_EQ(IntVector2(7, -7) / 2, IntVector2(3, -3));
    // Division by zero is defined here as the zero vector, and the smallest int divided by -1
    // wraps to itself. Plain int division is undefined for both.
    EXPECT_EQ(IntVector2(7, -7) / 0, IntVector2::Zero());
    EXPECT_EQ(IntVector2::MinValue() / -1, IntVector2::MinValue());
    EXPECT_EQ(IntVector2::MaxValue() + IntVector2::One(), IntVector2::MinValue());
    EXPECT_EQ(-IntVector2::MinValue(), IntVector2::MinValue());
    EXPECT_EQ(IntVector2(Vector2(-1.9f, 1.9f)), IntVector2(-1, 1));
    IntVector2 clamped(5, 5);
    clamped.Clamp({0, 0}, {3, 10});
    EXPECT_EQ(clamped, IntVector2(3, 5));
    EXPECT_EQ(IntVector2(3, -2).ToString(), "3,-2");
}

TEST(IntVector2Test, MajorAxisGoesToYOnATie) {
    // Each pair holds a vector and its axis: the tie of -3 and 3 gives Y, and zero has no axis.
    const IntVector2 table[][2] = {{{-3, 3}, {0, 1}}, {{-4, 3}, {-1, 0}}, {{0, 0}, {0, 0}}, {{2, -9}, {0, -1}}};
    for (auto [vector, axis] : table) EXPECT_EQ(vector.MajorAxis(), axis) << vector.ToString();
}

TEST(IntVector2Test, BoxesOverlapWhereTheyShareCells) {
    int cells = -1;
    // Boxes are a corner and a size and exclude their far edge: the first covers cells 0 and 1,
    // the second begins at 2. The count is written on a miss as well.
    EXPECT_FALSE(IntVector2::AABBOverlapWithArea({0, 0}, {2, 2}, {2, 0}, {1, 1}, cells));
    EXPECT_EQ(cells, 0);
    EXPECT_TRUE(IntVector2::AABBOverlapWithArea({0, 0}, {2, 2}, {1, 1}, {1, 1}, cells));
    EXPECT_EQ(cells, 1);
    EXPECT_FLOAT_EQ(IntVector2::Distance({1, 1}, 4, 5), 5);
    EXPECT_EQ(IntVector2::ManhattanDistance(1, 1, 4, -5), 9);
}

// Floors look the same on every machine because of these numbers.
TEST(IntVector2Test, HashedRandomValuesNeverChange) {
    EXPECT_EQ(IntVector2(0, 0).GetHashedRandomValue(), 0);
    // Compared exactly, since a change in the last bit would already be a different value.
    EXPECT_EQ(IntVector2(1, 0).GetHashedRandomValue(), 0.128566787f);
    EXPECT_EQ(IntVector2(-12, 34).GetHashedRandomValue(), 0.335870653f);
    for (int x = -300; x < 300; ++x) {
        // A float fraction close to 1 can round up to 1, so the bound is tried on 360,000 cells.
        for (int y = -300; y < 300; ++y) ASSERT_LT(IntVector2(x, y).GetHashedRandomValue(), 1);
    }
}

TEST(IntVector2Test, PositionsBecomeCells) {
    Vector2 position(-0.5f, 2.5f);
    EXPECT_EQ(ToIntVector2(position), IntVector2(-1, 2));
    EXPECT_EQ(ToIntVector2(position, VectorConversions::Ceil), IntVector2(0, 3));
    // Halves round to the even neighbour: -0.5 to 0 and 2.5 to 2.
    EXPECT_EQ(ToIntVector2(position, VectorConversions::Round), IntVector2(0, 2));
    EXPECT_EQ(IntXY({-0.5f, 2.5f, 9}), IntVector2(-1, 2));
    // Z is Y plus the offset: 2.5 + 1.
    EXPECT_EQ(ToVector3ZisY(position, 1), Vector3(-0.5f, 2.5f, 3.5f));
}

TEST(IntVector2Test, VectorsTurnCounterClockwise) {
    EXPECT_EQ(Rotate(Vector2(2, 0), 90), Vector2(0, 2));
    EXPECT_FLOAT_EQ(ToAngle(Vector2(0, -3)), -90);
    EXPECT_FLOAT_EQ(Cross(Vector2(1, 0), Vector2(0, 1)), 1);
    // Z is ignored, and the upper edge belongs to the box.
    EXPECT_TRUE(IsWithin(Vector3(1, 1, 50), Vector3(0, 0, 0), Vector3(1, 1, 1)));
    // The weight at 0.25 is 3 * 0.0625 - 2 * 0.015625 = 0.15625.
    EXPECT_EQ(SmoothStep(Vector2(0, 10), Vector2(1, 20), 0.25f), Vector2(0.15625f, 11.5625f));
    EXPECT_EQ(SmoothStep(Color::Black(), Color::White(), 0.5f), Color(0.5f, 0.5f, 0.5f));
}
