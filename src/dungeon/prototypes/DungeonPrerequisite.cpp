/*
 * Tests authored conditions against the saved statistics, the current character or the dungeon
 * being generated. The list form asks each condition in turn, and the single form switches on its
 * kind. Encounter counts and statistics end in Compares, which applies the condition's own
 * operator, while the other kinds are decided in the switch.
 */
#include "dungeon/prototypes/DungeonPrerequisite.h"

#include "core/OrvikRandom.h"
#include "dungeon/Dungeon.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "net/GameNetPortal.h"
#include "player/PlayableCharacters.h"
#include "player/PlayerController.h"
#include "run/EncounterDatabase.h"
#include "run/FloorArrival.h"
#include "run/GameManager.h"
#include "run/GameStats.h"
#include "run/GameStatsManager.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"

RECORD(DungeonPrerequisite, prerequisiteType, prerequisiteOperation, statToCheck, maxToCheck, comparisonValue,
       encounteredObjectGuid, encounteredRoom, requiredNumberOfEncounters, requiredCharacter, requireCharacter,
       requiredTileset, requireTileset, saveFlagToCheck, requireFlag, requireDemoMode);

// An empty list is fulfilled. The first condition that fails ends the check.
bool DungeonPrerequisite::CheckConditionsFulfilled(std::span<const DungeonPrerequisite> prerequisites) {
    return std::ranges::all_of(prerequisites, [](const auto& each) { return each.CheckConditionsFulfilled(); });
}

bool DungeonPrerequisite::CheckConditionsFulfilled() const {
    using enum DungeonPrerequisitePrerequisiteType;
    // Fetched only where a case needs it, so CHARACTER and TILESET can be tested without the
    // manager.
    auto stats = [] { return GameStatsManager::Instance(); };
    bool isOnline = GameNetPortal::IsMultiplayerMode();
    // Scenes without an account have none.
    auto hasFlag = [&] { return GameStatsManager::HasInstance() && stats()->GetFlag(saveFlagToCheck); };
    switch (prerequisiteType) {
        case ENCOUNTER: return HasBeenMetSoOften(true);
        case COMPARISON: {
            // The 0 only skips the lookup. Online the next line fails for every operator, whereas
            // comparing that 0 would fulfil LESS_THAN 5.
            const float value = isOnline ? 0 : stats()->GetPlayerStatValue(statToCheck);
            return !isOnline && Compares(FloorArrival::AsOnArrival(ToText(statToCheck), value), comparisonValue);
        }
        case MAXIMUM_COMPARISON: return Compares(stats()->GetPlayerMaximum(maxToCheck), comparisonValue);
        case CHARACTER: return (CurrentCharacter() == requiredCharacter) == requireCharacter;
        case TILESET: {
            const Dungeon* dungeon = GameManager::Instance()->BestGenerationDungeonPrefab();
            // Without a dungeon the left side is false, so the condition holds only if
            // requireTileset is false too.
            return (dungeon && dungeon->tileIndices.tilesetId == requiredTileset) == requireTileset;
        }
        // Without a manager the flag counts as not set, which fulfils a condition whose
        // requireFlag is false.
        case FLAG: return hasFlag() == requireFlag;
        case DEMO_MODE: return !requireDemoMode;
        // Needs false here: if neither an object nor a room is named, true would fulfil the
        // condition whatever the flag says.
        case ENCOUNTER_OR_FLAG: return hasFlag() == requireFlag || HasBeenMetSoOften(false);
        case NUMBER_PASTS_COMPLETED:
            // Inclusive, and prerequisiteOperation plays no part: a comparisonValue of 2 holds
            // from two pasts on.
            return !isOnline && comparisonValue <= static_cast<float>(stats()->GetNumberPastsBeaten());
    }
    // Each case returns, so only a value outside the enum gets here. It counts as unfulfilled and
    // thereby fails its whole list.
    Log::Error("Switching on invalid prerequisite type!!!");
    return false;
}

// A guid that finds an entry takes precedence over the room, and one that finds none falls back to
// it. ifNothingIsNamed is the answer when there is neither.
bool DungeonPrerequisite::HasBeenMetSoOften(bool ifNothingIsNamed) const {
    const GameStatsManager* stats = GameStatsManager::Instance();
    const EncounterDatabaseEntry* entry =
        encounteredObjectGuid.empty() ? nullptr : EncounterDatabase::GetEntry(encounteredObjectGuid);
    if (!entry && !encounteredRoom) return ifNothingIsNamed;
    // Two who meet online have met different things, but share a floor.
    int count = GameNetPortal::IsMultiplayerMode() ? 0
                : entry                            ? stats->QueryEncounterable(entry)
                                                   : stats->QueryRoomEncountered(encounteredRoom->GUID);
    // The 0 used online still goes through the operator: LESS_THAN 1 holds and GREATER_THAN 0
    // fails.
    return Compares(count, requiredNumberOfEncounters);
}

template <class T>
bool DungeonPrerequisite::Compares(T value, T required) const {
    using enum DungeonPrerequisitePrerequisiteOperation;
    switch (prerequisiteOperation) {
        case LESS_THAN: return value < required;
        case EQUAL_TO: return value == required;
        case GREATER_THAN: return value > required;
    }
    Log::Error("Switching on invalid stat comparison operation!");
    return false;
}

// Nobody while floors must not depend on the player.
PlayableCharacters DungeonPrerequisite::CurrentCharacter() {
    constexpr PlayableCharacters kNobody{-1};
    if (OrvikRandom::IgnoreGenerationDifferentiator) return kNobody;
    GameManager* game = GameManager::Instance();
    // A live player comes first, then the prefab for the new game, then the dungeon's default one.
    if (const PlayerController* player = game->PrimaryPlayer()) return player->characterIdentity;
    const GameObject* prefab = GameManager::PlayerPrefabForNewGame();
    if (!prefab)
        if (const Dungeon* dungeon = game->BestGenerationDungeonPrefab()) prefab = dungeon->defaultPlayerPrefab;
    const PlayerController* player = prefab ? prefab->GetComponent<PlayerController>() : nullptr;
    return player ? player->characterIdentity : kNobody;
}
