#pragma once
#include "engine/core/Asset.h"

class DungeonFlowLevelEntry;

// One level of a run: its scene, how its floor is generated, and how hard it is.
class GameLevelDefinition : public Asset {
public:
    std::string dungeonSceneName;
    std::string dungeonPrefabPath;  // of the floor in the dungeon database; empty when it isn't generated
    float priceMultiplier = 1;
    float secretDoorHealthMultiplier = 1;
    float enemyHealthMultiplier = 1;
    float damageCap = -1;  // -1 for none, as below
    float bossDpsCap = -1;
    std::vector<Ref<DungeonFlowLevelEntry>> flowEntries;
    Ref<DungeonFlowLevelEntry> lastSelectedFlowEntry;

    // Among those whose prerequisites hold, one that was never played if there is any. Null when none is left.
    DungeonFlowLevelEntry* LovinglySelectDungeonFlow() const;
};
