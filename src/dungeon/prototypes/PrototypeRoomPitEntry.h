#pragma once
#include "core/IntVector2.h"

ENUM(PrototypeRoomPitEntryPitBorderType, FLAT = 0, RAISED = 1, NONE = 2);

// A pit of an authored room: cells that touch.
struct PrototypeRoomPitEntry {
    using PitBorderType = PrototypeRoomPitEntryPitBorderType;

    std::vector<Vector2> containedCells;
    PitBorderType borderType = PitBorderType::FLAT;

    // Whether a cell of the pit lies beside it, not across a corner.
    bool IsAdjoining(IntVector2 cell) const;
    bool IsAdjoining(std::span<const IntVector2> cells) const;
    // Those that it hasn't yet.
    void AddCells(std::span<const IntVector2> cells);
    PrototypeRoomPitEntry CreateMirror(IntVector2 roomDimensions) const;
};
