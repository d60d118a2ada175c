/*
 * Picks the flow that a floor is generated from, by a weighted draw among the entries whose
 * prerequisites hold. Flows that were played before count only when no unplayed one is left. The
 * first unplayed entry with forceUseIfAvailable ends the search at once, without a draw.
 */
#include "run/GameLevelDefinition.h"

#include "core/WeightedList.h"
#include "dungeon/DungeonFlowLevelEntry.h"
#include "run/GameStatsManager.h"

CLASS(GameLevelDefinition, Asset, dungeonSceneName, dungeonPrefabPath, priceMultiplier, secretDoorHealthMultiplier,
      enemyHealthMultiplier, damageCap, bossDpsCap, flowEntries, lastSelectedFlowEntry);

DungeonFlowLevelEntry* GameLevelDefinition::LovinglySelectDungeonFlow() const {
    std::vector<DungeonFlowLevelEntry*> neverPlayed, played;
    for (const Ref<DungeonFlowLevelEntry>& entry : flowEntries) {
        if (!DungeonPrerequisite::CheckConditionsFulfilled(entry->prerequisites)) continue;
        if (GameStatsManager::Instance()->QueryFlowDifferentiator(entry->flowPath) >= 1) {
            played.push_back(entry);
            continue;
        }
        if (entry->forceUseIfAvailable) return entry;
        neverPlayed.push_back(entry);
    }
    const std::vector<DungeonFlowLevelEntry*>& candidates = neverPlayed.empty() ? played : neverPlayed;
    if (candidates.empty()) return nullptr;

    float sum = 0, total = 0;
    for (DungeonFlowLevelEntry* entry : candidates) sum += entry->weight;
    float draw = Random::Value();
    // With weights 1 and 3 and a draw of 0.5 the mark is 2: the total goes to 1, then to 4, so the
    // second entry is returned.
    for (DungeonFlowLevelEntry* entry : candidates) {
        total += entry->weight;
        if (total >= draw * sum) return entry;
    }
    return nullptr;
}
