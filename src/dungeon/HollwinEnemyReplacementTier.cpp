/*
 * Tells whether a replacement rule must pass over a floor or a room. Each test returns true to
 * exclude and looks at one side only: prerequisites, inner walls, forbidden enemies, or size and
 * enemy count. They don't call each other, so a caller has to ask each one that matters.
 */
#include "dungeon/HollwinEnemyReplacementTier.h"

#include "actors/AIActor.h"
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"

RECORD(HollwinEnemyReplacementTier, Name, Prereqs, TargetTileset, ChanceToReplace, MaxPerFloor, MaxPerRun,
       TargetAllSignatureEnemies, TargetAllNonSignatureEnemies, TargetGuids, ReplacementGuids, RoomMustHaveColumns,
       RoomMinEnemyCount, RoomMaxEnemyCount, RoomMinSize, RoomCantContain, RemoveAllOtherEnemies);

bool HollwinEnemyReplacementTier::ExcludeForPrereqs() const {
    return !DungeonPrerequisite::CheckConditionsFulfilled(Prereqs);
}

// Columns are wall cells marked as inside the room. The first one found ends the search; null
// cells are skipped.
bool HollwinEnemyReplacementTier::ExcludeRoomForColumns(const DungeonData* data, const RoomHandler* room) const {
    if (!RoomMustHaveColumns) return false;
    const CellArea& area = *room->area;
    for (int x = 0; x < area.dimensions.x; ++x)
        for (int y = 0; y < area.dimensions.y; ++y)
            if (const CellData* cell = (*data)[area.basePosition + IntVector2(x, y)];
                cell && cell->type == CellType::WALL && cell->isRoomInternal)
                return false;
    return true;
}

bool HollwinEnemyReplacementTier::ExcludeRoomForEnemies(const RoomHandler* room,
                                                        const std::vector<Ref<AIActor>>& activeEnemies) const {
    // One forbidden guid is enough. Null entries are skipped, and an empty RoomCantContain
    // excludes nothing.
    return std::ranges::any_of(activeEnemies, [this](const Ref<AIActor>& enemy) {
        return enemy && std::ranges::find(RoomCantContain, enemy->EnemyGuid) != RoomCantContain.end();
    });
}

bool HollwinEnemyReplacementTier::ExcludeRoom(const RoomHandler* room) const {
    IntVector2 size = room->area->dimensions;
    // The shorter side counts: with a RoomMinSize of 10, a room of 30 by 8 is excluded and one of
    // 10 by 10 is not.
    if (RoomMinSize > 0 && std::min(size.x, size.y) < RoomMinSize) return true;
    int count = room->GetActiveEnemiesCount(RoomHandler::ActiveEnemyType::All);
    // Both limits are themselves allowed: with 3 and 6, rooms of 3 to 6 enemies stay.
    return (RoomMinEnemyCount > 0 && count < RoomMinEnemyCount) || (RoomMaxEnemyCount > 0 && count > RoomMaxEnemyCount);
}
