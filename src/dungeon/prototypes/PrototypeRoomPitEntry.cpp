/*
 * Tests whether cells touch a pit, adds cells without repeating any, and mirrors the pit left to
 * right.
 */
#include "dungeon/prototypes/PrototypeRoomPitEntry.h"

RECORD(PrototypeRoomPitEntry, containedCells, borderType);

bool PrototypeRoomPitEntry::IsAdjoining(IntVector2 cell) const {
    return std::ranges::any_of(containedCells, [cell](Vector2 contained) {
        // A distance of 0 is the cell itself and 2 a corner, so neither counts as adjoining.
        return IntVector2::ManhattanDistance(IntVector2(contained), cell) == 1;
    });
}

bool PrototypeRoomPitEntry::IsAdjoining(std::span<const IntVector2> cells) const {
    return std::ranges::any_of(cells, [this](IntVector2 cell) { return IsAdjoining(cell); });
}

void PrototypeRoomPitEntry::AddCells(std::span<const IntVector2> cells) {
    for (IntVector2 cell : cells)
        if (std::ranges::find(containedCells, cell.ToVector2()) == containedCells.end())
            containedCells.push_back(cell.ToVector2());
}

PrototypeRoomPitEntry PrototypeRoomPitEntry::CreateMirror(IntVector2 roomDimensions) const {
    PrototypeRoomPitEntry mirror = *this;
    // In a room 10 wide, column 2 becomes 7 and column 0 becomes 9.
    for (Vector2& cell : mirror.containedCells) cell.x = roomDimensions.x - (cell.x + 1);
    return mirror;
}
