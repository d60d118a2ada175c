/*
 * Searches a grid with A*: the cell with the lowest F leaves the queue, passes its cost on to its
 * neighbours and is closed, until the end comes out and WayTo follows the links back. The nodes
 * outlive a search and are told apart by marks, so one object can run many searches, one after
 * another.
 */
#include "dungeon/flow/FastDungeonLayoutPathfinder.h"

#include <bit>
#include <stdexcept>

#include "core/BinaryHeap.h"
#include "engine/math/Mathf.h"

FastDungeonLayoutPathfinder::FastDungeonLayoutPathfinder(PathGrid grid)
    : m_grid(std::move(grid)), m_nodes(m_grid.costs.size()) {
    if (!std::has_single_bit(unsigned(m_grid.width)) || !std::has_single_bit(unsigned(m_grid.height)))
        throw std::invalid_argument("Invalid Grid, size in X and Y must be power of 2");
}

std::vector<PathFinderNode> FastDungeonLayoutPathfinder::FindPath(IntVector2 start, IntVector2 startDirection,
                                                                  IntVector2 end) {
    constexpr std::array<IntVector2, 8> kSteps = {
        {{0, -1}, {1, 0}, {0, 1}, {-1, 0}, {1, -1}, {1, 1}, {-1, 1}, {-1, -1}}};
    // Two new marks for each search, 1 and 2, then 3 and 4, make the nodes of earlier ones count
    // as untouched without clearing them.
    m_openMark = m_closedMark + 1;
    m_closedMark = m_openMark + 1;
    // Cells may be in the queue several times; they count by what is known of them last.
    auto isNearer = [this](IntVector2 a, IntVector2 b) { return NodeAt(a).F < NodeAt(b).F; };
    BinaryHeap<IntVector2, HeapTies::Left, decltype(isNearer)> open(isNearer);
    NodeAt(start) = {HeuristicEstimate, 0, start, m_openMark};
    open.Add(start);

    int closedCount = 0;
    while (open.Count() > 0) {
        IntVector2 cell = open.Remove();
        Node current = NodeAt(cell);
        // Left over from a cell that was queued more than once.
        if (current.mark == m_closedMark) continue;
        if (cell == end) return WayTo(end);
        if (closedCount > SearchLimit) return {};

        bool cameAlongX = (cell == start ? startDirection.x : cell.x - current.previous.x) != 0;
        for (int i = 0; i < (Diagonals ? 8 : 4); ++i) {
            IntVector2 step = kSteps[i], next = cell + step;
            if (!m_grid.Contains(next) || m_grid[next] == 0) continue;
            int cost = HeavyDiagonals && i >= 4 ? static_cast<int>(m_grid[next] * 2.41) : m_grid[next];
            cost += current.G;
            // A turn costs the distance left to the end: 10 when it is 10 cells away, nothing on
            // the end itself. Diagonal steps always count as turns, since both their parts are
            // nonzero.
            if (PunishChangeDirection && (cameAlongX ? step.y : step.x) != 0)
                cost += IntVector2::ManhattanDistance(next, end);

            Node& node = NodeAt(next);
            // Closed cells are opened again when a cheaper way turns up.
            if (node.mark >= m_openMark && node.G <= cost) continue;
            int rest = Estimate(next, end);
            if (TieBreaker) {
                // Grows with the distance from the straight line, but fractions are cut: a product
                // of 1500 adds 1, one below 1000 adds nothing.
                IntVector2 whole = start - end, left = cell - end;
                rest = static_cast<int>(rest + std::abs(whole.x * left.y - left.x * whole.y) * 0.001);
            }
            node = {cost + rest, cost, cell, m_openMark};
            open.Add(next);
        }
        ++closedCount;
        NodeAt(cell).mark = m_closedMark;
    }
    return {};
}

// For dx 3, dy 4 and a HeuristicEstimate of 2: Manhattan 14, MaxDXDY 8, Euclidean 10,
// EuclideanNoSQR 50, Custom1 22. Where cells cost 1, such values can exceed the real cost, so the
// way found needn't be the cheapest.
int FastDungeonLayoutPathfinder::Estimate(IntVector2 cell, IntVector2 end) const {
    int dx = std::abs(cell.x - end.x), dy = std::abs(cell.y - end.y);
    switch (Formula) {
        case HeuristicFormula::MaxDXDY: return HeuristicEstimate * std::max(dx, dy);
        case HeuristicFormula::Euclidean:
            return static_cast<int>(HeuristicEstimate * std::sqrt(static_cast<double>(dx * dx + dy * dy)));
        case HeuristicFormula::EuclideanNoSQR: return HeuristicEstimate * (dx * dx + dy * dy);
        case HeuristicFormula::Custom1: {
            int straight = std::abs(dx - dy), diagonal = (dx + dy - straight) / 2;
            return HeuristicEstimate * (diagonal + straight + dx + dy);
        }
        default: return HeuristicEstimate * (dx + dy);  // which is what short cuts along diagonals come to as well
    }
}

std::vector<PathFinderNode> FastDungeonLayoutPathfinder::WayTo(IntVector2 end) {
    std::vector<PathFinderNode> way;
    IntVector2 cell = end;
    do {
        const Node& node = NodeAt(cell);
        way.push_back({node.F, node.G, cell, node.previous});
        // The start links to itself, and its G of 0 can't be undercut, so the loop ends there.
        cell = node.previous;
    } while (way.back().cell != way.back().previous);
    return way;
}
