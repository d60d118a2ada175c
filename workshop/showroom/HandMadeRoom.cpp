/*
 * Turns rows of text into a grid of cells and sets up around it what a dungeon needs to work.
 * GridOf does the translation, and Build hangs the dungeon, the physics and the pathfinder on the
 * room's own object, all based on that one grid. Create writes the rows of a walled rectangle and
 * builds at once, while a room from a scene is built when it starts.
 */
#include "showroom/HandMadeRoom.h"

#include "ai/Pathfinder.h"
#include "dungeon/Dungeon.h"
#include "dungeon/tiles/spkTileMap.h"
#include "physics/PhysicsEngine.h"
#include "run/GameManager.h"

CLASS(HandMadeRoom, Component, rows);

Ref<DungeonData> GridOf(const CellRows& rows) {
    size_t width = 0;
    for (const std::string& row : rows) width = std::max(width, row.size());
    // Columns first, then rows, as wide as the longest row. Cells not filled below stay null, so a
    // short row simply ends early.
    DungeonData::Columns cells(width, std::vector<Ref<CellData>>(rows.size()));
    for (int y = 0; y < std::ssize(rows); ++y) {
        // The last row of the text becomes y = 0. In {"###", "#.#", "o"} the pit is at (0, 0), and
        // (1, 0) and (2, 0) have no cell.
        const std::string& row = rows[rows.size() - 1 - y];
        for (int x = 0; x < std::ssize(row); ++x) {
            CellType type = row[x] == '#' ? CellType::WALL : row[x] == 'o' ? CellType::PIT : CellType::FLOOR;
            if (row[x] != ' ') cells[x][y] = New<CellData>(x, y, type);
        }
    }
    return New<DungeonData>(std::move(cells));
}

HandMadeRoom* HandMadeRoom::Create(int width, int height) {
    auto* room = GameObject::Create("Room")->AddComponent<HandMadeRoom>();
    // Needs a width of at least 2 and a height of at least 1. A width of 5 and a height of 4 give
    // two rows "#...#" between two rows "#####".
    room->rows.assign(height, "#" + std::string(width - 2, '.') + "#");
    room->rows.front() = room->rows.back() = std::string(width, '#');
    room->Build();
    return room;
}

void HandMadeRoom::Build() {
    // A room from Create is built before it starts, and WhenStarted calls this again; a second run
    // would add another dungeon and physics engine. Rows changed after the first run have no
    // effect.
    if (std::exchange(m_isBuilt, true)) return;
    GameManager::EnsureExistence();
    auto* dungeon = gameObject()->AddComponent<Dungeon>();
    dungeon->SetEnabled(false);  // it would build a floor of its own
    dungeon->data = GridOf(rows);
    for (const auto& column : dungeon->data->cellData)
        for (CellData* cell : column)
            if (cell) cell->cellVisualData.precludeAllTileDrawing = true;  // so walls need no tiles to be solid
    GameObject* object = GameObject::Create("Tile map");
    object->SetActive(false);  // it has no tiles to show
    auto* tileMap = object->AddComponent<spkTileMap>();
    tileMap->width = tileMap->height = 0;
    dungeon->data->tilemap = tileMap;
    gameObject()->AddComponent<PhysicsEngine>()->TileMap = tileMap;
    // Comes last, when the grid is complete.
    gameObject()->AddComponent<Pathfinder>()->Initialize(dungeon->data);
}
