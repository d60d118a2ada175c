#pragma once
#include "dungeon/cells/DungeonData.h"

class Dungeon;
class DungeonMaterial;

// A cell of a floor that is getting its tiles, with all that they depend on.
struct TileSite {
    TileSite(const Dungeon* dungeon, spkTileMap* map, CellData* cell);

    const Dungeon* dungeon;
    const DungeonData* data;
    spkTileMap* map;
    CellData* cell;
    CellVisualData& visual;
    const DungeonMaterial* material;
    int x, y;

    // The number of a material is that of rooms and cells; unknown ones stand for the first.
    const DungeonMaterial* MaterialAt(int index) const;

    void Place(int layer, int tile) const { Place(cell, layer, tile); }
    void Place(const CellData* at, int layer, int tile) const;

    // Asks for each neighbour, clockwise from the north. For a missing one the answer is given.
    template <class Question>
    std::array<bool, 8> Sides(Question isBorder, bool ifMissing = false) const {
        std::array<bool, 8> sides;
        CellNeighbors neighbors = data->GetCellNeighbors(cell, true);
        for (int i = 0; i < 8; ++i) sides[i] = neighbors[i] ? isBorder(*neighbors[i]) : ifMissing;
        return sides;
    }
};
