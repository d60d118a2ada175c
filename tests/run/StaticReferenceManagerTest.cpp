/*
 * Fills static registries and tells two ways of clearing them apart: a new level drops the depth
 * havers but keeps corpses and counts, while the forced way drops those too and resets a flag kept
 * by another class. The registries outlive a test, so it clears them first.
 */
#include "run/StaticReferenceManager.h"

#include <gtest/gtest.h>

#include "bosses/enemies/PotFairyEngageDoer.h"

using Registry = StaticReferenceManager;

TEST(StaticReferenceManagerTest, LevelsForgetTheirFixturesAndRunsForgetAll) {
    Registry::ForceClearAllStaticMemory();  // what other tests left
    GameObject* object = GameObject::Create();
    Registry::AllCorpses.push_back(object);
    Registry::AllShadowSystemDepthHavers.push_back(object->transform());
    // The value is null on purpose: the key alone makes the entry, and Contains asks for the key.
    Registry::MushroomMap[{3, 4}] = nullptr;
    Registry::DChestsSpawnedInTotal = 2;
    PotFairyEngageDoer::InstantSpawn = true;

    Registry::ClearStaticPerLevelData();
    EXPECT_TRUE(Registry::AllShadowSystemDepthHavers.empty());
    EXPECT_EQ(Registry::AllCorpses.size(), 1u);
    EXPECT_EQ(Registry::DChestsSpawnedInTotal, 2);

    Registry::ForceClearAllStaticMemory();
    EXPECT_TRUE(Registry::AllCorpses.empty());
    EXPECT_FALSE(Registry::MushroomMap.Contains({3, 4}));
    EXPECT_EQ(Registry::DChestsSpawnedInTotal, 0);
    EXPECT_FALSE(PotFairyEngageDoer::InstantSpawn);
}
