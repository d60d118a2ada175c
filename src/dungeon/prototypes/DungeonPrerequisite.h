#pragma once
#include "engine/Core.h"

class PrototypeDungeonRoom;
enum class GlobalDungeonDataValidTilesets : int;
enum class PlayableCharacters : int;
enum class TombrelFlags : int;
enum class TrackedMaximums : int;
enum class TrackedStats : int;

ENUM(DungeonPrerequisitePrerequisiteType, ENCOUNTER = 0, COMPARISON = 1, CHARACTER = 2, TILESET = 3, FLAG = 4,
     DEMO_MODE = 5, MAXIMUM_COMPARISON = 6, ENCOUNTER_OR_FLAG = 7, NUMBER_PASTS_COMPLETED = 8);
ENUM(DungeonPrerequisitePrerequisiteOperation, LESS_THAN = 0, EQUAL_TO = 1, GREATER_THAN = 2);

// A condition under which authored content may appear. The kind says which of the fields count.
struct DungeonPrerequisite {
    using PrerequisiteOperation = DungeonPrerequisitePrerequisiteOperation;
    using PrerequisiteType = DungeonPrerequisitePrerequisiteType;

    PrerequisiteType prerequisiteType = PrerequisiteType::ENCOUNTER;
    PrerequisiteOperation prerequisiteOperation = PrerequisiteOperation::LESS_THAN;

    TrackedStats statToCheck{};
    TrackedMaximums maxToCheck{};
    float comparisonValue = 0;

    // What has to be met how often: the object, or the room when there is no such object.
    std::string encounteredObjectGuid;
    Ref<PrototypeDungeonRoom> encounteredRoom;
    int requiredNumberOfEncounters = 1;

    // Each holds for all others when it is not required.
    PlayableCharacters requiredCharacter{};
    bool requireCharacter = true;
    GlobalDungeonDataValidTilesets requiredTileset{};
    bool requireTileset = true;
    TombrelFlags saveFlagToCheck{};
    bool requireFlag = true;
    bool requireDemoMode = false;

    bool CheckConditionsFulfilled() const;
    // Whether all hold.
    static bool CheckConditionsFulfilled(std::span<const DungeonPrerequisite> prerequisites);

    bool operator==(const DungeonPrerequisite&) const = default;

private:
    bool HasBeenMetSoOften(bool ifNothingIsNamed) const;
    template <class T>
    bool Compares(T value, T required) const;
    static PlayableCharacters CurrentCharacter();
};
