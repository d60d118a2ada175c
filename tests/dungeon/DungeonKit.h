/*
 * Builds a cell grid from rows of text, so that a test can draw its map.
 */
#pragma once
#include "dungeon/DungeonData.h"

using Rows = std::vector<std::string>;

// Rows from north to south: # wall, . floor, o pit; a space for no cell.
inline Ref<DungeonData> GridOf(const Rows& rows) {
    DungeonData::Columns columns(rows[0].size(), std::vector<Ref<CellData>>(rows.size()));
    for (int x = 0; x < static_cast<int>(columns.size()); ++x)
        for (int y = 0; y < static_cast<int>(rows.size()); ++y) {
            // Rows start in the north but y grows northwards, so of five rows y = 0 reads rows[4].
            // Rows must be at least as long as the first.
            char c = rows[rows.size() - 1 - y][x];
            if (c != ' ')
                columns[x][y] = New<CellData>(x, y,
                                              c == '#'   ? CellType::WALL
                                              : c == 'o' ? CellType::PIT
                                                         : CellType::FLOOR);
        }
    return New<DungeonData>(std::move(columns));
}
