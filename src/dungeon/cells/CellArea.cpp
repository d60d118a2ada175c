/*
 * Does the integer geometry of a room's rectangle: overlap, containment, shared edges and crossing
 * lines, all worked out from basePosition and dimensions. The upper right corner, basePosition +
 * dimensions, lies one past the last cell. Only Contains, and what calls it, also takes
 * borderDistance into account. SetPrototypeRoom ties the area to its prototype and copies what
 * describes it.
 */
#include "dungeon/cells/CellArea.h"

#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"

CLASS(CellArea, Object);

// Exits that meet refer to each other.
CellArea::~CellArea() {
    // Clearing the link on each of this area's exits breaks the ring of references; the map must
    // hold no null data.
    for (auto [exit, data] : exitToLocalDataMap) data->linkedExit = nullptr;
}

bool CellArea::Overlaps(const CellArea* other) const {
    return IntVector2::AABBOverlap(basePosition, dimensions, other->basePosition, other->dimensions);
}

bool CellArea::OverlapsWithUnitBorder(const CellArea* other) const {
    // Three, because moving the corner back by one uses up one of them: an area 4 wide at x = 5
    // covers 5 to 8 and is tested as 4 to 10.
    constexpr IntVector2 kBorder = IntVector2(3, 3);
    return IntVector2::AABBOverlap(basePosition - IntVector2::One(), dimensions + kBorder,
                                   other->basePosition - IntVector2::One(), other->dimensions + kBorder);
}

bool CellArea::Contains(IntVector2 p) const {
    IntVector2 border(borderDistance, borderDistance);
    return p.IsWithin(basePosition + border, basePosition + dimensions - border);
}

bool CellArea::ContainsWithUnitBorder(IntVector2 p) const {
    return p.IsWithin(basePosition - IntVector2::One(), basePosition + IntVector2::One());
}

bool CellArea::CellOnBorder(IntVector2 p) const {
    IntVector2 last = basePosition + dimensions - IntVector2::One();
    // Contains also lets through the column at last.x + 1, hence >= and not ==.
    return Contains(p) && (p.x <= basePosition.x || p.x >= last.x || p.y <= basePosition.y || p.y >= last.y);
}

int CellArea::CheckSharedEdge(const CellArea* other, int lengthOfSharedEdge, IntVector2& position,
                              DungeonDataDirection& dir) const {
    using enum DungeonDataDirection;
    IntVector2 end = basePosition + dimensions;
    IntVector2 sharedStart = IntVector2::Max(basePosition, other->basePosition);
    // The overlap along each axis, negative where the areas lie apart. For 10 x 10 at (0, 0) and
    // 10 x 5 at (4, 10) it is (6, 0): with a wanted length of 3 the answer is NORTH, (4, 10) and
    // 6.
    IntVector2 shared = IntVector2::Min(end, other->basePosition + other->dimensions) - sharedStart;
    // The horizontal edge is tried first, so it wins when both are long enough.
    if (shared.x >= lengthOfSharedEdge) {
        dir = basePosition.y < other->basePosition.y ? NORTH : SOUTH;
        position = {sharedStart.x, dir == NORTH ? end.y : basePosition.y};
        return shared.x;
    }
    if (shared.y < lengthOfSharedEdge) {
        dir = NORTHWEST;
        position = {};
        return -1;
    }
    dir = basePosition.x < other->basePosition.x ? EAST : WEST;
    position = {dir == EAST ? end.x : basePosition.x, sharedStart.y};
    return shared.y;
}

bool CellArea::LineIntersect(IntVector2 p1, IntVector2 p2) const {
    IntVector2 end = basePosition + dimensions, upperLeft(basePosition.x, end.y), lowerRight(end.x, basePosition.y);
    // A line with one end inside crosses an edge anyway; only one that lies wholly inside needs
    // the last test.
    return LineIntersectsLine(p1, p2, basePosition, upperLeft) ||
           LineIntersectsLine(p1, p2, basePosition, lowerRight) || LineIntersectsLine(p1, p2, upperLeft, end) ||
           LineIntersectsLine(p1, p2, lowerRight, end) || (Contains(p1) && Contains(p2));
}

bool CellArea::LineIntersectsLine(IntVector2 a1, IntVector2 a2, IntVector2 b1, IntVector2 b2) {
    IntVector2 a = a2 - a1, b = b2 - b1, between = a1 - b1;
    float denominator = static_cast<float>(b.y * a.x - b.x * a.y);
    if (denominator == 0) return false;  // they are parallel
    // How far along each line the crossing lies, 0 at its start and 1 at its end. From (0, 0) to
    // (4, 4) against (0, 4) to (4, 0) the denominator is -32 and both are -16 / -32 = 0.5.
    // Touching ends count.
    float alongA = (b.x * between.y - b.y * between.x) / denominator;
    float alongB = (a.x * between.y - a.y * between.x) / denominator;
    return alongA >= 0 && alongA <= 1 && alongB >= 0 && alongB <= 1;
}

void CellArea::SetPrototypeRoom(PrototypeDungeonRoom* room) {
    m_prototypeRoom = room;
    if (!room) return;
    IsProceduralRoom = false;
    PrototypeRoomName = room->Name();
    PrototypeRoomCategory = room->category;
    PrototypeRoomNormalSubcategory = room->subCategoryNormal;
    PrototypeRoomSpecialSubcategory = room->subCategorySpecial;
    PrototypeRoomBossSubcategory = room->subCategoryBoss;
    PrototypeLostWoodsRoom = room->IsLostWoodsRoom;
}
