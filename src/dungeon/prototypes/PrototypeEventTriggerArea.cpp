/*
 * Stores the cells of a trigger area as vectors and turns them over for mirrored rooms.
 */
#include "dungeon/prototypes/PrototypeEventTriggerArea.h"

CLASS(PrototypeEventTriggerArea, Object, triggerCells);

PrototypeEventTriggerArea::PrototypeEventTriggerArea(std::span<const IntVector2> cells) {
    for (IntVector2 cell : cells) triggerCells.push_back(cell.ToVector2());
}

Ref<PrototypeEventTriggerArea> PrototypeEventTriggerArea::CreateMirror(IntVector2 roomDimensions) const {
    auto mirror = New<PrototypeEventTriggerArea>();
    // In a room 10 wide, x 3 becomes 10 - 4 = 6.
    for (Vector2 cell : triggerCells) mirror->triggerCells.emplace_back(roomDimensions.x - (cell.x + 1), cell.y);
    return mirror;
}
