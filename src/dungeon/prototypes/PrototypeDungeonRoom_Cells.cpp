/*
 * Keeps the cells of a room in one array, row by row, and works out neighbours, footprint and pits
 * from them. Lookups by position go through FindCell, which gives null outside the room. The
 * footprint is found ahead of time and cached, in an order shuffled from a seed made of the room's
 * name. Pit groups live in a list beside the cell states: RedefineAllPitEntries builds them from
 * the cells, while the two Handle functions change the groups alone.
 */
#include "core/OrvikUtility.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "engine/core/Dictionary.h"

using Cell = PrototypeDungeonRoomCellData;

namespace {
bool IsFloor(const Cell& cell) { return cell.state == CellType::FLOOR; }
bool IsNoWall(const Cell& cell) { return cell.state != CellType::WALL; }
// Whether the room takes up space there.
bool IsOpen(const Cell& cell) {
    return IsFloor(cell) || cell.state == CellType::PIT || (cell.state == CellType::WALL && cell.breakable);
}

// The same on every machine.
int HashOfName(std::string_view name) {
    // Unsigned arithmetic wraps on overflow by rule, and unsigned characters keep bytes above 127
    // from turning negative.
    uint32_t hash = 2166136261u;
    for (unsigned char character : name) hash = (hash ^ character) * 16777619u;
    return static_cast<int>(hash);
}
}  // namespace

// Leaves m_width and m_height alone; a caller that passes another size has to store it too.
void PrototypeDungeonRoom::InitializeArray(int w, int h) {
    m_cellData.assign(w * h, {});
    for (Cell& cell : m_cellData) cell.state = CellType::FLOOR;
}

void PrototypeDungeonRoom::EnsureCells() {
    // A mismatch discards the whole array for plain floor, so a change of size must convert the
    // cells before anything calls this.
    if (std::ssize(m_cellData) != m_width * m_height) InitializeArray(m_width, m_height);
}

bool PrototypeDungeonRoom::IsValidCellDataPosition(int ix, int iy) const {
    return ix >= 0 && iy >= 0 && ix < m_width && iy < m_height;
}

const Cell* PrototypeDungeonRoom::FindCell(int ix, int iy) const {
    // In a room 10 wide, cell (3, 2) has index 23. The position is tested before the index is
    // used, and the size test covers const callers, which cannot fill the array first.
    size_t index = ix + iy * m_width;
    return IsValidCellDataPosition(ix, iy) && index < m_cellData.size() ? &m_cellData[index] : nullptr;
}

Cell* PrototypeDungeonRoom::ForceGetCellDataAtPoint(int ix, int iy) {
    EnsureCells();
    // Null outside the room. The pointer lasts until the array is next replaced.
    return const_cast<Cell*>(FindCell(ix, iy));
}

// --- Neighbours ---

bool PrototypeDungeonRoom::HasNeighbor(int ix, int iy, std::span<const IntVector2> steps,
                                       const std::function<bool(const Cell&)>& isSo) {
    EnsureCells();
    // Steps that leave the room are skipped, so the outside counts neither as floor nor as wall.
    return std::ranges::any_of(steps, [&](IntVector2 step) {
        const Cell* neighbor = FindCell(ix + step.x, iy + step.y);
        return neighbor && isSo(*neighbor);
    });
}

bool PrototypeDungeonRoom::HasFloorNeighbor(int ix, int iy) {
    return HasNeighbor(ix, iy, IntVector2::Cardinals(), IsFloor);
}

bool PrototypeDungeonRoom::BoundaryHasFloorNeighbor(int ix, int iy) const {
    // GetFloorDirection tries the four cardinal directions only, which leaves SOUTHWEST free to
    // mean that there is none.
    return GetFloorDirection(ix, iy) != DungeonDataDirection::SOUTHWEST;
}

bool PrototypeDungeonRoom::HasBreakableNeighbor(int ix, int iy) {
    return HasNeighbor(ix, iy, IntVector2::Cardinals(), [](const Cell& cell) { return cell.breakable; });
}

bool PrototypeDungeonRoom::HasNonWallNeighbor(int ix, int iy) {
    return HasNeighbor(ix, iy, IntVector2::Cardinals(), IsNoWall);
}

bool PrototypeDungeonRoom::HasNonWallNeighborWithDiagonals(int ix, int iy) {
    return HasNeighbor(ix, iy, IntVector2::CardinalsAndOrdinals(), IsNoWall);
}

DungeonDataDirection PrototypeDungeonRoom::GetFloorDirection(int ix, int iy) const {
    using enum DungeonDataDirection;
    for (DungeonDataDirection direction : {NORTH, SOUTH, EAST, WEST}) {
        // The number of the direction serves as index, so the enum and the list of steps must keep
        // the same order. With several floor neighbours the first in the order of the loop wins.
        IntVector2 step = IntVector2::CardinalsAndOrdinals()[static_cast<int>(direction)];
        const Cell* neighbor = FindCell(ix + step.x, iy + step.y);
        if (neighbor && IsFloor(*neighbor)) return direction;
    }
    return SOUTHWEST;
}

// --- The space that the room takes up ---

const std::vector<IntVector2>* PrototypeDungeonRoom::GetCellRepresentationIncFacewalls() const {
    // Empty stands for not yet calculated. The caller gets the member itself, which the next
    // update rewrites.
    if (!m_cachedRepresentationIncFacewalls.empty()) return &m_cachedRepresentationIncFacewalls;
    Log::Error("PROTOTYPE DUNGEON ROOM: {0} IS MISSING PRECALCULATED DATA.", Name());
    return nullptr;
}

void PrototypeDungeonRoom::UpdatePrecalculatedData() {
    // Seeding comes before FindFootprint, whose shuffle draws on the random state. That state is
    // not put back afterwards.
    OrvikRandom::InitEngineRandomSeed(HashOfName(Name()), false);
    FindFootprint();
}

void PrototypeDungeonRoom::UpdatePrecalculatedDataInSilence() {
    // Saved before seeding and restored at the end, so later draws go on as if none had been made
    // here.
    RandomGenerator random = Random::Save();
    Random::Seed(HashOfName(Name()));
    FindFootprint();
    Random::Restore(random);
}

void PrototypeDungeonRoom::FindFootprint() {
    // The ring of walls around a cell, and their faces above it.
    static constexpr IntVector2 kBlock[] = {{0, 0},  {0, 1}, {0, 2},  {1, 0},   {1, 1},  {1, 2},  {-1, 0}, {-1, 1},
                                            {-1, 2}, {0, 3}, {0, -1}, {-1, -1}, {1, -1}, {-1, 3}, {1, 3}};
    // Blocks of nearby cells overlap, and the set keeps each position once. A lone open cell
    // covers 3 by 5 = 15 positions, two side by side 4 by 5 = 20. Positions are relative to the
    // room's corner and may be negative: cell (0, 0) also covers (-1, -1).
    HashSet<IntVector2> covered;
    for (IntVector2 cell : GetCellRepresentation(IntVector2::Zero()))
        for (IntVector2 offset : kBlock) covered.Add(cell + offset);

    m_cachedRepresentationIncFacewalls.clear();
    for (IntVector2 cell : covered) m_cachedRepresentationIncFacewalls.push_back(cell);
    OrvikUtility::Shuffle(m_cachedRepresentationIncFacewalls);
}

std::vector<IntVector2> PrototypeDungeonRoom::GetCellRepresentation(IntVector2 worldBasePosition) {
    EnsureCells();
    std::vector<IntVector2> cells;
    for (int y = 0; y < m_height; ++y)
        for (int x = 0; x < m_width; ++x)
            if (IsOpen(*FindCell(x, y))) cells.push_back(worldBasePosition + IntVector2(x, y));
    return cells;
}

// --- Pits ---

bool PrototypeDungeonRoom::ContainsPit() const {
    // Asks the cell states, not the list of pit groups.
    return std::ranges::find(m_cellData, CellType::PIT, &Cell::state) != m_cellData.end();
}

PrototypeRoomPitEntry* PrototypeDungeonRoom::GetPitEntryFromPosition(IntVector2 position) {
    return const_cast<PrototypeRoomPitEntry*>(std::as_const(*this).GetPitEntryFromPosition(position));
}

// Null when no group holds the cell. The result points into the list of pits, so adding or
// removing groups can leave it dangling.
const PrototypeRoomPitEntry* PrototypeDungeonRoom::GetPitEntryFromPosition(IntVector2 position) const {
    auto pit = std::ranges::find_if(pits, [cell = position.ToVector2()](const PrototypeRoomPitEntry& entry) {
        return std::ranges::find(entry.containedCells, cell) != entry.containedCells.end();
    });
    return pit == pits.end() ? nullptr : &*pit;
}

void PrototypeDungeonRoom::RedefineAllPitEntries() {
    EnsureCells();
    pits.clear();
    HashSet<IntVector2> known;
    auto isNewPit = [&](IntVector2 at) {
        // The bounds come first, because FindCell gives null outside the room and its result is
        // used unchecked.
        return at.x >= 0 && at.x < m_width && at.y >= 0 && at.y < m_height && !known.Contains(at) &&
               FindCell(at.x, at.y)->state == CellType::PIT;
    };
    for (int x = 0; x < m_width; ++x) {
        for (int y = 0; y < m_height; ++y) {
            if (!isNewPit({x, y})) continue;
            // The reference holds because no other group is added until this one is complete.
            std::vector<Vector2>& cells = pits.emplace_back().containedCells;
            auto add = [&](IntVector2 cell) {
                known.Add(cell);
                cells.push_back(cell.ToVector2());
            };
            add({x, y});
            // The list is its own queue: cells added during the loop are visited in turn, hence an
            // index instead of iterators, which growth would break. From (1, 1) the pit cells (2,
            // 1) and then (2, 2) are reached, making one group; cells that touch only at a corner
            // stay apart.
            for (size_t i = 0; i < cells.size(); ++i)
                for (IntVector2 step : IntVector2::Cardinals())
                    if (IntVector2 next = IntVector2(cells[i]) + step; isNewPit(next)) add(next);
        }
    }
}

// Joins all groups that the new cells touch.
void PrototypeDungeonRoom::HandlePitCellsAddition(std::span<const IntVector2> cells) {
    std::vector<IntVector2> joined(cells.begin(), cells.end());
    // Runs backwards so that erasing skips no group. The joined cells grow on the way, and one
    // pass is enough as long as groups that touch each other were already one.
    for (int i = static_cast<int>(pits.size()) - 1; i >= 0; --i) {
        if (!pits[i].IsAdjoining(joined)) continue;
        for (Vector2 cell : pits[i].containedCells) joined.emplace_back(cell);
        pits.erase(pits.begin() + i);
    }
    pits.emplace_back().AddCells(joined);
}

void PrototypeDungeonRoom::HandlePitCellsRemoval(std::span<const IntVector2> cells) {
    // Taking cells out can split a pit, so all groups are dissolved and built again. If (0, 0),
    // (1, 0) and (2, 0) lose the middle cell, two pits result. Pointers to old entries do not
    // survive this.
    HashSet<IntVector2> remaining;
    for (const PrototypeRoomPitEntry& pit : pits)
        for (Vector2 cell : pit.containedCells) remaining.Add(IntVector2(cell));
    for (IntVector2 cell : cells) remaining.Remove(cell);

    pits.clear();
    std::vector<IntVector2> loose;
    for (IntVector2 cell : remaining) loose.push_back(cell);
    while (!loose.empty()) {
        PrototypeRoomPitEntry& pit = pits.emplace_back();
        pit.AddCells(std::array{loose.front()});
        loose.erase(loose.begin());
        size_t before;
        // A cell turned down early in a pass may touch one that joins later, so passes repeat
        // until one adds nothing.
        do {
            before = loose.size();
            for (int i = static_cast<int>(loose.size()) - 1; i >= 0; --i) {
                if (!pit.IsAdjoining(loose[i])) continue;
                pit.AddCells(std::array{loose[i]});
                loose.erase(loose.begin() + i);
            }
        } while (loose.size() < before);
    }
}
