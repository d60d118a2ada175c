/*
 * Looks up the exits of a room and rebuilds them when their cells change. An edit flattens the
 * exits into one set of cells, alters the set and groups it into new exits, which copy their
 * settings from the old ones they overlap. The old list must therefore stay in place until the new
 * one is complete. Pointers and indices to exits don't outlast an edit.
 */
#include "dungeon/prototypes/PrototypeRoomExitData.h"

#include "core/Vector2Extensions.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"

RECORD(PrototypeRoomExitData, exits);

using Direction = DungeonDataDirection;

namespace {
// The cells of the exit that are reached from one that it has.
void RecurseFindExits(const HashSet<IntVector2>& cells, IntVector2 from, HashSet<IntVector2>& closed,
                      PrototypeRoomExit& exit) {
    // The exit already has the cell it starts from. The closed set is shared by all exits of one
    // rebuild, so a cell ends up in one exit only, and the recursion stops once no new neighbour
    // is left.
    for (IntVector2 step : IntVector2::Cardinals()) {
        IntVector2 next = from + step;
        if (!cells.Contains(next) || !closed.Add(next)) continue;
        exit.containedCells.push_back(next.ToVector2());
        RecurseFindExits(cells, next, closed, exit);
    }
}

// A rebuild can reorder, join or split the exits, so an index that a cell kept could name another
// exit afterwards.
void FreeConditionalCells(PrototypeDungeonRoom& room) {
    for (PrototypeDungeonRoomCellData& cell : room.FullCellData()) {
        cell.conditionalOnParentExit = false;
        cell.parentExitIndex = -1;
    }
}
}  // namespace

PrototypeRoomExit* PrototypeRoomExitData::ExitAt(int xOffset, int yOffset) {
    std::erase(exits, nullptr);
    // From the back, so that the last exit wins when several have the cell. The null ones must be
    // gone by now, since each is read here.
    for (auto exit = exits.rbegin(); exit != exits.rend(); ++exit)
        if (std::ranges::find((*exit)->containedCells, Vector2(xOffset, yOffset)) != (*exit)->containedCells.end())
            return *exit;
    return nullptr;
}

std::vector<PrototypeRoomExitExitGroup> PrototypeRoomExitData::GetDefinedExitGroups() const {
    std::vector<PrototypeRoomExitExitGroup> groups;
    for (const PrototypeRoomExit* exit : exits)
        if (std::ranges::find(groups, exit->exitGroup) == groups.end()) groups.push_back(exit->exitGroup);
    return groups;
}

std::vector<PrototypeRoomExit*> PrototypeRoomExitData::GetUnusedExitsFromInstance(const CellArea* instance) const {
    std::vector<PrototypeRoomExit*> unused;
    const auto& used = instance->instanceUsedExits;
    // Exits that only serve as entrances don't count, even when nothing uses them yet.
    for (PrototypeRoomExit* exit : exits)
        if (exit->exitType != PrototypeRoomExitExitType::ENTRANCE_ONLY &&
            std::find(used.begin(), used.end(), exit) == used.end())
            unused.push_back(exit);
    return unused;
}

std::vector<PrototypeRoomExit*> PrototypeRoomExitData::GetUnusedExitsOnSide(Direction exitDir) const {
    std::vector<PrototypeRoomExit*> onSide;
    for (PrototypeRoomExit* exit : exits)
        if (exit->exitDirection == exitDir) onSide.push_back(exit);
    return onSide;
}

// --- Exits and their cells ---

HashSet<IntVector2> PrototypeRoomExitData::ExitToCellRepresentation() const {
    HashSet<IntVector2> cells;
    // Cells are stored as floats; rounding makes them whole, and the set merges those that several
    // exits share.
    for (const PrototypeRoomExit* exit : exits)
        for (Vector2 cell : exit->containedCells) cells.Add(ToIntVector2(cell, VectorConversions::Round));
    return cells;
}

std::vector<Ref<PrototypeRoomExit>> PrototypeRoomExitData::CellToExitRepresentation(
    const HashSet<IntVector2>& cells, const PrototypeDungeonRoom* parent) const {
    std::vector<Ref<PrototypeRoomExit>> found;
    HashSet<IntVector2> closed;
    // Two more than the room's size, for the ring: a width of 10 covers x from 0 to 11. Cells
    // farther out are dropped.
    for (int x = 0; x < parent->Width() + 2; ++x) {
        for (int y = 0; y < parent->Height() + 2; ++y) {
            IntVector2 cell(x, y);
            if (!cells.Contains(cell) || !closed.Add(cell)) continue;
            // The room counts its cells from 0, the exits from 1.
            Direction floor = parent->GetFloorDirection(x - 1, y - 1);
            // Here this direction stands for no floor beside the cell. The cell is already closed,
            // so no later group picks it up either.
            if (floor == Direction::SOUTHWEST) {
                Log::Error("An exit was defined with no nearby floor tile. This is unsupported behavior.");
                continue;
            }
            // The first cell of a group, the leftmost and then the lowest, decides the direction
            // for the whole group. Floor to the west makes an exit to the east.
            auto exit = New<PrototypeRoomExit>(DungeonData::InvertDirection(floor), cell.ToVector2());
            RecurseFindExits(cells, cell, closed, *exit);
            // When an exit falls into two, both parts find it here and keep its settings.
            if (const PrototypeRoomExit* old = FindPreviouslyDefinedExit(exit)) {
                exit->exitGroup = old->exitGroup;
                exit->exitType = old->exitType;
                exit->containsDoor = old->containsDoor;
                exit->specifiedDoor = old->specifiedDoor;
            }
            found.push_back(std::move(exit));
        }
    }
    return found;
}

PrototypeRoomExit* PrototypeRoomExitData::FindPreviouslyDefinedExit(const PrototypeRoomExit* newExit) const {
    // The cells go first, so where two old exits have grown together, the one that has the
    // earliest cell of the new exit passes on its settings.
    for (Vector2 cell : newExit->containedCells)
        for (PrototypeRoomExit* exit : exits)
            if (std::ranges::find(exit->containedCells, cell) != exit->containedCells.end()) return exit;
    return nullptr;
}

bool PrototypeRoomExitData::ProcessExitPosition(int ix, int iy, PrototypeDungeonRoom* parent) {
    // A second call on the same cell undoes the first. Only ExitAt needs the + 1 here, since the
    // other two add it themselves.
    if (ExitAt(ix + 1, iy + 1)) return RemoveExitPosition(ix, iy, parent);
    AddExitPosition(ix, iy, parent);
    return true;
}

void PrototypeRoomExitData::AddExitPosition(int ix, int iy, PrototypeDungeonRoom* parent) {
    HashSet<IntVector2> cells = ExitToCellRepresentation();
    cells.Add({ix + 1, iy + 1});
    // The right side still reads the old exits, which are replaced only once it is done. All are
    // rebuilt because one new cell can join two exits.
    exits = CellToExitRepresentation(cells, parent);
    FreeConditionalCells(*parent);
}

bool PrototypeRoomExitData::RemoveExitPosition(int ix, int iy, PrototypeDungeonRoom* parent) {
    HashSet<IntVector2> cells = ExitToCellRepresentation();
    bool wasExit = cells.Remove({ix + 1, iy + 1});
    // Taking the middle one of three cells in a row leaves two exits.
    exits = CellToExitRepresentation(cells, parent);
    FreeConditionalCells(*parent);
    return wasExit;
}

// The old exits move first, so that the new ones find their settings.
void PrototypeRoomExitData::TranslateAllExits(int xOffset, int yOffset, const PrototypeDungeonRoom* parent) {
    for (PrototypeRoomExit* exit : exits)
        for (Vector2& cell : exit->containedCells) cell += Vector2(xOffset, yOffset);
    exits = CellToExitRepresentation(ExitToCellRepresentation(), parent);
}

void PrototypeRoomExitData::HandleRowColumnShift(int rowXCoord, int xShift, int columnYCoord, int yShift,
                                                 const PrototypeDungeonRoom* parent) {
    // Both coordinates must lie beyond, so for a shift along x alone columnYCoord has to be below
    // all cells: with 5 and -1, (7, 3) is beyond and (5, 3) is on it.
    auto isBeyond = [&](Vector2 cell) { return cell.x > rowXCoord && cell.y > columnYCoord; };
    auto isOnIt = [&](Vector2 cell) { return !isBeyond(cell) && (cell.x == rowXCoord || cell.y == columnYCoord); };
    for (PrototypeRoomExit* exit : exits) {
        // This comes before the move; otherwise cells from beyond would land on the line and be
        // erased as well.
        if (xShift == -1 || yShift == -1) std::erase_if(exit->containedCells, isOnIt);
        for (Vector2& cell : exit->containedCells)
            if (isBeyond(cell) || isOnIt(cell)) cell += Vector2(xShift, yShift);
    }
    // An exit that lost all its cells adds none to the set and so disappears.
    exits = CellToExitRepresentation(ExitToCellRepresentation(), parent);
}

void PrototypeRoomExitData::MirrorData(const PrototypeRoomExitData& source, IntVector2 sourceDimensions) {
    // The source has to be another object, as this list is emptied first. The order stays, so an
    // index names the mirrored exit.
    exits.clear();
    for (const PrototypeRoomExit* exit : source.exits)
        exits.push_back(PrototypeRoomExit::CreateMirror(exit, sourceDimensions));
}
