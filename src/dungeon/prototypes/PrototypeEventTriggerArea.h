#pragma once
#include "core/IntVector2.h"

// Cells of an authored room that set something off when a player steps on them; relative to the room's corner.
class PrototypeEventTriggerArea : public Object {
public:
    PrototypeEventTriggerArea() = default;
    explicit PrototypeEventTriggerArea(std::span<const IntVector2> cells);

    std::vector<Vector2> triggerCells;

    // For a room of that size that is turned over from left to right.
    Ref<PrototypeEventTriggerArea> CreateMirror(IntVector2 roomDimensions) const;
};
