#pragma once
#include "core/IntVector2.h"

ENUM(PrototypeRoomPitEntryPitBorderType, FLAT = 0, RAISED = 1, NONE = 2);

// A pit of an authored room: cells that touch.
struct PrototypeRoomPitEntry {
    using PitBorderType = PrototypeRoomPitEntryPitBorderType;

    std::vector<Vector2> containedCells;
    PitBorderType borderType = PitBorderType::FLAT;
};
