/*
 * Works over the grid of cells of a floor: it measures how far cells lie from the nearest room,
 * marks what is outside and what can be reached, turns unwanted shapes into wall and at last drops
 * cells deep in the walls. The two fills and the cleanup judge a cell by the type it has when they
 * run, so walls made later do not change their marks. CheckIntegrity ends with the elbows, and
 * these are also taken out of the rooms and exits that list them. The cleanup leaves null places
 * behind, which ForEachCell skips.
 */
#include <deque>

#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeExitDefinition.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"
#include "run/GameManager.h"

namespace {
// A mark for each place of the grid, also where there is no cell.
class Marks {
public:
    explicit Marks(const DungeonData& grid) : m_height(grid.Height()), m_marks(grid.Width() * grid.Height()) {}
    // Places are numbered column by column: with a height of 10, cell (2, 3) has mark 23. The
    // range is not checked, so callers must stay inside the grid.
    std::vector<bool>::reference operator[](IntVector2 cell) { return m_marks[cell.x * m_height + cell.y]; }

private:
    int m_height;
    std::vector<bool> m_marks;
};
}  // namespace

// Goes through the columns by rising x and through each column by rising y. What CheckIntegrity
// does depends on this order, since it changes the cell above the one in hand.
void DungeonData::ForEachCell(const std::function<void(CellData&)>& action) const {
    for (const auto& column : cellData)
        for (CellData* cell : column)
            if (cell) action(*cell);
}

// --- How far, and what can be reached ---

void DungeonData::ComputeRoomDistanceData() {
    // Spreads from the cells whose distance is already 1. The others must hold a large value
    // beforehand, because a distance is only ever lowered.
    constexpr float kBorder = 1, kDiagonalStep = 1.414f;
    std::deque<CellData*> queue;
    Marks isQueued(*this);
    auto enqueue = [&](CellData& cell) {
        // A cell is in the queue once at most, but it can come back after it was taken out, when a
        // shorter way to it turns up.
        if (!isQueued[cell.position]) queue.push_back(&cell);
        isQueued[cell.position] = true;
    };
    ForEachCell([&](CellData& cell) {
        if (cell.distanceFromNearestRoom == kBorder) enqueue(cell);
    });
    while (!queue.empty()) {
        CellData* cell = queue.front();
        queue.pop_front();
        isQueued[cell->position] = false;
        CellNeighbors neighbors = GetCellNeighbors(cell, true);
        for (int i = 0; i < neighbors.count; ++i) {
            // Relies on neighbors that alternate between straight and diagonal, straight first.
            // From a cell at 1, neighbor 0 is offered 2 and neighbor 1 is offered 2.414.
            float distance = cell->distanceFromNearestRoom + (i % 2 == 0 ? 1 : kDiagonalStep);
            CellData* neighbor = neighbors[i];
            // A way of equal length changes nothing, so the room that came first stays and the
            // loop comes to an end.
            if (!neighbor || neighbor->distanceFromNearestRoom <= distance) continue;
            neighbor->distanceFromNearestRoom = distance;
            neighbor->nearestRoom = cell->nearestRoom;
            enqueue(*neighbor);
        }
    }
}

// From the void around the floor to the first cells of rooms.
void DungeonData::FloodFillDungeonExterior() {
    Marks isVisited(*this);
    std::vector<IntVector2> stack = {{0, 0}};
    isVisited[{0, 0}] = true;
    while (!stack.empty()) {
        IntVector2 position = stack.back();
        stack.pop_back();
        // A place without a cell is passed like a wall, and so is an exit cell of any type. Other
        // open cells and breakable walls stop the fill and keep their flag.
        if (CellData* cell = GetCellSafe(position)) {
            if (!cell->isExitCell && (cell->type != CellType::WALL || cell->breakable)) continue;
            cell->isRoomInternal = false;
        }
        for (IntVector2 step : IntVector2::Cardinals()) {
            IntVector2 neighbor = position + step;
            if (!CheckInBounds(neighbor) || isVisited[neighbor]) continue;
            // Marked when pushed and not when taken, so no place is on the stack twice.
            isVisited[neighbor] = true;
            stack.push_back(neighbor);
        }
    }
}

void DungeonData::FloodFillDungeonInterior() {
    std::vector<CellData*> stack;
    for (const RoomHandler* room : rooms)
        if (room == Entrance || room->IsStartOfWarpWing())
            stack.push_back(GetCellSafe(room->GetRandomAvailableCellDumb()));
    while (!stack.empty()) {
        CellData* cell = stack.back();
        stack.pop_back();
        // isGridConnected is also the mark for visited cells. It is not reset here, so a second
        // call does not spread again through cells marked by the first.
        if (!cell || cell->type == CellType::WALL || cell->isGridConnected) continue;
        cell->isGridConnected = true;
        for (CellData* neighbor : GetCellNeighbors(cell, false)) stack.push_back(neighbor);
    }
}

// --- Shapes that can't be drawn ---

void DungeonData::RemoveFromRooms(IntVector2 cell) {
    // All rooms are searched, not just the parentRoom of the cell, so a cell listed by several
    // rooms leaves each of them.
    for (RoomHandler* room : rooms) {
        room->rawRoomCells.Remove(cell);
        std::erase(room->roomCells, cell);
        std::erase(room->roomCellsWithoutExits, cell);
    }
}

void DungeonData::CheckIntegrity() {
    ForEachCell([this](CellData& cell) {
        auto [x, y] = cell.position;
        // With a height of 50 the last y is 48, which leaves row 49 to become wall. The walk comes
        // to that cell next and already sees it as wall.
        if (y >= 2 && y < Height() - 1 && isSingleCellWall(x, y)) {
            CellData& above = *GetCellSafe(x, y + 1);
            above.type = CellType::WALL;  // the face of a wall is two cells high
            if (RoomHandler* room = cell.parentRoom; room && room->rawRoomCells.Remove(above.position)) {
                std::erase(room->roomCells, above.position);
                std::erase(room->roomCellsWithoutExits, above.position);
            }
        }
        if (cell.type == CellType::FLOOR && !cell.HasTypeNeighbor(this, CellType::FLOOR)) cell.type = CellType::WALL;
    });
    // Comes last, because the walls just made can leave new corners.
    ExciseElbows();
}

// Warp wings begin in corridors that lead nowhere.
bool DungeonData::IsInWarpWingExit(IntVector2 cell) const {
    const RoomHandler* room = GetAbsoluteRoomFromPosition(cell);
    if (!room) return false;
    return std::ranges::any_of(room->connectedRooms, [&](const RoomHandler* connected) {
        const RuntimeExitDefinition* exit = room->GetExitDefinitionForConnectedRoom(connected);
        return exit &&
               ((exit->upstreamExit && exit->upstreamExit->isWarpWingStart) ||
                (exit->downstreamExit && exit->downstreamExit->isWarpWingStart)) &&
               exit->ContainsPosition(cell);
    });
}

// A corner of a corridor that is one cell wide.
bool DungeonData::IsElbow(const CellData& cell) const {
    if (!cell.isExitCell && !(cell.parentRoom && cell.parentRoom->area->IsProceduralRoom)) return false;
    int openCount = 0, farCount = 0;
    for (IntVector2 step : IntVector2::Cardinals()) {
        if (GetCellTypeSafe(cell.position + step) == CellType::WALL) continue;
        ++openCount;
        if (GetCellTypeSafe(cell.position + step * 2) != CellType::WALL) ++farCount;
    }
    // Two sides must be open, and at least one of them for a single cell only. A straight corridor
    // that goes on for two cells both ways counts 2 and 2 and stays; with wall after one cell on
    // one side it counts 2 and 1.
    if (openCount != 2 || farCount == 2) return false;
    // The last cell but one of a dead end also counts 2 and 1, so the corridors of warp wings need
    // this exception.
    return !cell.isExitCell || GameManager::Instance()->Dungeon()->UsesWallWarpWingDoors ||
           !IsInWarpWingExit(cell.position);
}

void DungeonData::ExciseElbows() {
    constexpr int kMaxPasses = 1000;
    for (int pass = 0; pass < kMaxPasses; ++pass) {
        // Found first and changed afterwards, so that all tests of a pass see the same grid.
        std::vector<CellData*> elbows;
        ForEachCell([&](CellData& cell) {
            if (IsElbow(cell)) elbows.push_back(&cell);
        });
        if (elbows.empty()) return;
        for (CellData* elbow : elbows) {
            elbow->type = CellType::WALL;
            RemoveFromRooms(elbow->position);
            for (RoomHandler* room : rooms)
                for (auto [data, definition] : room->exitDefinitionsByExit)
                    if (definition) definition->RemovePosition(elbow->position);
        }
    }
}

// --- The end ---

// What is deep inside the walls is never asked for.
void DungeonData::PostGenerationCleanup() {
    constexpr int kReach = 3;
    // Looks at a square of 7 by 7 cells. An open cell finds itself in it, so only walls can be
    // dropped.
    auto isNearOpenCell = [this](IntVector2 position) {
        for (int x = position.x - kReach; x <= position.x + kReach; ++x)
            for (int y = position.y - kReach; y <= position.y + kReach; ++y)
                if (GetCellTypeSafe(x, y) != CellType::WALL) return true;
        return false;
    };
    for (auto& column : cellData)
        for (Ref<CellData>& cell : column)
            if (cell && !cell->cellVisualData.IsFeatureCell && !isNearOpenCell(cell->position)) cell = nullptr;
    ForEachCell([](CellData& cell) {
        if (cell.type != CellType::WALL) cell.isNextToWall();
    });
}
