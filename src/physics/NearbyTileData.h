#pragma once
#include "physics/ScratchList.h"
#include "physics/TileGrid.h"

// Walks the tiles that something in the world can touch.
class NearbyTileData {
public:
    // All in the cells of a box, in units.
    NearbyTileData(TileGrid& grid, Vector2 worldMin, Vector2 worldMax);
    // Those on the way of something with a size and a move, in units, that stays inside the box.
    NearbyTileData(TileGrid& grid, Vector2 worldMin, Vector2 worldMax, Vector2 size, Vector2 position, Vector2 move);

    // Null at the end. A tile may come more than once.
    PhysicsEngineTile* GetNextNearbyTile();
    // Once something was hit: of what lies ahead, only the next cells are still of interest.
    void Finish() { PlotCap(m_at.x - m_step.x); }

private:
    void StartPath(Vector2 size, Vector2 position, Vector2 move);
    void AdvancePath();
    void PlotCap(int line);
    void PlotLine(int line);
    void Plot(int line, int place);
    bool HasNextCell() const { return m_cell.y >= m_min.y && m_cell.y <= m_max.y; }
    void AdvanceCell();

    TileGrid& m_grid;
    IntVector2 m_min, m_max;  // the cells of the box

    // Small boxes and those without a way: cell by cell, from the first or from the last.
    bool m_isPath = false;
    int m_direction = 1;
    IntVector2 m_cell;

    // Else line by line across the way, as broad as it needs. Here x counts the lines, and y the places in them.
    bool m_isSteep = false;  // the lines are rows
    bool m_isFinished = false;
    IntVector2 m_at, m_end, m_step, m_extents;
    float m_deltaError = 0, m_error = 0;
    ScratchList<PhysicsEngineTile*> m_tiles;  // found, but not yet given; the last ones first
};
