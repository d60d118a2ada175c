#include "core/OrvikRandom.h"

#include <gtest/gtest.h>

// Both co-op peers, and a saved run that is taken up again, must build the same floor from one seed.
TEST(OrvikRandomTest, OneSeedGivesOneRun) {
    OrvikRandom::InitializeWithSeed(123456);
    EXPECT_EQ(OrvikRandom::GenerationRandomValue(), 0.226171225f);
    EXPECT_EQ(OrvikRandom::GenerationRandomRange(1, 1000000000), 257661169);
    EXPECT_EQ(OrvikRandom::GenerationRandomGUID(), "9b6c6ebb-c244-ac24-bd06-d22e218bdd56");
    EXPECT_EQ(Random::Range(0, 1000000), 226171);
    EXPECT_EQ(OrvikRandom::OrvikRandomSeed, 123456);
}

TEST(OrvikRandomTest, SideDrawsLeaveTheSequencesAlone) {
    OrvikRandom::InitializeWithSeed(9);
    float value = Random::Value(), generated = OrvikRandom::GenerationRandomValue();
    OrvikRandom::InitializeWithSeed(9);
    int drawn = OrvikRandom::GetTempEngineRandomValue(77, 0, 1000);
    OrvikRandom::GetTempRandomValue(0, 10);
    EXPECT_EQ(Random::Value(), value);
    EXPECT_EQ(OrvikRandom::GenerationRandomValue(), generated);
    EXPECT_EQ(OrvikRandom::GetTempEngineRandomValue(77, 0, 1000), drawn);
}

TEST(OrvikRandomTest, DrawsWithoutAStream) {
    OrvikRandom::GeneratorRandom().reset();
    EXPECT_FALSE(OrvikRandom::IsInitialized());
    Random::Seed(4);
    float value = Random::Value();
    Random::Seed(4);
    EXPECT_EQ(OrvikRandom::GenerationRandomValue(), value);
    OrvikRandom::InitializeRandom();
    EXPECT_TRUE(OrvikRandom::IsInitialized());
}

TEST(OrvikRandomTest, CountsDraws) {
    OrvikRandom::InitializeWithSeed(1);
    OrvikRandom::BeginCount();
    OrvikRandom::GenerationRandomGUID();
    OrvikRandom::GenerationRandomRange(0.0f, 1.0f);
    EXPECT_EQ(OrvikRandom::IntCount, 32);
    EXPECT_EQ(OrvikRandom::FloatCount, 1);
    EXPECT_EQ(OrvikRandom::ValueCount, 33);
    OrvikRandom::EndCount();
    OrvikRandom::GenerationRandomValue();
    EXPECT_EQ(OrvikRandom::ValueCount, 0);
}
