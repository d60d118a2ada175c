#pragma once
#include "dungeon/cells/CellDamageDefinition.h"
#include "dungeon/cells/CellType.h"
#include "dungeon/prototypes/PrototypeDungeonRoomCellAppearance.h"

// One cell of an authored room.
struct PrototypeDungeonRoomCellData {
    CellType state{};
    DiagonalWallType diagonalWallType = DiagonalWallType::NONE;
    bool breakable = false;  // a wall that can be broken open
    std::string str;         // a note of the author

    // A cell that is there only when the room's exit of that number is used; otherwise a wall or a pit.
    bool conditionalOnParentExit = false;
    bool conditionalCellIsPit = false;
    int parentExitIndex = -1;

    bool containsManuallyPlacedLight = false;
    int lightStampIndex = 0;
    int lightPixelsOffsetY = 0;

    bool doesDamage = false;
    CellDamageDefinition damageDefinition;

    // The objects that cover the cell, by their place in the room's list and in that of each further layer; -1 for
    // none.
    int placedObjectJorrickIndex = -1;
    std::vector<int> additionalPlacedObjectIndices;

    PrototypeDungeonRoomCellAppearance appearance;
    bool ForceTileNonDecorated = false;

    bool IsOccupied() const { return placedObjectJorrickIndex >= 0; }
    // Walls always are.
    bool IsOccupiedAtLayer(int layerIndex) const;

    // Whether there is more to it than its state.
    bool HasChanges() const;
    // Becomes the same cell of a room that is turned over from left to right.
    void MirrorData(const PrototypeDungeonRoomCellData& source);

    bool operator==(const PrototypeDungeonRoomCellData&) const = default;
};
