/*
 * Rolls which extra rooms and special enemies a run gets and whether it has an early chest, and
 * keeps the outcome in static members, the rooms and enemies by floor tileset. PreprocessRun()
 * empties the floor tables, draws the enemy counts, then lets each entry that passes its chance
 * spread over floors through AssignToFloors(). The getters read the counts afterwards.
 * ClearBlueprint() ends that state and also forgets the rooms used in the run.
 */
#include "dungeon/flow/MetaInjectionData.h"

#include "core/OrvikUtility.h"
#include "dungeon/flow/ProceduralFlowModifierData.h"
#include "dungeon/flow/RuntimeInjectionMetadata.h"
#include "dungeon/flow/SharedInjectionData.h"
#include "engine/scene/WorldStatic.h"
#include "items/loot/RewardManager.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/RunFloor.h"
#include "run/RunStatic.h"

CLASS(MetaInjectionData, Asset, entries);
WORLD_STATIC(MetaInjectionData::BlueprintGenerated);
WORLD_STATIC(MetaInjectionData::CurrentRunBlueprint);
WORLD_STATIC(MetaInjectionData::CastleExcludedSetUsed);
WORLD_STATIC(MetaInjectionData::CellGeneratedForCurrentBlueprint);
WORLD_STATIC(MetaInjectionData::ForceEarlyChest);
WORLD_STATIC(MetaInjectionData::InjectionSetsUsedThisRun);
WORLD_STATIC(MetaInjectionData::DuzevudirsAssignedToFloors);
WORLD_STATIC(MetaInjectionData::ChanceBulletsAssignedToFloors);
WORLD_STATIC(MetaInjectionData::WallMimicsAssignedToFloors);
RUN_STATIC(MetaInjectionData::CellGeneratedForCurrentBlueprint);

// The flags are asked before they are reset; a second call in a row counts no further run, since
// BlueprintGenerated is false by then.
void MetaInjectionData::ClearBlueprint() {
    // The longer nobody was met in a cell, the likelier somebody is.
    if (BlueprintGenerated && !CellGeneratedForCurrentBlueprint && GameStatsManager::HasInstance())
        ++GameStatsManager::Instance()->NumberRunsValidCellWithoutSpawn;
    BlueprintGenerated = CastleExcludedSetUsed = CellGeneratedForCurrentBlueprint = false;
    ClearFloors();
    InjectionSetsUsedThisRun.clear();
}

void MetaInjectionData::ClearFloors() {
    CurrentRunBlueprint.Clear();
    for (auto* counts : {&DuzevudirsAssignedToFloors, &ChanceBulletsAssignedToFloors, &WallMimicsAssignedToFloors})
        counts->Clear();
}

// --- The blueprint ---

void MetaInjectionData::PreprocessRun(bool doDebug) {
    // AssignToFloors() only appends, so leftovers of an earlier blueprint would otherwise add up
    // with the new one.
    ClearFloors();
    const RewardManager* rewards = GameManager::Instance()->RewardManager();
    if (rewards) {
        rewards->DuzevudirsChances.Select("keybulletmen", DuzevudirsAssignedToFloors);
        rewards->ChanceBulletChances.Select("chancebulletmen", ChanceBulletsAssignedToFloors);
        rewards->WallMimicChances.Select("wallmimics", WallMimicsAssignedToFloors);
    }
    for (const MetaInjectionDataEntry& entry : entries) {
        float chance = entry.ModifiedChanceToTrigger();
        if (chance >= 1 || Random::Value() <= chance) AssignToFloors(entry);
    }
    if (!GameStatsManager::HasInstance() || GameStatsManager::Instance()->isChump)
        ForceEarlyChest = false;
    else if (rewards && Random::Value() < rewards->EarlyChestChanceIfNotChump)
        ForceEarlyChest = true;
    BlueprintGenerated = true;
}

void MetaInjectionData::AssignToFloors(const MetaInjectionDataEntry& entry) {
    // The upper bound is exclusive, hence the + 1: the defaults 0 and 2 give 0, 1 or 2.
    int count = OrvikRandom::GenerationRandomRange(entry.MinToAppearPerRun, entry.MaxToAppearPerRun + 1);
    if (entry.UsesWeightedNumberToAppearPerRun) count = entry.WeightedNumberToAppear.SelectByWeight();

    const ValidTilesets first = RunFloor::At(1).tileset;
    std::vector<ValidTilesets> floors;
    // Doubling steps through the tilesets as single flags, so that one bit at a time is tested
    // against validTilesets.
    for (int bit = static_cast<int>(ValidTilesets::TOMBREL); bit <= static_cast<int>(ValidTilesets::RATVREL);
         bit *= 2) {
        ValidTilesets tileset{bit};
        // Once the first floor has a set of the excluded group, further entries of that group lose
        // this floor but may still land on others.
        bool isExcluded = tileset == first && entry.IsPartOfExcludedCastleSet && CastleExcludedSetUsed;
        if (HasFlag(entry.validTilesets, tileset) && !isExcluded) floors.push_back(tileset);
    }
    OrvikUtility::GenerationShuffle(floors);

    // With the floors shuffled, taking them from the front gives distinct random ones; a count of
    // 3 with two floors places 2.
    for (int i = 0; i < std::min<int>(count, std::ssize(floors)); ++i) {
        CurrentRunBlueprint[floors[i]].push_back(New<RuntimeInjectionMetadata>(entry.injectionData));
        CastleExcludedSetUsed |= floors[i] == first && entry.IsPartOfExcludedCastleSet;
    }
    // The bonus goes to the first floor this entry has not taken: with count 1 and three floors
    // that is floors[1]. When count uses up the floors, there is no bonus.
    if (!entry.AllowBonusSecret || count >= std::ssize(floors)) return;
    if (OrvikRandom::GenerationRandomValue() >= entry.ChanceForBonusSecret) return;
    auto secret = New<RuntimeInjectionMetadata>(entry.injectionData);
    secret->forceSecret = true;
    CurrentRunBlueprint[floors[count]].push_back(secret);
}

// --- Special enemies ---

static int CountOf(const Dictionary<MetaInjectionData::ValidTilesets, int>& counts,
                   MetaInjectionData::ValidTilesets tileset) {
    // A floor without an entry counts as 0, which is also the answer when PreprocessRun() had no
    // RewardManager to draw from.
    const int* count = counts.Find(tileset);
    return count ? *count : 0;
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
