#pragma once
#include "core/IntVector2.h"
#include "engine/Core.h"
#include "physics/PixelBox.h"

class PhysicsEngineTile;
class SolidFloor;
class SolidTileMap;

// The tiles of the current floor, each made when somebody asks for it first.
class TileGrid {
public:
    // Before tiles are asked for: forgets those of another floor. Without a floor or its map there are none.
    void Use(const SolidFloor* floor, const SolidTileMap* tileMap);

    // Null where there is nothing to run into.
    PhysicsEngineTile* GetTile(int x, int y) {
        if (x < 0 || y < 0 || x >= m_width || y >= m_height) return nullptr;
        PhysicsEngineTile* tile = m_tiles[y * m_width + x].operator->();
        return !tile ? MakeTile(x, y) : tile == s_nothing.operator->() ? nullptr : tile;
    }
    // Whether no tile touches the pixels or what lies just beside them, as far as it is known.
    bool IsEmptyAround(const PixelBox& pixels) const {
        constexpr int kMargin = 5, kCellShift = 4;
        int x = std::max(0, (pixels.min.x - kMargin) >> kCellShift),
            y = std::max(0, (pixels.min.y - kMargin) >> kCellShift);
        if (x >= m_width || y >= m_height) return true;
        int lastX = (pixels.max.x + kMargin) >> kCellShift, lastY = (pixels.max.y + kMargin) >> kCellShift;
        return lastX < x + kBlockSize && lastY < y + kBlockSize &&
               (m_solidCells[y * m_width + x] == 0 || AreEmpty({x, y}, {lastX, lastY}));
    }
    // After the cell or the tile map was changed.
    void ForgetTile(int x, int y);
    void Clear();

private:
    bool AreEmpty(IntVector2 first, IntVector2 last) const;
    PhysicsEngineTile* MakeTile(int x, int y);

    static constexpr int kBlockSize = 3;
    static const Ref<PhysicsEngineTile> s_nothing;  // stands for cells that have no tile

    Ref<const SolidFloor> m_floor;
    Ref<const SolidTileMap> m_tileMap;
    int m_width = 0, m_height = 0;
    std::vector<Ref<PhysicsEngineTile>> m_tiles;  // row by row; null when not yet known
    // Of the nine cells from each one to the upper right, those that have a tile or may have one.
    std::vector<uint8_t> m_solidCells;
    void CountSolidCell(int x, int y, int change);
};
