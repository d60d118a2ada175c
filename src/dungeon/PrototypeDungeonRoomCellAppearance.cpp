/*
 * Names the fields of a cell's appearance and of its index overrides for the RECORD macro. The
 * overrides for a tilemap are handed out as a pointer to a const list, which callers can't change.
 */
#include "dungeon/PrototypeDungeonRoomCellAppearance.h"

#include "dungeon/CellVisualData.h"

RECORD(PrototypeIndexOverrideData, indices);
RECORD(PrototypeDungeonRoomCellAppearance, overrideDungeonMaterialIndex, IsPhantomCarpet, ForceDisallowGoop,
       OverrideFloorType, globalOverrideIndices, m_overrideIndices);

const std::vector<int>* PrototypeDungeonRoomCellAppearance::GetOverridesForTilemap(
    const PrototypeDungeonRoom* sourceRoom, GlobalDungeonDataValidTilesets tileset) const {
    return NotBuiltYet();
}
