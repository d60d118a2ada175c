/*
 * Settles which room a floor's boss is met in. SelectBossRoom first takes a table from the floor's
 * own bosses, lets a rare override replace it, and then draws a room from that table. The result
 * stays in PriorFloorSelectedBossRoom, so later calls return the same room until that is cleared.
 * The table's name goes into the statistics, where the weighting of later choices reads it.
 */
#include "run/BossManager.h"

#include "core/OrvikRandom.h"
#include "dungeon/Dungeon.h"
#include "dungeon/prototypes/GenericRoomTable.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/prototypes/WeightedRoom.h"
#include "engine/scene/WorldStatic.h"
#include "net/GameNetPortal.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/RunStatic.h"

CLASS(BossManager, Asset, BossFloorData, OverrideBosses);
WORLD_STATIC(BossManager::HasOverriddenCoreBoss);
WORLD_STATIC(BossManager::PriorFloorSelectedBossRoom);
RUN_STATIC(BossManager::HasOverriddenCoreBoss);

GlobalDungeonDataValidTilesets BossManager::Tileset() {
    return GameManager::Instance()->BestGenerationDungeonPrefab()->tileIndices.tilesetId;
}

PrototypeDungeonRoom* BossManager::SelectBossRoom() {
    if (PriorFloorSelectedBossRoom) return PriorFloorSelectedBossRoom;
    // The floor's own boss is drawn even if an override then replaces it, so both draws take their
    // random numbers in this order.
    GenericRoomTable* table = SelectBossTable();
    if (GenericRoomTable* other = SelectOverride()) table = other;
    if (table) {
        GameStatsManager::Instance()->LastBossEncounteredMap[Tileset()] = table->Name();
        const WeightedRoom* room = table->SelectByWeight();
        const auto& rooms = table->includedRooms.elements;
        // A table that yields nothing by weight still gives its first room.
        if (!room && !rooms.empty()) room = rooms.front();
        if (room) PriorFloorSelectedBossRoom = room->room;
    }
    if (!PriorFloorSelectedBossRoom) Log::Error("BOSS FAILED TO SELECT");
    return PriorFloorSelectedBossRoom;
}

// Entries are tried in order and the first to succeed wins. Those that don't suit the floor use up
// no random number, since the check before it already fails. With a chance of 0.01, a draw of
// 0.005 overrides and 0.01 doesn't.
GenericRoomTable* BossManager::SelectOverride() const {
    if (HasOverriddenCoreBoss || GameNetPortal::IsMultiplayerMode()) return nullptr;
    for (const OverrideBossFloorEntry& boss : OverrideBosses) {
        if (!boss.GlobalPrereqsValid(Tileset()) || OrvikRandom::GenerationRandomValue() >= boss.ChanceToOverride)
            continue;
        HasOverriddenCoreBoss = true;
        Log::Message("Boss overridden: {0}", boss.Annotation);
        return boss.TargetRoomTable;
    }
    return nullptr;
}

GenericRoomTable* BossManager::SelectBossTable() const {
    const BossFloorEntry* floor = GetBossDataForFloor(Tileset());
    if (!floor || floor->Bosses.empty()) return nullptr;
    const IndividualBossFloorEntry* boss = floor->SelectBoss();
    // When no boss can come, the first one is taken whatever its prerequisites say.
    return boss ? boss->TargetRoomTable : floor->Bosses.front().TargetRoomTable;
}

// Among several entries for the same tileset the last one wins. Null only when there are no
// entries at all.
const BossFloorEntry* BossManager::GetBossDataForFloor(GlobalDungeonDataValidTilesets targetTileset) const {
    const BossFloorEntry* found = BossFloorData.empty() ? nullptr : &BossFloorData.front();
    for (const BossFloorEntry& floor : BossFloorData)
        if (HasFlag(floor.AssociatedTilesets, targetTileset)) found = &floor;
    return found;
}
