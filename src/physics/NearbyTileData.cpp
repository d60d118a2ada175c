#include "physics/NearbyTileData.h"

#include "engine/math/Mathf.h"

NearbyTileData::NearbyTileData(TileGrid& grid, Vector2 worldMin, Vector2 worldMax)
    : m_grid(grid), m_min(worldMin), m_max(worldMax), m_cell(m_min) {}

NearbyTileData::NearbyTileData(TileGrid& grid, Vector2 worldMin, Vector2 worldMax, Vector2 size, Vector2 position,
                               Vector2 move)
    : NearbyTileData(grid, worldMin, worldMax) {
    constexpr int kFewCells = 7;
    IntVector2 cells = m_max - m_min + IntVector2::One();
    m_isPath = cells.x * cells.y >= kFewCells;
    if (m_isPath) {
        StartPath(size, position, move);
    } else {
        m_direction = -1;
        m_cell = m_max;
    }
}

PhysicsEngineTile* NearbyTileData::GetNextNearbyTile() {
    while (!m_isPath && HasNextCell()) {
        PhysicsEngineTile* tile = m_grid.GetTile(m_cell.x, m_cell.y);
        AdvanceCell();
        if (tile) return tile;
    }
    while (m_isPath && !m_isFinished && m_tiles.list.empty()) AdvancePath();
    if (m_tiles.list.empty()) return nullptr;
    PhysicsEngineTile* tile = m_tiles.list.back();
    m_tiles.list.pop_back();
    return tile;
}

void NearbyTileData::AdvanceCell() {
    m_cell.x += m_direction;
    if (m_cell.x >= m_min.x && m_cell.x <= m_max.x) return;
    m_cell.x = m_direction > 0 ? m_min.x : m_max.x;
    m_cell.y += m_direction;
}

void NearbyTileData::StartPath(Vector2 size, Vector2 position, Vector2 move) {
    Vector2 center = position + size * 0.5f;
    m_at = IntVector2(center);
    m_end = IntVector2(center + move);
    m_extents = {Mathf::CeilToInt(size.x * 0.5f + 0.25f), Mathf::CeilToInt(size.y * 0.5f + 0.25f)};
    IntVector2 delta = m_end - m_at;
    m_isSteep = delta.x == 0 || std::abs(delta.x) < std::abs(delta.y);
    if (m_isSteep)
        for (IntVector2* pair : {&m_at, &m_end, &m_extents, &delta}) std::swap(pair->x, pair->y);
    m_step = {delta.x < 0 ? -1 : 1, delta.y < 0 ? -1 : 1};
    if (delta.y != 0) m_deltaError = std::abs(static_cast<float>(delta.y) / delta.x);
    for (int k = m_extents.x; k > 0; --k) PlotLine(m_at.x - k * m_step.x);
}

void NearbyTileData::AdvancePath() {
    if (m_error >= 0.5f) {
        // The band moves sideways: what its edges sweep over belongs to it.
        for (int k = 0; k < m_extents.x; ++k) Plot(m_at.x + k * m_step.x, m_at.y - m_step.y * m_extents.y);
        m_error -= 1;
        m_at.y += m_step.y;
        for (int k = 1; k <= m_extents.x; ++k) Plot(m_at.x - k * m_step.x, m_at.y + m_step.y * m_extents.y);
    }
    PlotLine(m_at.x);
    m_error += m_deltaError;
    if (m_at.x == m_end.x) PlotCap(m_at.x);
    m_at.x += m_step.x;
}

void NearbyTileData::PlotCap(int line) {
    if (!m_isPath || m_isFinished) return;
    for (int k = 1; k <= m_extents.x; ++k) PlotLine(line + k * m_step.x);
    m_isFinished = true;
}

void NearbyTileData::PlotLine(int line) {
    for (int place = m_at.y - m_extents.y; place <= m_at.y + m_extents.y; ++place) Plot(line, place);
}

void NearbyTileData::Plot(int line, int place) {
    IntVector2 cell = m_isSteep ? IntVector2(place, line) : IntVector2(line, place);
    if (!cell.IsWithin(m_min, m_max)) return;
    if (PhysicsEngineTile* tile = m_grid.GetTile(cell.x, cell.y)) m_tiles.list.push_back(tile);
}
