#pragma once
#include "dungeon/prototypes/DungeonPrerequisite.h"

class AIActor;
class DungeonData;
class RoomHandler;

// A rule that replaces some enemies of a floor by others when it is built. Limits of 0 or less are none.
struct HollwinEnemyReplacementTier {
    std::string Name;
    std::vector<DungeonPrerequisite> Prereqs;
    GlobalDungeonDataValidTilesets TargetTileset{};
    float ChanceToReplace = 0.2f;
    int MaxPerFloor = -1;
    int MaxPerRun = -1;
    bool TargetAllSignatureEnemies = false;
    bool TargetAllNonSignatureEnemies = false;
    std::vector<std::string> TargetGuids;
    std::vector<std::string> ReplacementGuids;

    bool RoomMustHaveColumns = false;
    int RoomMinEnemyCount = -1;
    int RoomMaxEnemyCount = -1;
    int RoomMinSize = -1;
    std::vector<std::string> RoomCantContain;
    bool RemoveAllOtherEnemies = false;

    bool ExcludeForPrereqs() const;
    bool ExcludeRoomForColumns(const DungeonData* data, const RoomHandler* room) const;
    bool ExcludeRoomForEnemies(const RoomHandler* room, const std::vector<Ref<AIActor>>& activeEnemies) const;
    bool ExcludeRoom(const RoomHandler* room) const;
};
