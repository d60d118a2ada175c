/*
 * Registers two records: a chance with prerequisites of its own, and an injection entry with its
 * tilesets, its chances and its limits on how often it appears per run.
 */
#include "dungeon/MetaInjectionDataEntry.h"

#include "dungeon/GlobalDungeonDataValidTilesets.h"

RECORD(MetaInjectionUnlockedChanceEntry, prerequisites, ChanceToTrigger);
RECORD(MetaInjectionDataEntry, injectionData, validTilesets, IsPartOfExcludedCastleSet, OverallChanceToTrigger,
       UsesUnlockedChanceToTrigger, UnlockedChancesToTrigger, MinToAppearPerRun, MaxToAppearPerRun,
       UsesWeightedNumberToAppearPerRun, WeightedNumberToAppear, AllowBonusSecret, ChanceForBonusSecret);

float MetaInjectionDataEntry::ModifiedChanceToTrigger() const { return NotBuiltYet(); }
