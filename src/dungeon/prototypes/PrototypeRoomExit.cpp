/*
 * Works out where the corridor of an exit starts and ends, and mirrors exits. The corridor starts
 * at the exit's attach point and runs in exitDirection. Asking for an end can change exitLength,
 * so those calls are not mere queries.
 */
#include "dungeon/prototypes/PrototypeRoomExit.h"

#include "core/Vector2Extensions.h"
#include "dungeon/cells/DungeonData.h"

CLASS(PrototypeRoomExit, Object, exitDirection, exitType, exitGroup, containsDoor, specifiedDoor, exitLength,
      containedCells);

using Direction = DungeonDataDirection;

namespace {
constexpr int kMinLength = 3;
bool IsSideways(Direction direction) { return direction == Direction::EAST || direction == Direction::WEST; }
}  // namespace

IntVector2 PrototypeRoomExit::GetExitAttachPoint() const {
    auto along = [this](Vector2 cell) { return IsSideways(exitDirection) ? cell.y : cell.x; };
    // Exits to the east or west spread along y, the others along x. containedCells must not be
    // empty, as the least cell is read without a test.
    return ToIntVector2(*std::ranges::min_element(containedCells, {}, along), VectorConversions::Round);
}

IntVector2 PrototypeRoomExit::BeginCorridor(int length) {
    if (length < kMinLength) exitLength = kMinLength;
    return GetExitAttachPoint() + (exitDirection == Direction::SOUTH ? IntVector2::Down() : IntVector2::Zero());
}

IntVector2 PrototypeRoomExit::GetExitOrigin(int TotalExitLength) {
    // The start counts as the first cell: a total of 5 to the east from (10, 4) ends at (14, 4).
    return BeginCorridor(TotalExitLength) +
           DungeonData::GetIntVector2FromDirection(exitDirection) * (std::max(TotalExitLength, kMinLength) - 1);
}

IntVector2 PrototypeRoomExit::GetHalfExitAttachPoint(int TotalExitLength) {
    return BeginCorridor(exitLength) + DungeonData::GetIntVector2FromDirection(exitDirection) * 2;
}

Ref<PrototypeRoomExit> PrototypeRoomExit::CreateMirror(const PrototypeRoomExit* source,
                                                       IntVector2 sourceRoomDimensions) {
    Ref<PrototypeRoomExit> mirror = As<PrototypeRoomExit>(CopyOf(source));
    if (IsSideways(source->exitDirection)) mirror->exitDirection = DungeonData::InvertDirection(source->exitDirection);
    // The ring makes the + 1 necessary: in a room 10 wide, 0 becomes 11 and 1 becomes 10.
    for (Vector2& cell : mirror->containedCells) cell.x = sourceRoomDimensions.x + 1 - cell.x;
    return mirror;
}
