/*
 * Makes and remembers the tiles of a floor on demand, and counts for each cell how many of the 3
 * by 3 cells from it to the upper right may be solid. A null entry means not yet known and counts
 * as solid; s_nothing means known to be empty. Each change between the two must go through
 * CountSolidCell, or IsEmptyAround would judge by wrong counts.
 */
#include "physics/TileGrid.h"

#include "physics/PhysicsEngineTile.h"
#include "physics/PixelCollider.h"
#include "physics/SolidFloor.h"

const Ref<PhysicsEngineTile> TileGrid::s_nothing = New<PhysicsEngineTile>(std::vector<Ref<PixelCollider>>(), 0, 0, "");

void TileGrid::Use(const SolidFloor* floor, const SolidTileMap* tileMap) {
    const IntVector2 size = floor && tileMap ? floor->SizeInCells() : IntVector2();
    if (m_floor.operator->() == floor && m_tileMap.operator->() == tileMap && size == IntVector2(m_width, m_height))
        return;
    m_floor = floor;
    m_tileMap = tileMap;
    m_width = size.x;
    m_height = size.y;
    Clear();
}

void TileGrid::Clear() {
    m_tiles.assign(static_cast<size_t>(m_width) * m_height, nullptr);
    m_solidCells.assign(m_tiles.size(), 0);
    for (int y = 0; y < m_height; ++y)
        for (int x = 0; x < m_width; ++x) CountSolidCell(x, y, 1);
}

// Updates each block that contains the cell: for (5, 5) those starting at columns and rows 3 to 5,
// for (0, 0) only its own.
void TileGrid::CountSolidCell(int x, int y, int change) {
    for (int row = std::max(0, y - kBlockSize + 1); row <= y; ++row)
        for (int column = std::max(0, x - kBlockSize + 1); column <= x; ++column)
            m_solidCells[row * m_width + column] += change;
}

bool TileGrid::AreEmpty(IntVector2 first, IntVector2 last) const {
    for (int y = first.y; y <= std::min(last.y, m_height - 1); ++y)
        for (int x = first.x; x <= std::min(last.x, m_width - 1); ++x)
            if (m_tiles[y * m_width + x].Identity() != s_nothing.Identity()) return false;
    return true;
}

void TileGrid::ForgetTile(int x, int y) {
    if (x < 0 || y < 0 || x >= m_width || y >= m_height) return;
    Ref<PhysicsEngineTile>& tile = m_tiles[y * m_width + x];
    // Only a cell known to be empty was taken out of the counts; an unknown one or a real tile is
    // still in them.
    if (tile == s_nothing) CountSolidCell(x, y, 1);
    tile = nullptr;
}

PhysicsEngineTile* TileGrid::MakeTile(int x, int y) {
    // The tile above answers for this cell, whose own entry stays unknown and counted. Going up
    // ends at the top row, beyond which GetTile returns null.
    if (m_floor->IsCoveredFromAbove({x, y})) return GetTile(x, y + 1);
    Ref<PhysicsEngineTile> tile = m_floor->BuildTile({x, y}, *m_tileMap);
    m_tiles[y * m_width + x] = tile ? tile : s_nothing;
    if (!tile) CountSolidCell(x, y, -1);
    return tile;
}
