/*
 * Draws how many extra spawns there are and deals them out over eight floors, adding to the
 * caller's counts. Nothing is added when the chances for the number are empty or the prerequisites
 * aren't met. Each spawn picks its floor by weight, and a floor once picked has a weight of 0.05
 * for the rest of the call.
 */
#include "bosses/BonusEnemySpawns.h"

#include "engine/math/Random.h"

RECORD(BonusEnemySpawns, Prereqs, EnemyGuid, NumSpawnedChances, CastleChance, SewerChance, TombrelChance,
       CathedralChance, MinevrelChance, CatacombvrelChance, ForgevrelChance, BulletHellChance);

void BonusEnemySpawns::Select(const std::string&,
                              Dictionary<GlobalDungeonDataValidTilesets, int>& numAssignedToFloors) const {
    using enum GlobalDungeonDataValidTilesets;
    constexpr float kChanceOfSameFloor = 0.05f;
    if (NumSpawnedChances.elements.empty() || !DungeonPrerequisite::CheckConditionsFulfilled(Prereqs)) return;
    // The weights change during the draw, so they are a local copy, and the next call starts from
    // the fields again.
    std::array<std::pair<GlobalDungeonDataValidTilesets, float>, 8> floors = {{{CASTLEVREL, CastleChance},
                                                                               {SEWERVREL, SewerChance},
                                                                               {TOMBREL, TombrelChance},
                                                                               {CATHEDRALVREL, CathedralChance},
                                                                               {MINEVREL, MinevrelChance},
                                                                               {CATACOMBVREL, CatacombvrelChance},
                                                                               {FORGEVREL, ForgevrelChance},
                                                                               {HELLVREL, BulletHellChance}}};
    for (int left = NumSpawnedChances.SelectByWeight(); left > 0; --left) {
        // The chances needn't add up to 1, and the sum is taken anew because the last pick changed
        // a weight. With weights of 1 and 3, the others 0 and a random value of 0.5, draw is 2;
        // the running sum goes 1, 4, so the second floor is picked.
        float sum = 0;
        for (const auto& [tileset, chance] : floors) sum += chance;
        float draw = Random::Value() * sum, reached = 0;
        auto chosen = std::ranges::find_if(floors, [&](const auto& floor) { return (reached += floor.second) > draw; });
        // No running sum exceeds draw when all weights are 0; the last floor of the list is taken
        // then, as end must not be written to.
        if (chosen == floors.end()) --chosen;
        chosen->second = kChanceOfSameFloor;
        ++numAssignedToFloors[chosen->first];
    }
}
