/*
 * Lists the fields of a prerequisite for the RECORD macro and tests whole spans of them by asking
 * each one in turn.
 */
#include "dungeon/DungeonPrerequisite.h"

#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "dungeon/PrototypeDungeonRoom.h"
#include "player/PlayableCharacters.h"
#include "run/TombrelFlags.h"
#include "run/TrackedMaximums.h"
#include "run/TrackedStats.h"

RECORD(DungeonPrerequisite, prerequisiteType, prerequisiteOperation, statToCheck, maxToCheck, comparisonValue,
       useSessionStatValue, encounteredObjectGuid, encounteredRoom, requiredNumberOfEncounters, requiredCharacter,
       requireCharacter, requiredTileset, requireTileset, saveFlagToCheck, requireFlag, requireDemoMode);

// The conditions are joined by "and": the first that fails ends the check. An empty span is
// fulfilled, so content without prerequisites passes.
bool DungeonPrerequisite::CheckConditionsFulfilled(std::span<const DungeonPrerequisite> prerequisites) {
    return std::ranges::all_of(prerequisites, [](const auto& each) { return each.CheckConditionsFulfilled(); });
}

bool DungeonPrerequisite::CheckConditionsFulfilled() const { return NotBuiltYet(); }
