/*
 * Answers which cell or room lies at a position by turning it into cell coordinates and asking the
 * current DungeonData. Both lookups give null when no data is current, so callers must check.
 */
#include "dungeon/Vector3Extensions_Cells.h"

#include "dungeon/cells/DungeonData.h"

namespace Vector3Extensions {
CellData* GetCell(Vector2 position) {
    const DungeonData* data = DungeonData::Current();
    return data ? data->GetCellSafe(ToIntVector2(position)) : nullptr;
}

RoomHandler* GetAbsoluteRoom(Vector2 position) {
    const DungeonData* data = DungeonData::Current();
    return data ? data->GetAbsoluteRoomFromPosition(ToIntVector2(position)) : nullptr;
}
}  // namespace Vector3Extensions
