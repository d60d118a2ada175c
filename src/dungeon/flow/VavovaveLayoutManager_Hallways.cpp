#include <bit>

#include "dungeon/flow/FastDungeonLayoutPathfinder.h"
#include "dungeon/flow/VavovaveLayoutManager.h"
#include "dungeon/rooms/ExitCorridor.h"

std::vector<IntVector2> VavovaveLayoutManager::PathfindHallwayCompact(IntVector2 start, IntVector2 startDirection,
                                                                      IntVector2 end) const {
    constexpr int kPad = 4;        // cells beyond the rectangle between the two ends
    constexpr int kClearance = 3;  // cells between a hallway and anything else
    IntVector2 minimum = IntVector2::Min(start, end);
    IntVector2 offset = IntVector2(kPad, kPad) - minimum;  // from the canvas to the grid
    IntVector2 size = IntVector2::Max(start, end) - minimum + IntVector2(2 * kPad, 2 * kPad);
    int side = static_cast<int>(std::bit_ceil(unsigned(std::max(size.x, size.y))));

    PathGrid grid(side, side, 0);
    for (int y = 0; y <= std::min(size.y, side - 1); ++y)
        for (int x = 0; x <= std::min(size.x, side - 1); ++x) grid[{x, y}] = 1;

    IntVector2 clearance(kClearance, kClearance);
    for (IntVector2 occupied : m_occupiedCells) {
        IntVector2 cell = occupied + offset;
        if (!cell.IsWithin(clearance, size - clearance - IntVector2::One())) {  // near the edge, where it is narrow
            for (IntVector2 wall : kLayoutPathCardinals)
                if (grid.Contains(cell - wall)) grid[cell - wall] = 0;
            continue;
        }
        for (int y = -kClearance; y <= kClearance; ++y)
            for (int x = -kClearance; x <= kClearance; ++x) grid[cell + IntVector2(x, y)] = 0;
    }
    for (IntVector2 wall : m_temporaryPathfindingWalls) {
        IntVector2 cell = wall + offset;
        if (cell.IsWithin({1, 1}, {side - 2, side - 4})) grid[cell] = 0;
    }

    FastDungeonLayoutPathfinder pathfinder(std::move(grid));
    pathfinder.Diagonals = false;
    pathfinder.PunishChangeDirection = true;
    pathfinder.TieBreaker = true;
    std::vector<IntVector2> path;
    for (const PathFinderNode& node : pathfinder.FindPath(start + offset, startDirection, end + offset))
        path.push_back(node.cell - offset);
    return path;
}
