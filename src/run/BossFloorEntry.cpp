/*
 * Draws a boss for a floor by weight. SelectBoss drops the bosses that can't come, scales each
 * remaining BossWeight by how often the boss's rooms were met, and picks one with a single random
 * number. Override entries aren't weighed here: they only tell whether they suit a floor.
 */
#include "run/BossFloorEntry.h"

#include "core/OrvikRandom.h"
#include "dungeon/prototypes/GenericRoomTable.h"
#include "dungeon/prototypes/WeightedRoom.h"
#include "net/GameNetPortal.h"
#include "run/BossManager.h"
#include "run/GameStatsManager.h"

RECORD(IndividualBossFloorEntry, GlobalBossPrerequisites, BossWeight, TargetRoomTable);
RECORD(BossFloorEntry, Annotation, AssociatedTilesets, Bosses);
RECORD(OverrideBossFloorEntry, Annotation, AssociatedTilesets, GlobalBossPrerequisites, ChanceToOverride,
       TargetRoomTable);

// Counts the meetings over all rooms of the table. One meeting halves the weight and more leave a
// hundredth; the boss last recorded for this tileset is looked at only when the count is 0.
float IndividualBossFloorEntry::GetWeightModifier() const {
    GameStatsManager* stats = GameStatsManager::Instance();
    int timesMet = 0;
    for (const WeightedRoom* room : TargetRoomTable->includedRooms.elements)
        if (room->room) timesMet += stats->QueryRoomDifferentiator(room->room);
    if (timesMet != 0) return timesMet == 1 ? 0.5f : 0.01f;
    const std::string* last = stats->LastBossEncounteredMap.Find(BossManager::Tileset());
    bool wasLast = last && *last == TargetRoomTable->Name() && !OrvikRandom::IgnoreGenerationDifferentiator;
    return wasLast ? 0.5f : 1;
}

bool IndividualBossFloorEntry::GlobalPrereqsValid() const {
    return DungeonPrerequisite::CheckConditionsFulfilled(GlobalBossPrerequisites);
}

// Null when no boss can come; the caller must then choose for itself. Online the prerequisites
// aren't asked at all, only the table's name.
const IndividualBossFloorEntry* BossFloorEntry::SelectBoss() const {
    bool isOnline = GameNetPortal::IsMultiplayerMode();
    auto canCome = [isOnline](const IndividualBossFloorEntry& boss) {
        // Peers may have met different bosses, and the statues can't be kept alike on both.
        return isOnline ? boss.TargetRoomTable->Name().find("_Statues") == std::string::npos
                        : boss.GlobalPrereqsValid();
    };
    std::vector<std::pair<const IndividualBossFloorEntry*, float>> candidates;
    float total = 0;
    for (const IndividualBossFloorEntry& boss : Bosses) {
        if (!canCome(boss)) continue;
        candidates.emplace_back(&boss, boss.GetWeightModifier() * boss.BossWeight);
        total += candidates.back().second;
    }
    if (candidates.empty()) return nullptr;
    // Weights 0.5 and 1 make a total of 1.5. A random 0.2 gives the target 0.3, within the first
    // boss's 0.5; a random 0.5 gives 0.75, which only the second one's sum of 1.5 reaches.
    float target = total * OrvikRandom::GenerationRandomValue(), sum = 0;
    for (const auto& [boss, weight] : candidates) {
        sum += weight;
        if (target <= sum) return boss;
    }
    // Rounding may leave the sum just below the target, so the last candidate takes what remains.
    return candidates.back().first;
}

bool OverrideBossFloorEntry::GlobalPrereqsValid(GlobalDungeonDataValidTilesets targetTileset) const {
    return HasFlag(AssociatedTilesets, targetTileset) &&
           DungeonPrerequisite::CheckConditionsFulfilled(GlobalBossPrerequisites);
}
