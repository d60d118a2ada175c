/*
 * Walks the cells of a box line by line and hands out the tiles found there, one for each call.
 * For a longer way, StartLine narrows each line to the cells that the moving thing can touch, and
 * Finish shortens the walk after a hit.
 */
#include "physics/NearbyTileData.h"

#include "engine/math/Mathf.h"

NearbyTileData::NearbyTileData(TileGrid& grid, Vector2 worldMin, Vector2 worldMax)
    : m_grid(grid), m_min(worldMin), m_max(worldMax), m_line(m_min.y), m_lastLine(m_max.y) {
    StartLine();
}

NearbyTileData::NearbyTileData(TileGrid& grid, Vector2 worldMin, Vector2 worldMax, Vector2 size, Vector2 position,
                               Vector2 move)
    : m_grid(grid), m_min(worldMin), m_max(worldMax), m_size(size), m_start(position), m_move(move), m_placeStep(-1) {
    constexpr int kFewCells = 7;
    IntVector2 cells = m_max - m_min + IntVector2::One();
    // A box of 3 by 2 cells is searched whole, one of 3 by 3 along the way.
    m_isPath = cells.x * cells.y >= kFewCells;
    m_hasColumns = m_isPath && std::abs(move.x) > std::abs(move.y);
    if (m_hasColumns) {
        for (IntVector2* pair : {&m_min, &m_max}) std::swap(pair->x, pair->y);
        for (Vector2* pair : {&m_size, &m_start, &m_move}) std::swap(pair->x, pair->y);
    }
    bool goesUp = m_isPath && m_move.y > 0;
    m_lineStep = goesUp ? 1 : -1;
    m_line = goesUp ? m_min.y : m_max.y;
    m_lastLine = goesUp ? m_max.y : m_min.y;
    StartLine();
}

void NearbyTileData::StartLine() {
    constexpr float kMargin = 0.25f;
    int low = m_min.x, high = m_max.x;
    if (m_isPath && m_move.y != 0) {
        // Where it is when it comes to the line, and when it leaves it behind.
        float first = Mathf::Clamp01((m_line - kMargin - m_size.y - m_start.y) / m_move.y);
        float last = Mathf::Clamp01((m_line + 1 + kMargin - m_start.y) / m_move.y);
        auto [left, right] = std::minmax({m_start.x + m_move.x * first, m_start.x + m_move.x * last});
        low = std::max(low, static_cast<int>(left - kMargin));
        high = std::min(high, static_cast<int>(right + m_size.x + kMargin));
    }
    m_place = m_placeStep > 0 ? low : high;
    m_lastPlace = m_placeStep > 0 ? high : low;
}

PhysicsEngineTile* NearbyTileData::GetNextNearbyTile() {
    while (true) {
        for (; (m_lastPlace - m_place) * m_placeStep >= 0; m_place += m_placeStep) {
            PhysicsEngineTile* tile = m_hasColumns ? m_grid.GetTile(m_line, m_place) : m_grid.GetTile(m_place, m_line);
            if (!tile) continue;
            // Moves on before returning, so the next call does not find the same tile again.
            m_place += m_placeStep;
            return tile;
        }
        if ((m_lastLine - m_line) * m_lineStep <= 0) return nullptr;
        m_line += m_lineStep;
        StartLine();
    }
}

void NearbyTileData::Finish() {
    // No further than it reaches while it still touches this line.
    int reach = m_line + m_lineStep * (Mathf::CeilToInt(m_size.y) + 1);
    if (m_isPath && (m_lastLine - reach) * m_lineStep > 0) m_lastLine = reach;
}
