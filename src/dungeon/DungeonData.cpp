/*
 * Answers questions about a floor's grid: what kind of cell lies at a position, which room or door
 * goes with it, and how the eight directions map to steps and angles. Cell queries go through
 * GetCellSafe and turn a null cell into a fallback of their own, so the answer beyond the edge
 * differs from method to method. The direction helpers work on the enum's numbers, which run
 * clockwise from NORTH at 0 to NORTHWEST at 7, with even numbers for the cardinals. Arithmetic on
 * those numbers breaks if the enum is reordered.
 */
#include "dungeon/DungeonData.h"

#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "dungeon/CellArea.h"
#include "dungeon/RoomHandler.h"
#include "dungeon/TileIndices.h"
#include "dungeon/TilemapDecoSettings.h"
#include "engine/math/Random.h"

CLASS(DungeonData, Object);

using Direction = DungeonDataDirection;

namespace {
// Lies outside the range that IsDirection accepts. GetDirectionFromInts returns it for (0, 0), and
// GetIntVector2FromDirection turns it back into a zero step.
constexpr Direction kNoDirection{-1};

// Must pass before a direction is used as an index or in arithmetic, since the enum can also hold
// kNoDirection.
bool IsDirection(Direction dir) { return dir >= Direction::NORTH && dir <= Direction::NORTHWEST; }
}  // namespace

// Rooms refer to each other, so they would never end by themselves.
DungeonData::~DungeonData() {
    for (Ref<RoomHandler>& room : rooms)
        if (room) Object::Empty(room);
}

// The threshold is a margin kept on all four sides. With a width of 10 and a margin of 2, x may
// run from 2 to 7; a margin of 0 tests the grid itself.
bool DungeonData::CheckInBounds(IntVector2 cell, int distanceThresh) const {
    return cell.x >= distanceThresh && cell.y >= distanceThresh && cell.x < Width() - distanceThresh &&
           cell.y < Height() - distanceThresh;
}

// Beyond the grid everything counts as WALL, whereas IsWallCell answers false there.
CellType DungeonData::GetCellTypeSafe(int x, int y) const {
    const CellData* cell = GetCellSafe(x, y);
    return cell ? cell->type : CellType::WALL;
}

// An invalid direction is logged but not refused: its step is zero, so the lookup lands on the
// starting cell's own position. The result is null past the edge of the grid, and the cell passed
// in must not be null.
CellData* DungeonData::GetCellInDirection(const CellData* d, Direction dir) const {
    if (!IsDirection(dir)) Log::Error("Switching on invalid direction in GetCellInDirection: {0}", ToText(dir));
    return GetCellSafe(d->position + GetIntVector2FromDirection(dir));
}

// Neighbours past the edge are stored as null and still counted, so the count is always 4 or 8 and
// a slot tells its direction. With diagonals, slot 3 is direction 3, SOUTHEAST; without them it is
// direction 6, WEST.
CellNeighbors DungeonData::GetCellNeighbors(const CellData* d, bool getDiagonals) const {
    CellNeighbors neighbors;
    for (int i = 0; i < 8; i += getDiagonals ? 1 : 2)
        neighbors.cells[neighbors.count++] = GetCellInDirection(d, Direction(i));
    return neighbors;
}

// Half a turn is four steps of eight, and the remainder wraps it: WEST is 6, and (6 + 4) % 8 gives
// 2, EAST. A value that is no direction comes back unchanged.
Direction DungeonData::InvertDirection(Direction dir) {
    return IsDirection(dir) ? Direction((static_cast<int>(dir) + 4) % 8) : dir;
}

// Differs from InvertDirection only for invalid input, which becomes SOUTH, so the result can be
// used as a direction without a check.
Direction DungeonData::GetInverseDirection(Direction dir) {
    return IsDirection(dir) ? InvertDirection(dir) : Direction::SOUTH;
}

Direction DungeonData::GetRandomCardinalDirection() {
    // Doubling picks the even numbers, which are the cardinals: a draw of 0.6 gives 2.4, cut to 2,
    // so direction 4, SOUTH. The cap at 3 covers a draw of exactly 1, which would otherwise give
    // 8, no direction at all.
    return Direction(2 * std::min(static_cast<int>(Random::Value() * 4), 3));
}

// Looks at signs and not at the angle, so the slightest slant makes a diagonal: (0.01, 5) is
// NORTHEAST. Use GetCardinalFromVector2 where the dominant axis should win.
Direction DungeonData::GetDirectionFromVector2(Vector2 v) {
    auto sign = [](float f) { return f > 0 ? 1 : f < 0 ? -1 : 0; };
    return GetDirectionFromInts(sign(v.x), sign(v.y));
}

// Size is ignored, so (3, -7) is SOUTHEAST. Only (0, 0) gives kNoDirection, which callers have to
// expect.
Direction DungeonData::GetDirectionFromInts(int x, int y) {
    if (x == 0) return y > 0 ? Direction::NORTH : y < 0 ? Direction::SOUTH : kNoDirection;
    if (x < 0) return y > 0 ? Direction::NORTHWEST : y < 0 ? Direction::SOUTHWEST : Direction::WEST;
    return y > 0 ? Direction::NORTHEAST : y < 0 ? Direction::SOUTHEAST : Direction::EAST;
}

// The longer axis wins, so (-3, 2) is WEST. Ties fall to the vertical axis, which makes (2, 2)
// NORTH, and a zero vector is NORTH too rather than kNoDirection.
Direction DungeonData::GetCardinalFromVector2(Vector2 v) {
    if (std::abs(v.x) > std::abs(v.y)) return v.x < 0 ? Direction::WEST : Direction::EAST;
    return v.y < 0 ? Direction::SOUTH : Direction::NORTH;
}

// The enum's number is the index, so CardinalsAndOrdinals must keep the same clockwise order from
// north.
IntVector2 DungeonData::GetIntVector2FromDirection(Direction dir) {
    return IsDirection(dir) ? IntVector2::CardinalsAndOrdinals()[static_cast<int>(dir)] : IntVector2::Zero();
}

// Degrees run counterclockwise from east while the enum runs clockwise from north. SOUTHEAST is 3:
// 90 - 135 + 360 gives 315. The added 360 is needed because % keeps a negative sign in C++.
// Invalid input gives 0, the same as EAST.
float DungeonData::GetAngleFromDirection(Direction dir) {
    return IsDirection(dir) ? static_cast<float>((90 - 45 * static_cast<int>(dir) + 360) % 360) : 0;
}

bool DungeonData::IsWallCell(int x, int y) const {
    const CellData* cell = GetCellSafe(x, y);
    return cell && cell->type == CellType::WALL;
}

// Any type but WALL counts as open, not just FLOOR. This is not the plain opposite of IsWallCell,
// as both are false outside the grid.
bool DungeonData::IsOpenCell(int x, int y) const {
    const CellData* cell = GetCellSafe(x, y);
    return cell && cell->type != CellType::WALL;
}

// Two cells decide: the one below must pass isFaceWallHigher, and this one must be cut diagonally
// to the northeast or northwest.
bool DungeonData::isTopDiagonalWall(int x, int y) const {
    const CellData* cell = GetCellSafe(x, y);
    return cell && isFaceWallHigher(x, y - 1) &&
           (cell->diagonalWallType == DiagonalWallType::NORTHEAST ||
            cell->diagonalWallType == DiagonalWallType::NORTHWEST);
}

// True with one FLOOR neighbour or none among the four cardinals. The cell's own type is not
// looked at, so a wall cell can pass as well; neighbours beyond the grid count as WALL.
bool DungeonData::isDeadEnd(int x, int y) const {
    return std::ranges::count_if(IntVector2::Cardinals(), [&](IntVector2 step) {
               return GetCellTypeSafe(IntVector2(x, y) + step) == CellType::FLOOR;
           }) < 2;
}

// One mark is enough to rule a cell out, and so is lying outside the grid. A new kind of cell that
// must stay clear needs its own condition here.
bool DungeonData::isPlainEmptyCell(int x, int y) const {
    const CellData* cell = GetCellSafe(x, y);
    return cell && cell->IsPassable() && !isTopWall(x, y) && !cell->isExitCell && !cell->containsTrap &&
           !cell->IsTrapZone && !cell->PreventRewardSpawn && !cell->doesDamage && !cell->forceDisallowGoop &&
           !cell->cellVisualData.hasStampedPath;
}

// On the grid the cell decides, by its own room first and its nearest room second, and the result
// is null if neither is set. The search through the rooms runs only for positions off the grid,
// and gives null when there are no rooms.
RoomHandler* DungeonData::GetAbsoluteRoomFromPosition(IntVector2 pos) const {
    if (const CellData* cell = GetCellSafe(pos)) return cell->parentRoom ? cell->parentRoom : cell->nearestRoom;
    RoomHandler* closest = nullptr;
    float closestDistance = std::numeric_limits<float>::max();
    for (RoomHandler* room : rooms) {
        // Measured from the middle of the cell to the room's bounding rectangle, not to its actual
        // floor cells.
        float distance = OrvikMathCollege::DistToRectangle(pos.ToCenterVector2(), room->area->UnitBottomLeft(),
                                                           room->area->dimensions.ToVector2());
        // Equal distances are skipped too, so on a tie the room earlier in the list stays.
        if (distance >= closestDistance) continue;
        closestDistance = distance;
        closest = room;
    }
    return closest;
}

// Stricter than GetAbsoluteRoomFromPosition: a cell that belongs to no room gives null instead of
// the nearest room.
RoomHandler* DungeonData::GetRoomFromPosition(IntVector2 pos) const {
    const CellData* cell = GetCellSafe(pos);
    return cell ? cell->parentRoom.Get() : nullptr;
}

CellVisualDataCellFloorType DungeonData::GetFloorTypeFromPosition(IntVector2 pos) const {
    const CellData* cell = GetCellSafe(pos);
    return cell ? cell->cellVisualData.floorType : CellVisualDataCellFloorType::Stone;
}

int DungeonData::GetRoomVisualTypeAtPosition(Vector2 position) const {
    // Floor and not a bare cast, which cuts towards zero: -0.5 would become cell 0 on the grid
    // instead of -1 outside it.
    return GetRoomVisualTypeAtPosition(static_cast<int>(std::floor(position.x)),
                                       static_cast<int>(std::floor(position.y)));
}

int DungeonData::GetRoomVisualTypeAtPosition(IntVector2 position) const {
    return GetRoomVisualTypeAtPosition(position.x, position.y);
}

// Outside the grid the answer is 0, which a caller can't tell from a cell whose index really is 0.
int DungeonData::GetRoomVisualTypeAtPosition(int x, int y) const {
    const CellData* cell = GetCellSafe(x, y);
    return cell ? cell->cellVisualData.roomVisualTypeIndex : 0;
}

// Matches only the exact cell a door is stored under; null means there is no entry for it.
DungeonDoorController* DungeonData::GetDoorAtPosition(IntVector2 position) const {
    const Ref<DungeonDoorController>* door = doors.Find(position);
    return door ? door->Get() : nullptr;
}

std::vector<CellData*> DungeonData::GetLinearCells(IntVector2 p1, IntVector2 p2) const { return NotBuiltYet(); }
bool DungeonData::CheckLineForCellType(IntVector2 p1, IntVector2 p2, CellType t) const { return NotBuiltYet(); }
void DungeonData::GetObjectOcclusionAndObstruction(Vector2 source, Vector2 listener, float& occlusion,
                                                   float& obstruction) const {
    NotBuiltYet();
}
void DungeonData::RegisterDoor(IntVector2 position, DungeonDoorController* door, IntVector2 subsidiaryDoorPosition) {
    NotBuiltYet();
}
void DungeonData::FakeRegisterDoorFeet(IntVector2 position, bool northSouth) { NotBuiltYet(); }
void DungeonData::DestroyDoorAtPosition(IntVector2 position) { NotBuiltYet(); }
void DungeonData::SolidifyLavaInRadius(Vector2 position, float radius) { NotBuiltYet(); }
void DungeonData::SolidifyLavaInCell(IntVector2 cell) { NotBuiltYet(); }
void DungeonData::TriggerFloorAnimationsInCell(IntVector2 cell) { NotBuiltYet(); }
void DungeonData::UntriggerFloorAnimationsInCell(IntVector2 cell) { NotBuiltYet(); }
void DungeonData::InitializeSizzleSystem() { NotBuiltYet(); }
void DungeonData::SpawnWorldParticle(ParticleSystem* system, Vector3 worldPos) { NotBuiltYet(); }
Routine DungeonData::Apply(TileIndices indices, TilemapDecoSettings decoSettings, Ref<spkTileMap> tilemapRef) {
    return NotBuiltYet();
}
Routine DungeonData::ApplyMiniMapState(Ref<MidGameSaveData> midgameSave) { return NotBuiltYet(); }
void DungeonData::PreprocessDungeonWings() { NotBuiltYet(); }
void DungeonData::HandleTrapAreas() { NotBuiltYet(); }
void DungeonData::PostProcessFeatures() { NotBuiltYet(); }
void DungeonData::HandleFloorSpecificCustomization() { NotBuiltYet(); }
void DungeonData::AddProceduralTeleporters() { NotBuiltYet(); }
void DungeonData::GenerateInterestingVisuals(const TilemapDecoSettings& dungeonDecoSettings) { NotBuiltYet(); }
void DungeonData::ComputeRoomDistanceData() { NotBuiltYet(); }
void DungeonData::FloodFillDungeonExterior() { NotBuiltYet(); }
void DungeonData::FloodFillDungeonInterior() { NotBuiltYet(); }
void DungeonData::CheckIntegrity() { NotBuiltYet(); }
void DungeonData::ExciseElbows() { NotBuiltYet(); }
void DungeonData::PostGenerationCleanup() { NotBuiltYet(); }
Routine DungeonData::GenerateLights(TilemapDecoSettings decoSettings) { return NotBuiltYet(); }
void DungeonData::GenerateLightsForRoom(const TilemapDecoSettings& decoSettings, RoomHandler* rh,
                                        Transform* lightParent, LightGenerationStyle style) {
    NotBuiltYet();
}
void DungeonData::PostprocessLightPositions(std::vector<IntVector2>& positions, RoomHandler* room) { NotBuiltYet(); }
bool DungeonData::CheckCellNeedsAdditionalLight(const std::vector<IntVector2>& positions, RoomHandler* room,
                                                CellData* currentCell) {
    return NotBuiltYet();
}
void DungeonData::ReplicateLighting(CellData* sourceCell, CellData* targetCell) { NotBuiltYet(); }
void DungeonData::DistributeComplexSecretPuzzleItems(const std::vector<Ref<PickupObject>>& requiredObjects,
                                                     RoomHandler* puzzleRoom, bool preferSignatureEnemies,
                                                     float preferBossesChance) {
    NotBuiltYet();
}
