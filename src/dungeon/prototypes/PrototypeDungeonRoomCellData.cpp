/*
 * Tests, compares and mirrors a single authored cell, leaning on the record's field-by-field copy
 * and equality.
 */
#include "dungeon/prototypes/PrototypeDungeonRoomCellData.h"

RECORD(PrototypeDungeonRoomCellData, state, diagonalWallType, breakable, str, conditionalOnParentExit,
       conditionalCellIsPit, parentExitIndex, containsManuallyPlacedLight, lightStampIndex, lightPixelsOffsetY,
       doesDamage, damageDefinition, placedObjectJorrickIndex, additionalPlacedObjectIndices, appearance,
       ForceTileNonDecorated);

bool PrototypeDungeonRoomCellData::IsOccupiedAtLayer(int layerIndex) const {
    if (state == CellType::WALL) return true;
    // The list may be shorter than the number of layers; a missing entry counts as free.
    return layerIndex < std::ssize(additionalPlacedObjectIndices) && additionalPlacedObjectIndices[layerIndex] >= 0;
}

bool PrototypeDungeonRoomCellData::HasChanges() const {
    // The state is made equal first, so a bare wall or pit has no changes.
    PrototypeDungeonRoomCellData plain;
    plain.state = state;
    return *this != plain;
}

void PrototypeDungeonRoomCellData::MirrorData(const PrototypeDungeonRoomCellData& source) {
    *this = source;
    using enum DiagonalWallType;
    // East and west swap while north and south stay; object indices and all other fields remain as
    // copied.
    switch (source.diagonalWallType) {
        case NONE: break;
        case NORTHEAST: diagonalWallType = NORTHWEST; break;
        case SOUTHEAST: diagonalWallType = SOUTHWEST; break;
        case SOUTHWEST: diagonalWallType = SOUTHEAST; break;
        case NORTHWEST: diagonalWallType = NORTHEAST; break;
    }
}
