/*
 * Picks the chance with which an entry gets into a run, either the overall one or one that depends
 * on what is unlocked.
 */
#include "dungeon/flow/MetaInjectionDataEntry.h"

#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "run/GameStatsManager.h"

RECORD(MetaInjectionUnlockedChanceEntry, prerequisites, ChanceToTrigger);
RECORD(MetaInjectionDataEntry, injectionData, validTilesets, IsPartOfExcludedCastleSet, OverallChanceToTrigger,
       UsesUnlockedChanceToTrigger, UnlockedChancesToTrigger, MinToAppearPerRun, MaxToAppearPerRun,
       UsesWeightedNumberToAppearPerRun, WeightedNumberToAppear, AllowBonusSecret, ChanceForBonusSecret);

float MetaInjectionDataEntry::ModifiedChanceToTrigger() const {
    // Goes backwards, so if entries 0 and 1 are fulfilled and 2 is not, entry 1 decides. The cast
    // to int makes an empty list start at -1 and fall through to OverallChanceToTrigger.
    if (UsesUnlockedChanceToTrigger && GameStatsManager::HasInstance())
        for (int i = static_cast<int>(UnlockedChancesToTrigger.size()) - 1; i >= 0; --i) {
            const MetaInjectionUnlockedChanceEntry& unlocked = UnlockedChancesToTrigger[i];
            if (!DungeonPrerequisite::CheckConditionsFulfilled(unlocked.prerequisites)) continue;
            Log::Message("chance to trigger: {0}|{1}", i, unlocked.ChanceToTrigger);
            return unlocked.ChanceToTrigger;
        }
    return OverallChanceToTrigger;
}
