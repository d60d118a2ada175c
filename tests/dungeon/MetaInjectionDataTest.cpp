/*
 * Plans 200 runs from one set of entries and counts what each run puts on which floor. It checks
 * fixed rules in each run, and over all of them how often a room comes once or twice and how often
 * a secret one is added. The plan is shared by the whole program, so each round seeds the numbers,
 * clears the old plan and only then makes the new one.
 */
#include "dungeon/flow/MetaInjectionData.h"

#include <gtest/gtest.h>

#include "core/OrvikRandom.h"
#include "dungeon/flow/RuntimeInjectionMetadata.h"
#include "dungeon/flow/SharedInjectionData.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"

using Tilesets = GlobalDungeonDataValidTilesets;

TEST(MetaInjectionDataTest, RunsSpreadRoomsOverTheirFloors) {
    GameManager::EnsureExistence();
    GameStatsManager::Load(1);
    auto rooms = New<SharedInjectionData>(), castleRooms = New<SharedInjectionData>();
    auto data = New<MetaInjectionData>();
    data->entries = {{.injectionData = rooms,
                      .validTilesets = Tilesets::TOMBREL | Tilesets::MINEVREL | Tilesets::FORGEVREL,
                      .MinToAppearPerRun = 1,
                      .MaxToAppearPerRun = 2,
                      .AllowBonusSecret = true},
                     {.injectionData = rooms, .validTilesets = Tilesets::HELLVREL, .OverallChanceToTrigger = 0}};
    for (int i = 0; i < 2; ++i)  // of which the castle takes one
        data->entries.push_back({.injectionData = castleRooms,
                                 .validTilesets = Tilesets::CASTLEVREL,
                                 .IsPartOfExcludedCastleSet = true,
                                 .MinToAppearPerRun = 1});
    std::map<int, int> counts;
    int secrets = 0;
    for (int seed = 1; seed <= 200; ++seed) {
        OrvikRandom::InitializeWithSeed(seed);
        MetaInjectionData::ClearBlueprint();
        data->PreprocessRun(false);
        int count = 0;
        for (auto [tileset, planned] : MetaInjectionData::CurrentRunBlueprint) {
            EXPECT_NE(tileset, Tilesets::HELLVREL);
            EXPECT_EQ(planned.size(), 1u);  // never twice on one floor
            // The castle has entries of its own, which would blur the count of the first one.
            if (tileset == Tilesets::CASTLEVREL) continue;
            (planned[0]->forceSecret ? secrets : count) += 1;
        }
        ++counts[count];
        EXPECT_TRUE(MetaInjectionData::CurrentRunBlueprint.Contains(Tilesets::CASTLEVREL));
    }
    EXPECT_EQ(counts.size(), 2u);
    // One or two rooms are equally likely, so about 100 of the 200 runs should have one. Bonus
    // secrets also come in about half the runs and are counted apart, since they go beyond the
    // maximum of two.
    EXPECT_NEAR(counts[1], 100, 25);
    EXPECT_NEAR(secrets, 100, 25);
    OrvikRandom::GeneratorRandom().reset();
}
