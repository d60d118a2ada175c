/*
 * Tests how the rectangle of an area, given by basePosition and dimensions, lies to another area
 * or a cell.
 */
#include "dungeon/CellArea.h"

CLASS(CellArea, Object);

bool CellArea::Overlaps(const CellArea* other) const {
    return IntVector2::AABBOverlap(basePosition, dimensions, other->basePosition, other->dimensions);
}

bool CellArea::OverlapsWithUnitBorder(const CellArea* other) const {
    // Both areas grow alike: one at (10, 10) of 4 by 4 cells is tested as (9, 9) with 7 by 7.
    constexpr IntVector2 kBorder = IntVector2(3, 3);
    return IntVector2::AABBOverlap(basePosition - IntVector2::One(), dimensions + kBorder,
                                   other->basePosition - IntVector2::One(), other->dimensions + kBorder);
}

bool CellArea::Contains(IntVector2 p) const {
    // Pulls in all four sides: 10 by 10 cells at (0, 0) with a borderDistance of 2 give the bounds
    // (2, 2) and (8, 8).
    IntVector2 border(borderDistance, borderDistance);
    return p.IsWithin(basePosition + border, basePosition + dimensions - border);
}

void CellArea::SetPrototypeRoom(PrototypeDungeonRoom* room) { NotBuiltYet(); }
