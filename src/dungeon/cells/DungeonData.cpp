/*
 * Looks up cells, rooms and directions on a floor's grid. Lookups by position go through
 * GetCellSafe and have an answer ready for places outside the grid, such as a wall, stone, 0 or
 * null. Directions are numbered clockwise from NORTH at 0 to NORTHWEST at 7, and the arithmetic on
 * them rests on that order. GetLinearCells walks a line for CheckLineForCellType, and
 * GetAbsoluteRoomFromPosition finds the rooms that GetObjectOcclusionAndObstruction compares.
 */
#include "dungeon/cells/DungeonData.h"

#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/tiles/TileIndices.h"
#include "dungeon/tiles/TilemapDecoSettings.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"

CLASS(DungeonData, SolidFloor);

using Direction = DungeonDataDirection;

namespace {
// What a zero vector gives. It fails IsDirection, so it turns into a zero step and an angle of 0.
constexpr Direction kNoDirection{-1};

bool IsDirection(Direction dir) { return dir >= Direction::NORTH && dir <= Direction::NORTHWEST; }
}  // namespace

// Rooms refer to each other, so they would never end by themselves.
DungeonData::~DungeonData() {
    for (Ref<RoomHandler>& room : rooms)
        if (room) Object::Empty(room);
}

bool DungeonData::CheckInBounds(IntVector2 cell, int distanceThresh) const {
    // With a width of 100 and a threshold of 2, x may run from 2 to 97.
    return cell.x >= distanceThresh && cell.y >= distanceThresh && cell.x < Width() - distanceThresh &&
           cell.y < Height() - distanceThresh;
}

CellType DungeonData::GetCellTypeSafe(int x, int y) const {
    const CellData* cell = GetCellSafe(x, y);
    // Outside the grid everything counts as wall here, while IsWallCell and IsOpenCell both say no
    // there.
    return cell ? cell->type : CellType::WALL;
}

CellData* DungeonData::GetCellInDirection(const CellData* d, Direction dir) const {
    // Only logs and goes on: the step is then zero, so the lookup lands on the position of d
    // itself.
    if (!IsDirection(dir)) Log::Error("Switching on invalid direction in GetCellInDirection: {0}", ToText(dir));
    return GetCellSafe(d->position + GetIntVector2FromDirection(dir));
}

CellNeighbors DungeonData::GetCellNeighbors(const CellData* d, bool getDiagonals) const {
    CellNeighbors neighbors;
    // Steps of two pick the even numbers, which are north, east, south and west. Places outside
    // the grid are stored as null, so the count is always 4 or 8 and callers have to test each
    // entry.
    for (int i = 0; i < 8; i += getDiagonals ? 1 : 2)
        neighbors.cells[neighbors.count++] = GetCellInDirection(d, Direction(i));
    return neighbors;
}

Direction DungeonData::InvertDirection(Direction dir) {
    // Half a turn is four steps: NORTHWEST, 7, becomes 11 % 8 = 3, SOUTHEAST. Anything invalid
    // comes back unchanged.
    return IsDirection(dir) ? Direction((static_cast<int>(dir) + 4) % 8) : dir;
}

Direction DungeonData::GetInverseDirection(Direction dir) {
    // Differs from InvertDirection only for invalid input, which becomes SOUTH.
    return IsDirection(dir) ? InvertDirection(dir) : Direction::SOUTH;
}

Direction DungeonData::GetRandomCardinalDirection() {
    // Doubling 0 to 3 gives the even, cardinal numbers; min catches a random value of exactly 1,
    // which would give 4.
    return Direction(2 * std::min(static_cast<int>(Random::Value() * 4), 3));
}

Direction DungeonData::GetDirectionFromVector2(Vector2 v) {
    auto sign = [](float f) { return f > 0 ? 1 : f < 0 ? -1 : 0; };
    // Only the signs matter, so (0.1, 5) is NORTHEAST; GetCardinalFromVector2 goes by the longer
    // side instead.
    return GetDirectionFromInts(sign(v.x), sign(v.y));
}

Direction DungeonData::GetDirectionFromInts(int x, int y) {
    if (x == 0) return y > 0 ? Direction::NORTH : y < 0 ? Direction::SOUTH : kNoDirection;
    if (x < 0) return y > 0 ? Direction::NORTHWEST : y < 0 ? Direction::SOUTHWEST : Direction::WEST;
    return y > 0 ? Direction::NORTHEAST : y < 0 ? Direction::SOUTHEAST : Direction::EAST;
}

Direction DungeonData::GetCardinalFromVector2(Vector2 v) {
    // Equal lengths fall through to the vertical, so (1, 1) and even (0, 0) give NORTH.
    if (std::abs(v.x) > std::abs(v.y)) return v.x < 0 ? Direction::WEST : Direction::EAST;
    return v.y < 0 ? Direction::SOUTH : Direction::NORTH;
}

IntVector2 DungeonData::GetIntVector2FromDirection(Direction dir) {
    return IsDirection(dir) ? IntVector2::CardinalsAndOrdinals()[static_cast<int>(dir)] : IntVector2::Zero();
}

float DungeonData::GetAngleFromDirection(Direction dir) {
    // Degrees counterclockwise from east. Adding 360 keeps % from giving a negative result: WEST,
    // 6, is 90 - 270 + 360 = 180. Invalid directions give 0, the same as EAST.
    return IsDirection(dir) ? static_cast<float>((90 - 45 * static_cast<int>(dir) + 360) % 360) : 0;
}

bool DungeonData::IsWallCell(int x, int y) const {
    const CellData* cell = GetCellSafe(x, y);
    return cell && cell->type == CellType::WALL;
}

bool DungeonData::IsOpenCell(int x, int y) const {
    const CellData* cell = GetCellSafe(x, y);
    return cell && cell->type != CellType::WALL;
}

bool DungeonData::isTopDiagonalWall(int x, int y) const {
    const CellData* cell = GetCellSafe(x, y);
    // The cell directly below has to be the upper part of a face wall.
    return cell && isFaceWallHigher(x, y - 1) &&
           (cell->diagonalWallType == DiagonalWallType::NORTHEAST ||
            cell->diagonalWallType == DiagonalWallType::NORTHWEST);
}

bool DungeonData::isDeadEnd(int x, int y) const {
    // Fewer than two floor cells to the four sides; pits and the outside don't count as floor, and
    // the cell itself isn't looked at.
    return std::ranges::count_if(IntVector2::Cardinals(), [&](IntVector2 step) {
               return GetCellTypeSafe(IntVector2(x, y) + step) == CellType::FLOOR;
           }) < 2;
}

bool DungeonData::isPlainEmptyCell(int x, int y) const {
    const CellData* cell = GetCellSafe(x, y);
    // IsPassable already rules out walls, pits and occupied cells; the rest drops floor that is
    // set aside for something else.
    return cell && cell->IsPassable() && !isTopWall(x, y) && !cell->isExitCell && !cell->containsTrap &&
           !cell->IsTrapZone && !cell->PreventRewardSpawn && !cell->doesDamage && !cell->forceDisallowGoop &&
           !cell->cellVisualData.hasStampedPath;
}

RoomHandler* DungeonData::GetAbsoluteRoomFromPosition(IntVector2 pos) const {
    // Within the grid the result may still be null, when the cell has neither a room of its own
    // nor a nearest one.
    if (const CellData* cell = GetCellSafe(pos)) return cell->parentRoom ? cell->parentRoom : cell->nearestRoom;
    RoomHandler* closest = nullptr;
    float closestDistance = std::numeric_limits<float>::max();
    for (RoomHandler* room : rooms) {
        // Outside the grid the distance from the cell's centre to each room's rectangle decides;
        // on a tie the earlier room stays. Rooms and their areas must not be null here.
        float distance = OrvikMathCollege::DistToRectangle(pos.ToCenterVector2(), room->area->UnitBottomLeft(),
                                                           room->area->dimensions.ToVector2());
        if (distance >= closestDistance) continue;
        closestDistance = distance;
        closest = room;
    }
    return closest;
}

RoomHandler* DungeonData::GetRoomFromPosition(IntVector2 pos) const {
    const CellData* cell = GetCellSafe(pos);
    return cell ? cell->parentRoom.Get() : nullptr;
}

CellVisualDataCellFloorType DungeonData::GetFloorTypeFromPosition(IntVector2 pos) const {
    const CellData* cell = GetCellSafe(pos);
    return cell ? cell->cellVisualData.floorType : CellVisualDataCellFloorType::Stone;
}

int DungeonData::GetRoomVisualTypeAtPosition(Vector2 position) const {
    return GetRoomVisualTypeAtPosition(Mathf::FloorToInt(position.x), Mathf::FloorToInt(position.y));
}

int DungeonData::GetRoomVisualTypeAtPosition(IntVector2 position) const {
    return GetRoomVisualTypeAtPosition(position.x, position.y);
}

int DungeonData::GetRoomVisualTypeAtPosition(int x, int y) const {
    const CellData* cell = GetCellSafe(x, y);
    return cell ? cell->cellVisualData.roomVisualTypeIndex : 0;
}

// Returns every cell that the line between the two cell centres passes, both ends included and
// without those outside the grid. From (0, 0) to (2, 1) these are (0, 0), (1, 0), (1, 1) and (2,
// 1).
std::vector<CellData*> DungeonData::GetLinearCells(IntVector2 p1, IntVector2 p2) const {
    HashSet<IntVector2> passed;
    passed.Add(p1);
    // Along the longer side first, so that one walk does for both.
    IntVector2 delta = p2 - p1;
    bool isSteep = std::abs(delta.y) > std::abs(delta.x);
    IntVector2 major = isSteep ? IntVector2(0, delta.y < 0 ? -1 : 1) : IntVector2(delta.x < 0 ? -1 : 1, 0);
    IntVector2 minor = isSteep ? IntVector2(delta.x < 0 ? -1 : 1, 0) : IntVector2(0, delta.y < 0 ? -1 : 1);
    int length = std::max(std::abs(delta.x), std::abs(delta.y)), width = std::min(std::abs(delta.x), std::abs(delta.y));
    // Counted in units where a cell is 2 * length wide, so starting at length means the middle of
    // the cell and no fractions are needed.
    int error = length, errorBefore = length;
    IntVector2 at = p1;
    for (int i = 0; i < length; ++i) {
        at += major;
        error += 2 * width;
        if (error > 2 * length) {
            at += minor;
            error -= 2 * length;
            // On a diagonal step the line also cuts a cell beside the corner. Exactly through the
            // corner gives 0 and adds both: from (0, 0) to (1, 1), error and errorBefore are 1 and
            // 1 + 1 - 2 = 0.
            int corner = error + errorBefore - 2 * length;  // which side of it the line passes
            if (corner <= 0) passed.Add(at - minor);
            if (corner >= 0) passed.Add(at - major);
        }
        passed.Add(at);
        errorBefore = error;
    }
    std::vector<CellData*> cells;
    for (IntVector2 position : passed)
        if (CellData* cell = GetCellSafe(position)) cells.push_back(cell);
    return cells;
}

bool DungeonData::CheckLineForCellType(IntVector2 p1, IntVector2 p2, CellType t) const {
    // Cells outside the grid are missing from the list, so they don't count as walls here.
    return std::ranges::any_of(GetLinearCells(p1, p2), [t](const CellData* cell) { return cell->type == t; });
}

void DungeonData::GetObjectOcclusionAndObstruction(Vector2 source, Vector2 listener, float& occlusion,
                                                   float& obstruction) const {
    constexpr float kBetweenRooms = 0.5f;
    IntVector2 from = ToIntVector2(source), to = ToIntVector2(listener);
    // Set before the bounds check, so that the caller gets 0 for both when either point is off the
    // grid.
    occlusion = obstruction = 0;
    if (!CheckInBounds(from) || !CheckInBounds(to)) return;
    const RoomHandler *sourceRoom = GetAbsoluteRoomFromPosition(from), *listenerRoom = GetAbsoluteRoomFromPosition(to);
    // Only the rooms are compared: within one room both stay 0, whatever stands between the
    // points.
    if (sourceRoom && listenerRoom && sourceRoom != listenerRoom) occlusion = obstruction = kBetweenRooms;
}
