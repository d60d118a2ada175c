/*
 * Gathers what the tiles of one cell depend on and writes tiles to the map.
 */
#include "dungeon/tiles/TileSite.h"

#include "dungeon/Dungeon.h"
#include "dungeon/tiles/DungeonMaterial.h"
#include "dungeon/tiles/spkTileMap.h"

// Members are initialised in the order of their declaration, so dungeon and visual must stay
// declared ahead of material, whose lookup needs both.
TileSite::TileSite(const Dungeon* dungeon, spkTileMap* map, CellData* cell)
    : dungeon(dungeon),
      data(dungeon->data),
      map(map),
      cell(cell),
      visual(cell->cellVisualData),
      material(MaterialAt(visual.roomVisualTypeIndex)),
      x(cell->position.x),
      y(cell->position.y) {}

const DungeonMaterial* TileSite::MaterialAt(int index) const {
    const auto& materials = dungeon->roomMaterialDefinitions;
    return materials[index >= 0 && index < std::ssize(materials) ? index : 0];
}

// The map has its own coordinates for a cell, separate from x and y.
void TileSite::Place(const CellData* at, int layer, int tile) const {
    map->SetTile(at->positionInTilemap.x, at->positionInTilemap.y, layer, tile);
}
