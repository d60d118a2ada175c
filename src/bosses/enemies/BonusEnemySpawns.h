#pragma once
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "dungeon/WeightedIntCollection.h"
#include "dungeon/prototypes/DungeonPrerequisite.h"
#include "engine/core/Dictionary.h"

// How many enemies of some kind a run gets beyond its rooms' own; the floors say how likely they are there.
struct BonusEnemySpawns {
    std::vector<DungeonPrerequisite> Prereqs;
    std::string EnemyGuid;
    WeightedIntCollection NumSpawnedChances;

    // Chooses floors for them, and adds them to the counts.
    void Select(const std::string& name, Dictionary<GlobalDungeonDataValidTilesets, int>& numAssignedToFloors) const;
};
