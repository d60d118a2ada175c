/*
 * Turns rows of text into a small floor. Create writes the rows of a walled room and builds it at
 * once; otherwise the room is built when it starts. Build makes the cells, then the dungeon that
 * holds them, then a tile map without size that the dungeon data and the physics share.
 */
#include "dungeon/HandMadeRoom.h"

#include "dungeon/Dungeon.h"
#include "physics/PhysicsEngine.h"
#include "render/spkTileMap.h"
#include "run/GameManager.h"

CLASS(HandMadeRoom, Component, rows);

namespace {
// Neither starts by itself.
template <class T>
T* AddSleeping(const char* name) {
    GameObject* object = GameObject::Create(name);
    object->SetActive(false);
    return object->AddComponent<T>();
}

Ref<CellData> MakeCell(int x, int y, char kind) {
    if (kind == ' ') return nullptr;
    // Any other character becomes floor too.
    CellType type = kind == '#' ? CellType::WALL : kind == 'o' ? CellType::PIT : CellType::FLOOR;
    Ref<CellData> cell = New<CellData>(x, y, type);
    cell->cellVisualData.precludeAllTileDrawing = true;  // there are no tiles, and so the whole wall is solid
    return cell;
}
}  // namespace

HandMadeRoom* HandMadeRoom::Create(int width, int height) {
    auto* room = GameObject::Create("Room")->AddComponent<HandMadeRoom>();
    // Needs a width of at least 2 and a height of at least 1. 5 by 3 gives #####, #...# and #####.
    room->rows.assign(height, "#" + std::string(width - 2, '.') + "#");
    room->rows.front() = room->rows.back() = std::string(width, '#');
    room->Build();
    return room;
}

void HandMadeRoom::Build() {
    // Create has built the room before WhenStarted calls this again; the second call must do
    // nothing.
    if (std::exchange(m_isBuilt, true)) return;
    // The longest row sets the width; shorter rows leave null cells at their east end.
    size_t height = rows.size(), width = 0;
    for (const std::string& row : rows) width = std::max(width, row.size());
    DungeonData::Columns cells(width, std::vector<Ref<CellData>>(height));
    // The rows begin in the north but y grows northwards, so of 3 rows y = 0 reads rows[2].
    for (size_t y = 0; y < height; ++y)
        for (size_t x = 0; x < rows[height - 1 - y].size(); ++x)
            cells[x][y] = MakeCell(static_cast<int>(x), static_cast<int>(y), rows[height - 1 - y][x]);

    GameManager::EnsureExistence();
    auto* dungeon = gameObject()->AddComponent<Dungeon>();
    dungeon->SetEnabled(false);  // it would build a floor of its own
    dungeon->data = New<DungeonData>(std::move(cells));
    auto* tileMap = AddSleeping<spkTileMap>("Tile map");
    tileMap->width = tileMap->height = 0;
    dungeon->data->tilemap = tileMap;
    gameObject()->AddComponent<PhysicsEngine>()->TileMap = tileMap;
}
