/*
 * Holds two ways to begin a test scene. HandMadeFloor builds a small Dungeon itself while it
 * wakes: first the grid with its rooms, then the tile map, the pathfinder and the hero, each of
 * which needs what came before. The grid comes either from written rows, as one room, or from
 * prototype rooms joined by corridors. LevelStarter instead sets up the account's state and has
 * GameManager load a level by name.
 */
#include "ai/Pathfinder.h"
#include "dungeon/CellArea.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonMaterial.h"
#include "dungeon/HandMadeRoom.h"
#include "dungeon/LightStampData.h"
#include "dungeon/PrototypeDungeonRoom.h"
#include "dungeon/RoomHandler.h"
#include "dungeon/SPKDungeonAssembler.h"
#include "engine/content/Preferences.h"
#include "engine/gfx/Light.h"
#include "player/PlayerController.h"
#include "render/spkSpriteCollectionData.h"
#include "render/spkTileMap.h"
#include "render/spkTileMapData.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"

// What test scenes need to begin at once: the line `- from: TestLevel/Level` gives them a game manager, a floor, a hero
// and the camera that follows.

// A prototype room at its place on the floor.
struct PlacedRoom {
    // Borrowed for its cells only: PlaceRoom copies them into the grid and doesn't write to the
    // prototype.
    Ref<PrototypeDungeonRoom> room;
    // The grid cell of the room's lower left corner, to which the prototype's own coordinates are
    // added.
    IntVector2 place;
    // Becomes the room's RoomVisualSubtype and, through it, the index into roomMaterialDefinitions
    // for the cells nearest to this room.
    int material = 0;
};
RECORD(PlacedRoom, room, place, material);

// A floor of one room whose cells are written in content, or of prototype rooms.
class HandMadeFloor : public Dungeon {
public:
    // Read only when there are no rooms; with both given, the rows are ignored.
    CellRows rows;
    // SetTile looks its sprites up here by name, so a floor without a look needs them all under
    // those names.
    Ref<spkSpriteCollectionData> tiles;
    // Replaced by the map data of the look when there is one.
    Ref<spkTileMapData> mapData;
    Vector3 start;  // of the hero, who is made of defaultPlayerPrefab

    std::vector<PlacedRoom> rooms;              // in place of the rows
    std::vector<std::array<int, 4>> corridors;  // between them: the lower left cell, the width and the height
    std::vector<IntVector2> lights;             // the cells of walls that they hang on
    Ref<Dungeon> look;                          // the floor whose tiles are used, by its own assembler

    void WhenCreated() override {
        GameManager::EnsureExistence();
        Foyer::DoIntroSequence = false;
        Foyer::SetDoMainMenu(false);
        AmbientLight::SetColor(decoSettings.ambientLightColor);
        // Comes first, because HangLight reads the materials and MakeTileMap the tile indices and
        // map data that are taken over here.
        if (look) TakeLook();
        if (rooms.empty()) {
            data = GridOf(rows);
            MakeRoom();
        } else {
            PlaceRooms();
        }
        MakeTileMap();
        gameObject()->AddComponent<Pathfinder>()->Initialize(data);
        // Last, since the hero is put into the Entrance, which the steps above have set.
        MakeHero();
    }
    // It is there already.
    void WhenStarted() override {}
    // Empty, so that Dungeon's own work for each frame isn't done for this floor.
    void EachFrame() override {}

private:
    void TakeLook() {
        tileIndices = look->tileIndices;
        roomMaterialDefinitions = look->roomMaterialDefinitions;
        pathGridDefinitions = look->pathGridDefinitions;
        stampData = look->stampData;
        mapData = look->gameObject()->GetComponentInChildren<spkTileMap>(true)->data;
    }

    // Everything around them is wall.
    void PlaceRooms() {
        // Added beyond the farthest right and upper edges only. One room of 20 by 12 at (10, 10)
        // ends at (30, 22), which makes a grid of 40 by 32. Space to the left and below must come
        // from the places themselves.
        constexpr int kMargin = 10;
        IntVector2 size;
        for (const PlacedRoom& placed : rooms)
            size = IntVector2::Max(size, placed.place + IntVector2(placed.room->Width(), placed.room->Height()));
        data = GridOf(CellRows(size.y + kMargin, std::string(size.x + kMargin, '#')));
        for (const PlacedRoom& placed : rooms) PlaceRoom(placed);
        // Runs through the rectangle row by row: with a width of 3, i = 4 is the cell one to the
        // right and one up. Corridors come after the rooms, so they cut through their walls. They
        // don't widen the grid and must lie within it, and their cells get a nearest room but no
        // parent.
        for (const auto& [x, y, width, height] : corridors)
            for (int i = 0; i < width * height; ++i)
                data->GetCellSafe(x + i % width, y + i / width)->type = CellType::FLOOR;
        // Needs all rooms in the list to compare them, and must come before the lights, which read
        // the visual type set here.
        for (const auto& column : data->cellData)
            for (CellData* cell : column) FindNearestRoom(*cell);
        for (IntVector2 light : lights) HangLight(*data->GetCellSafe(light));
        // The order in content decides: the hero begins in the first room, and the last is the
        // exit. A single room is both.
        data->Entrance = data->rooms.front();
        data->Exit = data->rooms.back();
    }

    void HangLight(CellData& cell) {
        // Uses the first stamp and the first prefab of the material, so a floor with lights needs
        // a material that has both.
        DungeonMaterial& material = *roomMaterialDefinitions[cell.cellVisualData.roomVisualTypeIndex];
        cell.cellVisualData.containsLight = true;
        cell.cellVisualData.facewallLightStampData = material.facewallLightStamps.at(0);
        // Half a cell to the right of the cell's corner and one down: the cell (12, 20) gets its
        // light at (12.5, 19).
        cell.cellVisualData.lightObject = GameObject::Instantiate(material.lightPrefabs.elements.at(0).gameObject(),
                                                                  {cell.position.x + 0.5f, cell.position.y - 1.0f});
    }

    void PlaceRoom(const PlacedRoom& placed) {
        PrototypeDungeonRoom* prototype = placed.room;
        auto room =
            New<RoomHandler>(New<CellArea>(placed.place, IntVector2(prototype->Width(), prototype->Height()), 0));
        room->area->SetPrototypeRoom(prototype);
        room->RoomVisualSubtype = placed.material;
        room->OverrideVisibility = RoomHandler::VisibilityStatus::CURRENT;
        for (int x = 0; x < prototype->Width(); ++x) {
            for (int y = 0; y < prototype->Height(); ++y) {
                const PrototypeDungeonRoomCellData& source = *prototype->GetCellDataAtPoint(x, y);
                CellData* cell = data->GetCellSafe(placed.place + IntVector2(x, y));
                cell->type = source.state;
                cell->diagonalWallType = source.diagonalWallType;
                // Wall cells take over their type but belong to no room; FindNearestRoom still
                // finds them one for their looks. Where rooms overlap, the later one decides the
                // type.
                if (cell->type != CellType::WALL) AddCell(room, cell);
            }
        }
        data->rooms.push_back(room);
    }

    // Both lists and the raw cells get the same entries, as rooms made here have no exits to leave
    // out.
    static void AddCell(RoomHandler* room, CellData* cell) {
        cell->parentRoom = room;
        cell->parentArea = room->area;
        room->rawRoomCells.Add(cell->position);
        room->roomCells.push_back(cell->position);
        room->roomCellsWithoutExits.push_back(cell->position);
    }

    void FindNearestRoom(CellData& cell) const {
        for (RoomHandler* room : data->rooms) {
            // The last cell is still inside, hence the minus one: a room 20 wide at x = 10 reaches
            // to 29. A cell at x = 35 on one of its rows is clamped to 29 and so is 6 away; a cell
            // inside is 0 away.
            IntVector2 nearest = cell.position, last = room->area->dimensions - IntVector2::One();
            nearest.Clamp(room->area->basePosition, room->area->basePosition + last);
            float distance = IntVector2::Distance(cell.position, nearest);
            // Only a nearer room replaces the one found, so of two equally near the first listed
            // stays.
            if (distance >= cell.distanceFromNearestRoom) continue;
            cell.nearestRoom = room;
            cell.distanceFromNearestRoom = distance;
        }
        // Relies on a room having been found, for which there must be at least one; PlaceRooms is
        // called only then.
        cell.cellVisualData.roomVisualTypeIndex = cell.nearestRoom->RoomVisualSubtype;
        cell.occlusionData.cellOcclusion = cell.occlusionData.minCellOccluionHistory = 0;
    }

    // One room spans the whole grid, walls too, so each cell has it as nearest at distance 0. Only
    // cells that aren't walls are entered as its own.
    void MakeRoom() {
        Ref<RoomHandler> room = New<RoomHandler>(New<CellArea>(IntVector2(), IntVector2(Width(), Height()), 0));
        room->cameraBoundingRect = Rect(0, 0, Width(), Height());
        room->OverrideVisibility = RoomHandler::VisibilityStatus::CURRENT;
        for (const auto& column : data->cellData) {
            for (const Ref<CellData>& cell : column) {
                cell->nearestRoom = room;
                cell->distanceFromNearestRoom = 0;
                cell->occlusionData.cellOcclusion = cell->occlusionData.minCellOccluionHistory = 0;
                if (cell->type != CellType::WALL) AddCell(room, cell);
            }
        }
        data->rooms = {room};
        data->Entrance = data->Exit = room;
    }

    // The map is built once before anything is written into it. With a look, the assembler fills
    // it; otherwise SetTile does, cell by cell, and a second build follows.
    void MakeTileMap() {
        spkTileMap* map = GameObject::Create("TileMap", transform())->AddComponent<spkTileMap>();
        map->data = mapData;
        map->spriteCollection = tiles;
        map->width = Width();
        map->height = Height();
        data->tilemap = map;
        map->Build();
        if (look) {
            auto assembler = New<SPKDungeonAssembler>();
            assembler->Initialize(&tileIndices);
            // Run to its end at once instead of over several frames, so that the floor is complete
            // before the pathfinder and the hero come.
            assembler->ConstructSPKDungeon(this, map).RunToEnd();
            return;
        }
        for (int x = 0; x < Width(); ++x)
            for (int y = 0; y < Height(); ++y) SetTile(map, {x, y});
        map->Build();
    }

    void MakeHero() {
        auto* hero = GameObject::Instantiate(defaultPlayerPrefab, start)->GetComponent<PlayerController>();
        hero->PlayerIDX = 0;
        // The hero is entered into the first room wherever start is, so start has to lie in it.
        hero->ForceChangeRoom(data->Entrance);
    }

    void SetTile(spkTileMap* map, IntVector2 cell) const {
        // The values 0, 1 and 2 are passed on as layer numbers and must agree with the layers of
        // the map data.
        enum { PitLayer, Floor, CollisionLayer };
        auto set = [&](int layer, const std::string& name) {
            map->SetTile(cell.x, cell.y, layer, tiles->GetSpriteIdByName(name));
        };
        // Drawn from the cell's hash, not at random, so a cell keeps its look. A value of 0.5
        // gives 6, and on the floor 1 + 6 % 4 = 3, thus floor_003. An upper face gets a candle
        // only for 0, a value below one twelfth.
        int chance = static_cast<int>(cell.GetHashedRandomValue() * 12);
        // The uppermost cell of a pit, with no pit above it, shows the pit's wall. The plain wall
        // is asked for after both face walls and gets only what they leave.
        if (data->isPit(cell.x, cell.y))
            set(PitLayer, data->isPit(cell.x, cell.y + 1) ? "pit" : "pit_wall");
        else if (data->isFaceWallHigher(cell.x, cell.y))
            set(CollisionLayer, chance == 0 ? "face_candle_001" : "face_upper");
        else if (data->isFaceWallLower(cell.x, cell.y))
            set(CollisionLayer, "face_lower");
        else if (data->isWall(cell))
            set(CollisionLayer, "top");
        else
            set(Floor, Format("floor_{0:03}", 1 + chance % 4));
    }
};
CLASS(HandMadeFloor, Dungeon, rows, tiles, mapData, start, rooms, corridors, lights, look);

// Loads a level as the game does.
class LevelStarter : public Component {
public:
    std::string levelName;

    void WhenStarted() override {
        Foyer::DoIntroSequence = false;
        Foyer::SetDoMainMenu(false);
        // The stats and the preference are in place before the level is asked for, so that loading
        // finds them.
        GameStatsManager::Load(1);
        Preferences::SetInt("Wir_Tut_2", 1);  // nothing to explain here
        GameManager::Instance()->LoadCustomLevel(levelName);
    }
};
CLASS(LevelStarter, Component, levelName);
