#pragma once
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "dungeon/flow/MetaInjectionDataEntry.h"
#include "engine/core/Asset.h"
#include "engine/core/Dictionary.h"

class ProceduralFlowModifierData;
class RuntimeInjectionMetadata;

// What a run may bring on top of the plans of its floors. The blueprint tells what the current run does bring, by the
// tileset of the floor.
class MetaInjectionData : public Asset {
public:
    using ValidTilesets = GlobalDungeonDataValidTilesets;

    std::vector<MetaInjectionDataEntry> entries;

    // Makes the blueprint. doDebug changes nothing.
    void PreprocessRun(bool doDebug);
    static void ClearBlueprint();

    static inline bool BlueprintGenerated = false;
    static inline Dictionary<ValidTilesets, std::vector<Ref<RuntimeInjectionMetadata>>> CurrentRunBlueprint;
    static inline std::vector<Ref<ProceduralFlowModifierData>> InjectionSetsUsedThisRun;  // those of once a run
    static inline bool CastleExcludedSetUsed = false;
    static inline bool CellGeneratedForCurrentBlueprint = false;  // somebody's prison cell, of which a run has one
    static inline bool ForceEarlyChest = false;                   // the first rooms give one

    // Special enemies and walls.
    static inline Dictionary<ValidTilesets, int> DuzevudirsAssignedToFloors;
    static inline Dictionary<ValidTilesets, int> ChanceBulletsAssignedToFloors;
    static inline Dictionary<ValidTilesets, int> WallMimicsAssignedToFloors;
    static int GetNumDuzevudirMenForFloor(ValidTilesets tileset);
    static int GetNumChanceBulletMenForFloor(ValidTilesets tileset);
    static int GetNumWallMimicsForFloor(ValidTilesets tileset);

private:
    static void ClearFloors();
    static void AssignToFloors(const MetaInjectionDataEntry& entry);
};
