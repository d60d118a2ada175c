/*
 * Checks the angle, interpolation, averaging and random helpers, mostly at the values where they
 * change behaviour: wraparound, sector borders, halves, zero and NaN. Angles are in degrees,
 * counter-clockwise from the right, but sectors are numbered clockwise from up.
 */
#include "core/OrvikMathCollege.h"

#include <gtest/gtest.h>

#include "core/Vector2Extensions.h"

using namespace OrvikMathCollege;

TEST(OrvikMathCollegeTest, WrapsAngles) {
    // Half a turn keeps the sign of its input, so 180 and -180 are both possible results.
    EXPECT_EQ(ClampAngle180(540), 180);
    EXPECT_EQ(ClampAngle180(-540), -180);
    EXPECT_EQ(ClampAngle360(-30), 330);
    EXPECT_EQ(ClampAngle360(720), 0);
    // Adding 360 to so small a number rounds to exactly 360 in a float, which must still come out
    // as 0.
    EXPECT_EQ(ClampAngle360(-1e-9f), 0);
    // -178 is the same as 182 and lies 7 away, while 160 lies 15 away. With no candidates the
    // angle itself comes back.
    EXPECT_EQ(GetNearestAngle(175, std::array{-178.0f, 160.0f}), -178);
    EXPECT_EQ(GetNearestAngle(175, {}), 175);
}

TEST(OrvikMathCollegeTest, SweepsHoldTheirStartButNotTheirEnd) {
    struct {
        float test, start, sweep;
        // A negative sweep runs clockwise, a zero sweep holds not even its start, and one beyond a
        // full turn holds everything. From 350 a sweep of 270 reaches 620, which takes in 10 as
        // 370.
        bool isInside;
    } table[] = {{10, 0, 90, true},    {0, 0, 90, true},    {90, 0, 90, false}, {100, 0, 90, false},
                 {-10, 0, -90, true},  {10, 0, -90, false}, {0, 0, 0, false},   {123, 0, 400, true},
                 {10, 350, 270, true}, {-10, 80, 300, true}};
    for (auto [test, start, sweep, isInside] : table)
        EXPECT_EQ(IsAngleWithinSweepArea(test, start, sweep), isInside) << test << " " << start << " " << sweep;
}

TEST(OrvikMathCollegeTest, NumbersDirectionsClockwiseFromUp) {
    struct {
        float angle;
        // Sectors are centred on their direction: octant 0 is 67.5 to 112.5 and quadrant 0 is 45
        // to 135, so 50 is still up as a quadrant but already octant 1.
        int quadrant, octant, octantOfVector, sextant;
    } table[] = {{90, 0, 0, 0, 0},    {50, 0, 1, 1, 1},    {0, 1, 2, 2, 1},   {-50, 2, 3, 3, 2},
                 {-90, 2, 4, 4, 3},   {-135, 2, 5, 5, 4},  {180, 3, 6, 6, 4}, {130, 0, 7, 7, 5},
                 {44.9f, 1, 1, 1, 1}, {22.5f, 1, 2, 1, 1}, {359, 1, 2, 2, 2}, {1000, 2, 4, 4, 3}};
    for (const auto& row : table) {
        Vector2 direction = DegreesToVector(row.angle, 3);
        EXPECT_EQ(AngleToQuadrant(row.angle), row.quadrant) << row.angle;
        EXPECT_EQ(AngleToOctant(row.angle), row.octant) << row.angle;
        // 22.5 is the exact border of two octants, where rounding in the vector could tip the
        // result either way.
        if (row.angle != 22.5f) EXPECT_EQ(VectorToOctant(direction), row.octantOfVector) << row.angle;
        EXPECT_EQ(VectorToSextant(direction), row.sextant) << row.angle;
    }
}

TEST(OrvikMathCollegeTest, BouncesOffSurfaces) {
    EXPECT_EQ(ReflectVectorAcrossNormal({3, -4}, {0, 1}), Vector2(3, 4));
    EXPECT_EQ(ReflectVectorAcrossNormal({-2, 0}, {1, 0}), Vector2(2, 0));
}

TEST(OrvikMathCollegeTest, Interpolates) {
    EXPECT_EQ(DoubleLerp(0, 10, 20, 0.5f), 10);
    // The middle value is reached at 0.5, so 0.25 is half way from 0 to 10. Beyond 1 the last
    // value holds.
    EXPECT_EQ(DoubleLerp(0, 10, 20, 0.25f), 5);
    EXPECT_EQ(DoubleLerp(Vector2(0, 0), {10, 0}, {20, 4}, 2), Vector2(20, 4));
    // 0.125 is a quarter of the first half, and smoothing turns 0.25 into 0.15625.
    EXPECT_EQ(DoubleLerpSmooth(0, 10, 20, 0.125f), 1.5625f);
    EXPECT_EQ(Bilerp(0, 1, 2, 3, 0.5f, 0.5f), 1.5f);
    // Smoothstep lies 0.09375 below the line at 0.25, and the blend takes a quarter of that
    // difference.
    EXPECT_FLOAT_EQ(LinearToSmoothStepInterpolate(0, 1, 0.25f), 0.25f - 0.25f * 0.09375f);
    EXPECT_EQ(LinearToSmoothStepInterpolate(0, 1, 0.3f, 0), 0.3f);
    // Halves go to the even multiple, hence 2 here and 4 below.
    EXPECT_EQ(QuantizeFloat(2.5f, 1), 2);
    EXPECT_EQ(QuantizeFloat(3.5f, 1), 4);
}

TEST(OrvikMathCollegeTest, Averages) {
    // An average of 0 counts as not yet started and takes the sample whole. Otherwise a tenth of
    // the difference is added: 2 + 10 / 10 = 3.
    EXPECT_EQ(MovingAverage(0, 7, 10), 7);
    EXPECT_EQ(MovingAverage(2, 12, 10), 3);
    EXPECT_EQ(MovingAverageSpeed(4, 8, 0, 1), 4);
    EXPECT_EQ(MovingAverageSpeed(4, 8, 0.25f, 1), 5);
    float average = 3;
    int count = 2;
    // (3 * 2 + 6) / 3 = 4. Average and count are updated in place, ready for the next sample.
    EXPECT_FLOAT_EQ(WeightedAverage(6, average, count), 4);
    EXPECT_FLOAT_EQ(average, 4);
    EXPECT_EQ(count, 3);
    // NaN becomes 0 even though 0 lies outside the range.
    EXPECT_EQ(ClampSafe(NAN, 5, 9), 0);
    // A chance of 0.5 over 2 units is 1 - 0.5 * 0.5.
    EXPECT_FLOAT_EQ(SliceProbability(0.5f, 2), 0.75f);
}

TEST(OrvikMathCollegeTest, PermutesInOrderAndStopsAtTheLast) {
    std::array numbers = {1, 2, 3};
    EXPECT_TRUE(NextPermutation(numbers));
    EXPECT_EQ(numbers, (std::array{1, 3, 2}));
    numbers = {3, 2, 1};
    // Unlike std::next_permutation, the last order is left as it is and not wrapped to the first.
    EXPECT_FALSE(NextPermutation(numbers));
    EXPECT_EQ(numbers, (std::array{3, 2, 1}));
}

TEST(OrvikMathCollegeTest, NormalDistributionHasItsMeanAndWidth) {
    double sum = 0, squares = 0;
    constexpr int kDraws = 20000;
    for (int i = 0; i < kDraws; ++i) {
        double value = GetRandomByNormalDistribution(10, 2);
        sum += value;
        squares += (value - 10) * (value - 10);
    }
    // With 20000 draws the mean strays by about 0.014 and the variance by about 0.04, so these
    // tolerances leave wide room for chance.
    EXPECT_NEAR(sum / kDraws, 10, 0.1);
    EXPECT_NEAR(squares / kDraws, 4, 0.3);
    EXPECT_FLOAT_EQ(GetLowDiscrepancyRandom(21), 0.153f);
}
