/*
 * Answers what surrounds a cell and what shape of wall it is. The neighbour tests share
 * HasNeighbor, which puts a condition to the cells that DungeonData::GetCellNeighbors returns.
 * Methods with a grid parameter use that grid for this, the others the running dungeon's. Face
 * wall questions go to DungeonData through Remember, which keeps the answers once generation is
 * over. GetPitBorderType goes back to the room's prototype instead.
 */
#include "dungeon/cells/CellData.h"

#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "run/GameManager.h"

CLASS(CellData, Object);

using PitBorderType = PrototypeRoomPitEntryPitBorderType;

namespace {
// Needs a GameManager whose dungeon already has its data; nothing here checks for null.
const DungeonData* CurrentGrid() { return GameManager::Instance()->Dungeon()->data; }

// Neighbours beyond the edge of the grid come as null and never meet the condition.
bool HasNeighbor(const CellData* cell, const DungeonData* grid, bool includeDiagonals, auto isSo) {
    return std::ranges::any_of(grid->GetCellNeighbors(cell, includeDiagonals),
                               [&](const CellData* neighbor) { return neighbor && isSo(*neighbor); });
}

// Null when the cell's room wasn't made from a prototype.
const PrototypeDungeonRoom* PrototypeOf(const CellData& cell) {
    return cell.parentArea ? cell.parentArea->prototypeRoom() : nullptr;
}
}  // namespace

float CellData::UniqueHash() const { return position.GetHashedRandomValue(); }

// --- Neighbours ---

// The wall to the south is that of which one sees the top.
bool CellData::HasWallNeighbor(bool includeDiagonals, bool includeTopwalls) const {
    return HasNeighbor(this, CurrentGrid(), includeDiagonals, [&](const CellData& neighbor) {
        // Without top walls the whole southern row is left out, diagonals included: for a cell at
        // y = 5, walls at y = 4 don't count, those at 5 and 6 do.
        return neighbor.type == CellType::WALL && (includeTopwalls || neighbor.position.y >= position.y);
    });
}

bool CellData::HasNonTopWallWallNeighbor() const { return HasWallNeighbor(true, false); }

bool CellData::HasFloorNeighbor(const DungeonData* d, bool includeTopwalls, bool includeDiagonals) const {
    return HasNeighbor(this, d, includeDiagonals, [&](const CellData& neighbor) {
        return neighbor.type == CellType::FLOOR &&
               (includeTopwalls || !d->isTopWall(neighbor.position.x, neighbor.position.y));
    });
}

bool CellData::HasPitNeighbor(const DungeonData* d) const {
    return HasNeighbor(this, d, true, [](const CellData& neighbor) { return neighbor.type == CellType::PIT; });
}

bool CellData::SurroundedByPits(bool includeDiagonals) const {
    // Looks for a neighbour that is no pit, so places beyond the grid's edge don't spoil the
    // answer.
    return !HasNeighbor(this, CurrentGrid(), includeDiagonals,
                        [](const CellData& neighbor) { return neighbor.type != CellType::PIT; });
}

bool CellData::HasPhantomCarpetNeighbor(bool includeDiagonals) const {
    return HasNeighbor(this, CurrentGrid(), includeDiagonals,
                       [](const CellData& neighbor) { return neighbor.cellVisualData.IsPhantomCarpet; });
}

bool CellData::HasPassableNeighbor(const DungeonData* d) const {
    return HasNeighbor(this, d, false, [](const CellData& neighbor) { return neighbor.IsPassable(); });
}

bool CellData::HasTypeNeighbor(const DungeonData* d, CellType t) const {
    return HasNeighbor(this, d, false, [t](const CellData& neighbor) { return neighbor.type == t; });
}

bool CellData::HasFaceWallNeighbor(const DungeonData* d) const {
    return HasNeighbor(this, d, false, [d](const CellData& neighbor) {
        return d->isAnyFaceWall(neighbor.position.x, neighbor.position.y);
    });
}

bool CellData::HasMossyNeighbor(const DungeonData* d) const {
    // Walls count as much as decal cells do, but a cell that is a wall itself is always refused.
    return type != CellType::WALL && HasNeighbor(this, d, false, [](const CellData& neighbor) {
               return neighbor.type == CellType::WALL || neighbor.cellVisualData.isDecal;
           });
}

bool CellData::HasPatternNeighbor(const DungeonData* d) const {
    return type != CellType::WALL && HasNeighbor(this, d, false, [](const CellData& neighbor) {
               return neighbor.type == CellType::WALL || neighbor.cellVisualData.isPattern;
           });
}

CellData* CellData::GetExitNeighbor() const {
    // The first match wins, in the order north, east, south, west.
    for (CellData* neighbor : CurrentGrid()->GetCellNeighbors(this, false))
        if (neighbor && neighbor->isExitCell) return neighbor;
    return nullptr;
}

// --- Shapes of walls ---

bool CellData::isNextToWall() const {
    // The first answer is kept for good, whether or not the floor is still being generated, so ask
    // only when the walls around the cell are final.
    if (!m_isNextToWall) m_isNextToWall = HasWallNeighbor(true, false);
    return *m_isNextToWall;
}

bool CellData::IsLowerFaceWall() const { return Remember(m_lowerFacewallness, &DungeonData::isFaceWallLower); }
bool CellData::IsUpperFacewall() const { return Remember(m_upperFacewallness, &DungeonData::isFaceWallHigher); }

bool CellData::IsAnyFaceWall() const {
    // An answer kept earlier is returned even while Dungeon::IsGenerating is set; the lower and
    // upper tests ask the grid anew then.
    return m_cachedFacewallness ? *m_cachedFacewallness : Remember(m_cachedFacewallness, &DungeonData::isAnyFaceWall);
}

// While the floor is generated its walls still change.
bool CellData::Remember(std::optional<bool>& answer, bool (DungeonData::*question)(int x, int y) const) const {
    // Asked anew each time and not stored, or an answer from a half-built floor would outlive it.
    // Once stored, an answer is not cleared here, so walls that change later go unnoticed.
    if (Dungeon::IsGenerating) return (CurrentGrid()->*question)(position.x, position.y);
    if (!answer) answer = (CurrentGrid()->*question)(position.x, position.y);
    return *answer;
}

bool CellData::IsTopWall() const { return CurrentGrid()->isTopWall(position.x, position.y); }

bool CellData::IsSideWallAdjacent() const {
    return type != CellType::WALL && HasNeighbor(this, CurrentGrid(), false, [&](const CellData& neighbor) {
               // Without diagonals, the same y leaves only the cells to the east and west.
               return neighbor.position.y == position.y && neighbor.type == CellType::WALL;
           });
}

// Pits have the border that the room's author gave them, and what lies around a pit has the pit's.
PitBorderType CellData::GetPitBorderType(const DungeonData* d) const {
    // Comes before the test for walls, so in a generated room even a wall cell gets FLAT.
    if (parentArea && parentArea->IsProceduralRoom) return PitBorderType::FLAT;
    if (!parentArea || (type == CellType::WALL && !breakable)) return PitBorderType::NONE;
    auto findPit = [this](const CellData& cell) -> const PrototypeRoomPitEntry* {
        const PrototypeDungeonRoom* room = PrototypeOf(cell);
        if (!room || cell.type != CellType::PIT) return nullptr;
        // The prototype is asked with positions that count from 1: in an area based at (20, 30),
        // the pit cell (22, 31) is looked up as (3, 2).
        return room->GetPitEntryFromPosition(cell.position - parentArea->basePosition + IntVector2::One());
    };
    const PrototypeRoomPitEntry* pit = findPit(*this);
    // A pit without an entry of its own ends up with NONE and doesn't ask around. Other cells take
    // the first entry found, clockwise from the north.
    if (type != CellType::PIT)
        for (const CellData* neighbor : d->GetCellNeighbors(this, true))
            if (!pit && neighbor) pit = findPit(*neighbor);
    return pit ? pit->borderType : PitBorderType::NONE;
}
