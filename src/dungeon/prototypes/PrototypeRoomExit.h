#pragma once
#include "core/DungeonDataDirection.h"
#include "core/IntVector2.h"

class DungeonPlaceable;

ENUM(PrototypeRoomExitExitType, NO_RESTRICTION = 0, ENTRANCE_ONLY = 1, EXIT_ONLY = 2);
ENUM(PrototypeRoomExitExitGroup, A = 0, B = 1, C = 2, D = 3, E = 4, F = 5, G = 6, H = 7);

// A place at the edge of an authored room where a corridor can leave it. Its cells are counted from (1, 1), so that the
// ring around the room has cells too.
class PrototypeRoomExit : public Object {
public:
    using ExitGroup = PrototypeRoomExitExitGroup;
    using ExitType = PrototypeRoomExitExitType;

    PrototypeRoomExit() = default;
    PrototypeRoomExit(DungeonDataDirection direction, Vector2 cell) : exitDirection(direction), containedCells{cell} {}

    DungeonDataDirection exitDirection{};  // the way in which the corridor leaves
    ExitType exitType = ExitType::NO_RESTRICTION;
    ExitGroup exitGroup = ExitGroup::A;
    bool containsDoor = true;
    Ref<DungeonPlaceable> specifiedDoor;  // in place of the usual door
    int exitLength = 1;                   // of the corridor; all below 3 count as 3
    std::vector<Vector2> containedCells;

    int ExitCellCount() const { return static_cast<int>(containedCells.size()); }
    // The leftmost or lowest cell.
    IntVector2 GetExitAttachPoint() const;
    // The far end of the corridor. Raises the exit's own length to 3 when the total is below that.
    IntVector2 GetExitOrigin(int TotalExitLength);
    // Where the door of a corridor stands that leads straight into another one.
    IntVector2 GetHalfExitAttachPoint(int TotalExitLength);

    static Ref<PrototypeRoomExit> CreateMirror(const PrototypeRoomExit* source, IntVector2 sourceRoomDimensions);

private:
    // The attach point, one cell lower for corridors to the south. Exits that are shorter than 3 become 3 long.
    IntVector2 BeginCorridor(int length);
};
