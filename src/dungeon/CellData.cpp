/*
 * Answers questions about what lies around a cell: DungeonData gathers the neighbours, and the
 * search ends at the first that fits. The grid comes in with each call, as the cell itself is only
 * the centre of the search. These searches pass over null entries, so a cell with nothing but null
 * neighbours gets false.
 */
#include "dungeon/CellData.h"

#include "dungeon/DungeonData.h"

CLASS(CellData, Object);

float CellData::UniqueHash() const { return position.GetHashedRandomValue(); }

bool CellData::HasFloorNeighbor(const DungeonData* d, bool includeTopwalls, bool includeDiagonals) const {
    return std::ranges::any_of(d->GetCellNeighbors(this, includeDiagonals), [&](const CellData* cell) {
        // A FLOOR cell can be a top wall as well, so the type alone doesn't settle it; with
        // includeTopwalls the grid isn't asked.
        return cell && cell->type == CellType::FLOOR &&
               (includeTopwalls || !d->isTopWall(cell->position.x, cell->position.y));
    });
}

bool CellData::HasPitNeighbor(const DungeonData* d) const {
    // Diagonals count here: for a cell at (3, 3), a pit at (4, 4) is enough.
    return std::ranges::any_of(d->GetCellNeighbors(this, true),
                               [](const CellData* cell) { return cell && cell->type == CellType::PIT; });
}

bool CellData::HasPassableNeighbor(const DungeonData* d) const {
    // Without diagonals: a passable cell that touches only at the corner doesn't count.
    return std::ranges::any_of(d->GetCellNeighbors(this, false),
                               [](const CellData* cell) { return cell && cell->IsPassable(); });
}

bool CellData::HasTypeNeighbor(const DungeonData* d, CellType t) const {
    return std::ranges::any_of(d->GetCellNeighbors(this, false),
                               [t](const CellData* cell) { return cell && cell->type == t; });
}

bool CellData::HasFaceWallNeighbor(const DungeonData* d) const {
    return std::ranges::any_of(d->GetCellNeighbors(this, false), [d](const CellData* cell) {
        return cell && d->isAnyFaceWall(cell->position.x, cell->position.y);
    });
}

bool CellData::HasMossyNeighbor(const DungeonData* d) const {
    // A wall gets false before its neighbours are even gathered. For other cells a wall beside
    // them counts as much as a decal does.
    return type != CellType::WALL && std::ranges::any_of(d->GetCellNeighbors(this, false), [](const CellData* cell) {
               return cell && (cell->type == CellType::WALL || cell->cellVisualData.isDecal);
           });
}

bool CellData::HasPatternNeighbor(const DungeonData* d) const {
    // The same rule as in HasMossyNeighbor, with isPattern in place of isDecal.
    return type != CellType::WALL && std::ranges::any_of(d->GetCellNeighbors(this, false), [](const CellData* cell) {
               return cell && (cell->type == CellType::WALL || cell->cellVisualData.isPattern);
           });
}

PrototypeRoomPitEntryPitBorderType CellData::GetPitBorderType(const DungeonData* d) const { return NotBuiltYet(); }
bool CellData::isNextToWall() const { return NotBuiltYet(); }
bool CellData::IsLowerFaceWall() const { return NotBuiltYet(); }
bool CellData::IsUpperFacewall() const { return NotBuiltYet(); }
bool CellData::IsAnyFaceWall() const { return NotBuiltYet(); }
bool CellData::IsTopWall() const { return NotBuiltYet(); }
bool CellData::IsSideWallAdjacent() const { return NotBuiltYet(); }
bool CellData::HasWallNeighbor(bool includeDiagonals, bool includeTopwalls) const { return NotBuiltYet(); }
bool CellData::HasNonTopWallWallNeighbor() const { return NotBuiltYet(); }
bool CellData::SurroundedByPits(bool includeDiagonals) const { return NotBuiltYet(); }
bool CellData::HasPhantomCarpetNeighbor(bool includeDiagonals) const { return NotBuiltYet(); }
CellData* CellData::GetExitNeighbor() const { return NotBuiltYet(); }
