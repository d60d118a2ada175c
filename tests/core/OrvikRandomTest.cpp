/*
 * Pins the numbers that follow from a seed. One seed sets up two sequences, the generator for
 * building floors and the shared Random. The tests check their exact output, that side draws move
 * neither of them, what happens without a generator, and how draws are counted.
 */
#include "core/OrvikRandom.h"

#include <gtest/gtest.h>

#include "core/OrvikUtility.h"

// Both co-op peers, and a saved run that is taken up again, must build the same floor from one seed, whatever the
// machine and the compiler.
TEST(OrvikRandomTest, OneSeedGivesOneRun) {
    struct {
        int seed;
        float value;
        int wide;
        const char* guid;
        const char* order;
        int shared;
        float sharedAngle;
    } expected[] = {
        {123456, 0.300573349f, 374622625, "2e99c58b-7124-5d88-9d7e-fd28b1766aa9", "cdhgfbea", 226171, 92.7580032f},
        {1, 0.0608039498f, 162154769, "f54ee5ac-7ba1-b81f-bffc-1f3df575958d", "hcfbdeag", 566561, 268.481445f},
        {-7, 0.739817023f, 446313697, "018d331e-173e-6098-e3fa-a0569be08cff", "fhbecgad", 135311, 48.0228539f},
    };
    // Seeding at the start of each round makes the rows independent of one another.
    for (const auto& run : expected) {
        OrvikRandom::InitializeWithSeed(run.seed);
        EXPECT_EQ(OrvikRandom::OrvikRandomSeed, run.seed);
        // The order of the draws is part of the expectation. Each one continues where the previous
        // stopped, so an added, dropped or swapped draw changes the results after it.
        EXPECT_EQ(OrvikRandom::GenerationRandomValue(), run.value);
        EXPECT_EQ(OrvikRandom::GenerationRandomRange(1, 1000000000), run.wide);
        EXPECT_EQ(OrvikRandom::GenerationRandomGUID(), run.guid);
        std::string order = "abcdefgh";
        // Shuffling also consumes generator draws, so its algorithm is bound by these values too.
        EXPECT_EQ(OrvikUtility::GenerationShuffle(order), run.order);
        EXPECT_EQ(Random::Range(0, 1000000), run.shared);
        EXPECT_EQ(Random::Range(0.0f, 360.0f), run.sharedAngle);
    }
}

TEST(OrvikRandomTest, SideDrawsLeaveTheSequencesAlone) {
    OrvikRandom::InitializeWithSeed(9);
    // These are the first values of both sequences, to be met again after the side draws.
    float value = Random::Value(), generated = OrvikRandom::GenerationRandomValue();
    OrvikRandom::InitializeWithSeed(9);
    int drawn = OrvikRandom::GetTempEngineRandomValue(77, 0, 1000);
    OrvikRandom::GetTempRandomValue(0, 10);
    EXPECT_EQ(Random::Value(), value);
    EXPECT_EQ(OrvikRandom::GenerationRandomValue(), generated);
    // The same key and range give the same number, whatever was drawn in between.
    EXPECT_EQ(OrvikRandom::GetTempEngineRandomValue(77, 0, 1000), drawn);
}

TEST(OrvikRandomTest, DrawsWithoutAStream) {
    // Without a generator the generation calls fall back on the shared Random, so seeding that one
    // alike gives the same value.
    OrvikRandom::GeneratorRandom().reset();
    EXPECT_FALSE(OrvikRandom::IsInitialized());
    Random::Seed(4);
    float value = Random::Value();
    Random::Seed(4);
    EXPECT_EQ(OrvikRandom::GenerationRandomValue(), value);
    // Puts a generator back, as the state is static and outlives the test.
    OrvikRandom::InitializeRandom();
    EXPECT_TRUE(OrvikRandom::IsInitialized());
}

TEST(OrvikRandomTest, CountsDraws) {
    OrvikRandom::InitializeWithSeed(1);
    OrvikRandom::BeginCount();
    OrvikRandom::GenerationRandomGUID();
    OrvikRandom::GenerationRandomRange(0.0f, 1.0f);
    // A GUID takes one integer draw for each of its 32 hex digits. ValueCount adds up both kinds.
    EXPECT_EQ(OrvikRandom::IntCount, 32);
    EXPECT_EQ(OrvikRandom::FloatCount, 1);
    EXPECT_EQ(OrvikRandom::ValueCount, 33);
    OrvikRandom::EndCount();
    OrvikRandom::GenerationRandomValue();
    // Ending the count clears it, and later draws are no longer counted.
    EXPECT_EQ(OrvikRandom::ValueCount, 0);
}
