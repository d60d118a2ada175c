#pragma once
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "dungeon/prototypes/DungeonPrerequisite.h"

class GenericRoomTable;

// One boss, by the rooms that it may be met in.
struct IndividualBossFloorEntry {
    std::vector<DungeonPrerequisite> GlobalBossPrerequisites;
    float BossWeight = 1;
    Ref<GenericRoomTable> TargetRoomTable;

    // Lower for bosses that were met of late.
    float GetWeightModifier() const;
    bool GlobalPrereqsValid() const;
};

// The bosses of one or several kinds of floors.
struct BossFloorEntry {
    std::string Annotation;
    GlobalDungeonDataValidTilesets AssociatedTilesets{};
    std::vector<IndividualBossFloorEntry> Bosses;

    const IndividualBossFloorEntry* SelectBoss() const;
};

// A rare boss that comes in place of a floor's own, once a run.
struct OverrideBossFloorEntry {
    std::string Annotation;
    GlobalDungeonDataValidTilesets AssociatedTilesets{};
    std::vector<DungeonPrerequisite> GlobalBossPrerequisites;
    float ChanceToOverride = 0.01f;
    Ref<GenericRoomTable> TargetRoomTable;

    bool GlobalPrereqsValid(GlobalDungeonDataValidTilesets targetTileset) const;
};
