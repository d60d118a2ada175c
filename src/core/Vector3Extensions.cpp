/*
 * Finds the cell or room of the current floor at a place in the world. Without a dungeon or its
 * data both give null, so callers must test the result.
 */
#include "core/Vector3Extensions.h"

#include "dungeon/Dungeon.h"
#include "run/GameManager.h"

static const DungeonData* CurrentFloorData() {
    Dungeon* dungeon = GameManager::Instance()->Dungeon();
    return dungeon ? dungeon->data.Get() : nullptr;
}

namespace Vector3Extensions {
CellData* GetCell(Vector2 position) {
    const DungeonData* data = CurrentFloorData();
    // The place is floored to its cell: (3.7, -0.2) asks for (3, -1).
    return data ? data->GetCellSafe(ToIntVector2(position)) : nullptr;
}

RoomHandler* GetAbsoluteRoom(Vector2 position) {
    const DungeonData* data = CurrentFloorData();
    return data ? data->GetAbsoluteRoomFromPosition(ToIntVector2(position)) : nullptr;
}
}  // namespace Vector3Extensions
