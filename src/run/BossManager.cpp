#include "run/BossManager.h"

#include "dungeon/GenericRoomTable.h"
#include "dungeon/PrototypeDungeonRoom.h"

CLASS(BossManager, Asset, BossFloorData, OverrideBosses);

PrototypeDungeonRoom* BossManager::SelectBossRoom() { return NotBuiltYet(); }
GenericRoomTable* BossManager::SelectBossTable() const { return NotBuiltYet(); }
const BossFloorEntry* BossManager::GetBossDataForFloor(GlobalDungeonDataValidTilesets targetTileset) const {
    return NotBuiltYet();
}
