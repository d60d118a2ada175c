/*
 * Answers how many of certain enemies are assigned to a kind of floor, from one map of counts for
 * each sort. ClearBlueprint wipes these maps together with the blueprint, its flags and the sets
 * used, so that no count outlives the blueprint it belongs to; the asset's entries stay.
 */
#include "dungeon/MetaInjectionData.h"

#include "dungeon/ProceduralFlowModifierData.h"
#include "dungeon/RuntimeInjectionMetadata.h"

CLASS(MetaInjectionData, Asset, entries);

void MetaInjectionData::PreprocessRun(bool doDebug) { NotBuiltYet(); }
void MetaInjectionData::ClearBlueprint() {
    BlueprintGenerated = CastleExcludedSetUsed = CellGeneratedForCurrentBlueprint = false;
    CurrentRunBlueprint.clear();
    InjectionSetsUsedThisRun.clear();
    for (auto* counts : {&DuzevudirsAssignedToFloors, &ChanceBulletsAssignedToFloors, &WallMimicsAssignedToFloors})
        counts->clear();
}
// A tileset without an entry counts as 0. Looking it up with find keeps a question from adding an
// entry.
static int CountOf(const std::map<MetaInjectionData::ValidTilesets, int>& counts,
                   MetaInjectionData::ValidTilesets tileset) {
    auto found = counts.find(tileset);
    return found != counts.end() ? found->second : 0;
}

int MetaInjectionData::GetNumDuzevudirMenForFloor(ValidTilesets tileset) {
    return CountOf(DuzevudirsAssignedToFloors, tileset);
}
int MetaInjectionData::GetNumChanceBulletMenForFloor(ValidTilesets tileset) {
    return CountOf(ChanceBulletsAssignedToFloors, tileset);
}
int MetaInjectionData::GetNumWallMimicsForFloor(ValidTilesets tileset) {
    return CountOf(WallMimicsAssignedToFloors, tileset);
}
