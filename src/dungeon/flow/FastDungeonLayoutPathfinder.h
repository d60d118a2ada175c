#pragma once
#include "core/IntVector2.h"

// How the rest of the way is estimated.
enum class HeuristicFormula : int {
    Manhattan = 1,
    MaxDXDY = 2,
    DiagonalShortCut = 3,
    Euclidean = 4,
    EuclideanNoSQR = 5,
    Custom1 = 6,
};

// What it costs to enter each cell of a rectangle; 0 for cells that can't be entered.
struct PathGrid {
    int width = 0, height = 0;
    std::vector<uint8_t> costs;

    PathGrid(int width, int height, uint8_t cost) : width(width), height(height), costs(width * height, cost) {}
    bool Contains(IntVector2 cell) const { return cell.x >= 0 && cell.y >= 0 && cell.x < width && cell.y < height; }
    uint8_t& operator[](IntVector2 cell) { return costs[cell.y * width + cell.x]; }
    uint8_t operator[](IntVector2 cell) const { return costs[cell.y * width + cell.x]; }
};

struct PathFinderNode {
    int F = 0, G = 0;  // the cost of the whole way as estimated here, and of the way so far
    IntVector2 cell;
    IntVector2 previous;  // the cell itself at the start
};

// Finds the ways of hallways. It can be told to dislike corners.
class FastDungeonLayoutPathfinder {
public:
    // Throws for a grid whose sides aren't powers of two.
    explicit FastDungeonLayoutPathfinder(PathGrid grid);

    HeuristicFormula Formula = HeuristicFormula::Manhattan;
    int HeuristicEstimate = 2;
    bool Diagonals = true;
    bool HeavyDiagonals = false;
    bool PunishChangeDirection = false;
    bool TieBreaker = false;
    int SearchLimit = 2000;  // cells

    // From the end back to the start; empty when there is no way. A blocked start doesn't matter. The first step goes
    // along startDirection if corners are disliked; without one, up or down.
    std::vector<PathFinderNode> FindPath(IntVector2 start, IntVector2 startDirection, IntVector2 end);
    std::vector<PathFinderNode> FindPath(IntVector2 start, IntVector2 end) { return FindPath(start, {}, end); }

private:
    struct Node {
        int F = 0, G = 0;
        IntVector2 previous;
        int mark = 0;  // of the search that opened or closed it last
    };
    Node& NodeAt(IntVector2 cell) { return m_nodes[cell.y * m_grid.width + cell.x]; }
    int Estimate(IntVector2 cell, IntVector2 end) const;
    std::vector<PathFinderNode> WayTo(IntVector2 end);

    PathGrid m_grid;
    std::vector<Node> m_nodes;
    int m_openMark = 0, m_closedMark = 0;
};
