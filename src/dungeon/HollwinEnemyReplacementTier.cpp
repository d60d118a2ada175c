#include "dungeon/HollwinEnemyReplacementTier.h"

#include "dungeon/GlobalDungeonDataValidTilesets.h"

RECORD(HollwinEnemyReplacementTier, Name, Prereqs, TargetTileset, ChanceToReplace, MaxPerFloor, MaxPerRun,
       TargetAllSignatureEnemies, TargetAllNonSignatureEnemies, TargetGuids, ReplacementGuids, RoomMustHaveColumns,
       RoomMinEnemyCount, RoomMaxEnemyCount, RoomMinSize, RoomCantContain, RemoveAllOtherEnemies);

bool HollwinEnemyReplacementTier::ExcludeForPrereqs() const { return NotBuiltYet(); }
bool HollwinEnemyReplacementTier::ExcludeRoomForColumns(const DungeonData* data, const RoomHandler* room) const {
    return NotBuiltYet();
}
bool HollwinEnemyReplacementTier::ExcludeRoomForEnemies(const RoomHandler* room,
                                                        const std::vector<Ref<AIActor>>& activeEnemies) const {
    return NotBuiltYet();
}
bool HollwinEnemyReplacementTier::ExcludeRoom(const RoomHandler* room) const { return NotBuiltYet(); }
