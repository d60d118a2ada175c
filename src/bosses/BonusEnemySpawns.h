#pragma once
#include "core/WeightedIntCollection.h"
#include "dungeon/DungeonPrerequisite.h"
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "engine/core/Dictionary.h"

// How many enemies of some kind a run gets beyond its rooms' own, and how likely they are on each floor.
struct BonusEnemySpawns {
    std::vector<DungeonPrerequisite> Prereqs;
    std::string EnemyGuid;
    WeightedIntCollection NumSpawnedChances;
    float CastleChance = 0.2f;
    float SewerChance = 0;
    float TombrelChance = 0.175f;
    float CathedralChance = 0;
    float MinevrelChance = 0.15f;
    float CatacombvrelChance = 0.125f;
    float ForgevrelChance = 0.1f;
    float BulletHellChance = 0;

    // Chooses floors for them, and adds them to the counts.
    void Select(const std::string& name, Dictionary<GlobalDungeonDataValidTilesets, int>& numAssignedToFloors) const;
};
