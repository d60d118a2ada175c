#pragma once
#include "dungeon/WeightedIntCollection.h"
#include "dungeon/prototypes/DungeonPrerequisite.h"

class SharedInjectionData;

struct MetaInjectionUnlockedChanceEntry {
    std::vector<DungeonPrerequisite> prerequisites;
    float ChanceToTrigger = 1;
};

// Rooms that a run may bring, and on how many of its floors.
struct MetaInjectionDataEntry {
    Ref<SharedInjectionData> injectionData;
    GlobalDungeonDataValidTilesets validTilesets{};
    bool IsPartOfExcludedCastleSet = false;  // of which the castle has one at most

    float OverallChanceToTrigger = 1;
    bool UsesUnlockedChanceToTrigger = false;
    std::vector<MetaInjectionUnlockedChanceEntry> UnlockedChancesToTrigger;  // the last that is unlocked counts

    int MinToAppearPerRun = 0;
    int MaxToAppearPerRun = 2;
    bool UsesWeightedNumberToAppearPerRun = false;
    WeightedIntCollection WeightedNumberToAppear;

    // One more as a secret room.
    bool AllowBonusSecret = false;
    float ChanceForBonusSecret = 0.5f;

    float ModifiedChanceToTrigger() const;
};
