/*
 * Draws a number of bonus enemies by weight and spreads them over the floors, provided the
 * prerequisites hold.
 */
#include "bosses/enemies/BonusEnemySpawns.h"

#include "engine/math/Random.h"
#include "run/RunFloor.h"

RECORD(BonusEnemySpawns, Prereqs, EnemyGuid, NumSpawnedChances);

void BonusEnemySpawns::Select(const std::string&,
                              Dictionary<GlobalDungeonDataValidTilesets, int>& numAssignedToFloors) const {
    constexpr float kChanceOfSameFloor = 0.05f;
    if (NumSpawnedChances.elements.empty() || !DungeonPrerequisite::CheckConditionsFulfilled(Prereqs)) return;
    std::vector<std::pair<GlobalDungeonDataValidTilesets, float>> floors;
    for (const RunFloor* floor : RunFloor::All()) floors.emplace_back(floor->tileset, floor->bonusEnemyChance);
    if (floors.empty()) return;
    for (int left = NumSpawnedChances.SelectByWeight(); left > 0; --left) {
        float sum = 0;
        for (const auto& [tileset, chance] : floors) sum += chance;
        // With chances 0.2, 0.3 and 0.5, a draw of 0.4 passes 0.2 and stops at the second floor.
        float draw = Random::Value() * sum, reached = 0;
        auto chosen = std::ranges::find_if(floors, [&](const auto& floor) { return (reached += floor.second) > draw; });
        // Needed when all chances are 0 or rounding keeps the sum from passing the draw.
        if (chosen == floors.end()) --chosen;
        // Changes only this call's copy.
        chosen->second = kChanceOfSameFloor;
        ++numAssignedToFloors[chosen->first];
    }
}
