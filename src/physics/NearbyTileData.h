#pragma once
#include "physics/TileGrid.h"

// Walks the tiles that something in the world can touch.
class NearbyTileData {
public:
    // All in the cells of a box, in units.
    NearbyTileData(TileGrid& grid, Vector2 worldMin, Vector2 worldMax);
    // Those on the way of something with a size and a move, in units, that stays inside the box.
    NearbyTileData(TileGrid& grid, Vector2 worldMin, Vector2 worldMax, Vector2 size, Vector2 position, Vector2 move);

    // Null at the end.
    PhysicsEngineTile* GetNextNearbyTile();
    // Once something was hit: of what lies ahead, only the next cells are still of interest.
    void Finish();

private:
    void StartLine();

    TileGrid& m_grid;
    IntVector2 m_min, m_max;  // the cells of the box
    // The way; small boxes are searched as a whole.
    bool m_isPath = false;
    Vector2 m_size, m_start, m_move;

    // Goes line by line across the way, and in each from the first place to the last. Lines are rows, or else columns,
    // for which x and y of all that is above have changed places.
    bool m_hasColumns = false;
    int m_line = 0, m_lastLine = 0, m_lineStep = 1;
    int m_place = 0, m_lastPlace = 0, m_placeStep = 1;
};
