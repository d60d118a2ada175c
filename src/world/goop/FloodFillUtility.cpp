/*
 * Marks the floor cells that can be reached from a starting cell by steps to the four sides,
 * within a room and a margin around it. PreprocessContiguousCells has to run before WasFilled, and
 * its result is shared, so that each fill replaces the one before.
 */
#include "world/goop/FloodFillUtility.h"

#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "run/GameManager.h"

// Of the last fill.
static IntVector2 s_areaMin, s_areaDim;
static std::vector<bool> s_reachable;

static bool IsInArea(IntVector2 cell) {
    return cell.x >= s_areaMin.x && cell.y >= s_areaMin.y && cell.x < s_areaMin.x + s_areaDim.x &&
           cell.y < s_areaMin.y + s_areaDim.y;
}
// Row by row; valid only for cells that passed IsInArea.
static size_t IndexOf(IntVector2 cell) {
    return static_cast<size_t>((cell.y - s_areaMin.y) * s_areaDim.x + cell.x - s_areaMin.x);
}

void FloodFillUtility::PreprocessContiguousCells(RoomHandler* room, IntVector2 myPos, int bufferCells) {
    // Limits the cells whose neighbours are looked at, not those marked.
    constexpr size_t kMostExpanded = 1000;
    const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
    s_areaMin = room->area->basePosition - IntVector2(bufferCells, bufferCells);
    s_areaDim = room->area->dimensions + IntVector2(2 * bufferCells, 2 * bufferCells);
    s_reachable.assign(static_cast<size_t>(s_areaDim.x * s_areaDim.y), false);
    std::vector<IntVector2> found;
    auto visit = [&](IntVector2 cell) {
        if (!IsInArea(cell) || s_reachable[IndexOf(cell)] || floor.GetCellTypeSafe(cell) != CellType::FLOOR) return;
        s_reachable[IndexOf(cell)] = true;
        found.push_back(cell);
    };
    visit(myPos);
    // The list is also the queue, so near cells come first and the limit cuts off the farthest. A
    // start that isn't floor leaves everything unmarked.
    for (size_t i = 0; i < found.size() && i < kMostExpanded; ++i)
        for (IntVector2 way : {IntVector2(-1, 0), IntVector2(1, 0), IntVector2(0, -1), IntVector2(0, 1)})
            visit(IntVector2(found[i]) + way);
}

bool FloodFillUtility::WasFilled(IntVector2 c) { return IsInArea(c) && s_reachable[IndexOf(c)]; }
