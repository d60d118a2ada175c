/*
 * Holds the random numbers and the noise to exact values for given seeds, and checks bounds, even
 * spread, saved states and repeatable clock seeds. Random draws from one shared state, so the
 * order of the calls matters: each draw moves it on for the next. RandomGenerator carries its own
 * state, and Save and Restore pass one in and out of the shared one.
 */
#include "engine/math/Random.h"

#include <gtest/gtest.h>

#include "engine/math/Noise.h"

// Co-op peers and saved runs rely on these numbers: they may never change.
TEST(RandomTest, SeedsGiveTheSameNumbersEverywhere) {
    struct {
        int seed, whole, small;
        float value, number;
        Vector2 point;
        double next;
        int nextWhole;
    } table[] = {
        {0, 883310, -1, 0.0264337678f, 9.41763973f, {-0.787306666f, -0.345348448f}, 0.88331080821364261, 431527996},
        {1, 566561, 2, 0.971002758f, -1.11281586f, {-0.111470647f, 0.525788784f}, 0.5665615751722809, 745781757},
        {-1, 451923, -2, 0.930828691f, -8.51900291f, {-0.0955770686f, 0.487484425f}, 0.45192311021668807, 379398525},
    };
    // The draws follow each other from one seed, so swapping two lines changes the expected
    // numbers. A separate generator with the same seed begins alike: for seed 0, 0.88331080 times
    // 1000000 gives the whole number 883310.
    for (const auto& row : table) {
        Random::Seed(row.seed);
        EXPECT_EQ(Random::Range(0, 1000000), row.whole);
        EXPECT_EQ(Random::Range(-5, 5), row.small);
        EXPECT_EQ(Random::Value(), row.value);
        EXPECT_EQ(Random::Range(-10.0f, 10.0f), row.number);
        Vector2 point = Random::InsideUnitCircle();
        EXPECT_TRUE(point.x == row.point.x && point.y == row.point.y);
        RandomGenerator generator(row.seed);
        EXPECT_EQ(generator.NextDouble(), row.next);
        EXPECT_EQ(generator.Next(0, 1000000000), row.nextWhole);
    }
    EXPECT_EQ(Noise::Perlin(1.25f, -7.5f), 0.774305165f);
    EXPECT_EQ(Noise::Simplex(1.25f, -7.5f), -0.333414048f);
}

TEST(RandomTest, RangesKeepTheirBounds) {
    EXPECT_EQ(Random::Range(7, 7), 7);
    // A reversed range gives its first bound instead of failing.
    EXPECT_EQ(Random::Range(7, 3), 7);
    EXPECT_EQ(Random::Range(0.1f, 0.1f), 0.1f);
    int counts[4] = {};
    for (int i = 0; i < 4000; i++) {
        counts[Random::Range(0, 4)]++;
        // Whole numbers exclude the upper bound. The width of this range doesn't fit into an int,
        // so it also tests the arithmetic.
        EXPECT_NE(Random::Range(INT32_MIN, INT32_MAX), INT32_MAX);
        float number = Random::Range(-3.3f, 0.7f);
        EXPECT_TRUE(number >= -3.3f && number <= 0.7f);
        EXPECT_LE(Random::InsideUnitSphere().Magnitude(), 1);
    }
    // Each of the four numbers is expected 1000 times. The standard deviation is about 27, so 150
    // leaves ample room for chance.
    for (int count : counts) EXPECT_NEAR(count, 1000, 150);
}

TEST(RandomTest, GoesOnFromASavedState) {
    RandomGenerator saved = Random::Save();
    float first = Random::Value();
    // Moves the shared state elsewhere, so that the match below can come from Restore alone.
    Random::Seed(5);
    Random::Restore(saved);
    EXPECT_EQ(Random::Value(), first);
}

TEST(RandomTest, FreshGeneratorsDifferButCanBeRepeated) {
    double first = RandomGenerator::FromClock().NextDouble();
    EXPECT_NE(RandomGenerator::FromClock().NextDouble(), first);
    // Starts the clock seeds over. The match below also needs them to have stood at this start
    // when the test began.
    Random::RepeatFrom(0);
    EXPECT_EQ(RandomGenerator::FromClock().NextDouble(), first);
}

TEST(RandomTest, NoiseIsSmoothAndKeepsItsRange) {
    for (float x = -20; x < 20; x += 0.37f) {
        for (float y = -20; y < 20; y += 0.41f) {
            float height = Noise::Perlin(x, y), hill = Noise::Simplex(x, y);
            EXPECT_TRUE(height >= 0 && height <= 1 && hill >= -1 && hill <= 1);
            // A step of 0.001 may change the height by 0.01 at most, which a seam between two
            // cells would break.
            EXPECT_NEAR(Noise::Perlin(x + 0.001f, y), height, 0.01f);
            EXPECT_NEAR(Noise::Simplex(x, y + 0.001f), hill, 0.01f);
        }
    }
    // Gradient noise is zero at whole coordinates, which is the middle of the range from 0 to 1.
    EXPECT_EQ(Noise::Perlin(4, -3), 0.5f);
}
