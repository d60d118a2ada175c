/*
 * Offers two ways into a level. HandMadeFloor builds a floor of one room from written rows while
 * it is created, and puts the hero into it. LevelStarter prepares the statistics, the lessons and
 * the game mode, and then has the game manager load a level; a detached routine later hands over
 * pickups and moves the hero. Both switch off the intro and the main menu before anything else can
 * show them.
 */
#include "ai/Pathfinder.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/tiles/spkTileMap.h"
#include "dungeon/tiles/spkTileMapData.h"
#include "engine/content/Preferences.h"
#include "engine/gfx/Light.h"
#include "engine/scene/Routines.h"
#include "items/PickupObject.h"
#include "items/loot/LootEngine.h"
#include "player/PlayableCharacters.h"
#include "player/PlayerController.h"
#include "render/spkSpriteCollectionData.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/TombrelFlags.h"
#include "showroom/HandMadeRoom.h"
#include "showroom/TestAccount.h"
#include "ui/Minimap.h"

// What test scenes need to begin at once: the line `- from: TestLevel/Level` gives them a game manager, a floor, a hero
// and the camera that follows.

// A floor of one room whose cells are written in content.
class HandMadeFloor : public Dungeon {
public:
    CellRows rows;
    Ref<spkSpriteCollectionData> tiles;
    Ref<spkTileMapData> mapData;
    Vector3 start;  // of the hero, who is made of defaultPlayerPrefab unless he comes from another level

    void WhenCreated() override {
        GameManager::EnsureExistence();
        // Statistics that are already loaded stay, as when the hero comes from another level.
        if (!GameStatsManager::HasInstance()) GameStatsManager::Load(1);
        Foyer::DoIntroSequence = false;
        Foyer::SetDoMainMenu(false);
        AmbientLight::SetColor(decoSettings.ambientLightColor);
        // Comes before the room, the tile map and the pathfinder, which all work on this grid.
        data = GridOf(rows);
        MakeRoom();
        MakeTileMap();
        gameObject()->AddComponent<Pathfinder>()->Initialize(data);
        if (!GameManager::Instance()->PrimaryPlayer()) MakeHero();
        // Walks over a copy, so a change to the list of living players during the loop can't upset
        // it. Heroes who came from another level are placed at the start just like a new one.
        for (PlayerController* hero : std::vector(PlayerController::alivePlayerControllers)) {
            hero->transform()->SetPosition(start);
            hero->Reinitialize();
            hero->ForceChangeRoom(data->Entrance);
        }
    }
    void WhenStarted() override {
        if (Minimap* minimap = Minimap::Instance()) minimap->InitializeMinimap(data);
    }
    // Replaces the per-frame work of Dungeon with nothing.
    void EachFrame() override {}

private:
    // Makes one room as large as the grid, with its corner at the origin, and enters each cell
    // into it.
    void MakeRoom() {
        Ref<RoomHandler> room = New<RoomHandler>(New<CellArea>(IntVector2(), IntVector2(Width(), Height()), 0));
        room->cameraBoundingRect = Rect(0, 0, Width(), Height());
        room->OverrideVisibility = RoomHandler::VisibilityStatus::CURRENT;
        for (const auto& column : data->cellData) {
            for (const Ref<CellData>& cell : column) {
                cell->nearestRoom = room;
                cell->distanceFromNearestRoom = 0;
                cell->occlusionData.cellOcclusion = cell->occlusionData.minCellOccluionHistory = 0;
                // Walls know the room as their nearest but don't belong to it: only the other
                // cells get a parent room and enter the room's lists.
                if (cell->type == CellType::WALL) continue;
                cell->parentRoom = room;
                cell->parentArea = room->area;
                room->rawRoomCells.Add(cell->position);
                room->roomCells.push_back(cell->position);
                room->roomCellsWithoutExits.push_back(cell->position);
            }
        }
        data->rooms = {room};
        // The single room is both entrance and exit; WhenCreated sends the heroes into the
        // entrance, so this must be set by then.
        data->Entrance = data->Exit = room;
    }

    void MakeTileMap() {
        spkTileMap* map = GameObject::Create("TileMap", transform())->AddComponent<spkTileMap>();
        map->data = mapData;
        map->spriteCollection = tiles;
        map->width = Width();
        map->height = Height();
        data->tilemap = map;
        // Built once while still empty, after the size, data and sprites are set, and once more
        // when the cells have their tiles.
        map->Build();
        for (int x = 0; x < Width(); ++x)
            for (int y = 0; y < Height(); ++y) SetTile(map, {x, y});
        map->Build();
    }

    void MakeHero() {
        GameObject::Instantiate(defaultPlayerPrefab, start)->GetComponent<PlayerController>()->PlayerIDX = 0;
    }

    void SetTile(spkTileMap* map, IntVector2 cell) const {
        // These numbers are the layer indices handed to the map, so their order must agree with
        // the layers in mapData.
        enum { PitLayer, Floor, CollisionLayer };
        auto set = [&](int layer, const std::string& name) {
            map->SetTile(cell.x, cell.y, layer, tiles->GetSpriteIdByName(name));
        };
        // Derived from the cell alone, so a floor looks the same each time. A value of 0.6 gives
        // 7, and a floor cell then takes 1 + 7 % 4 = 4, "floor_004"; an upper face gets a candle
        // only below one twelfth.
        int chance = static_cast<int>(cell.GetHashedRandomValue() * 12);
        // The order decides: the faces are asked for before the plain wall, which would otherwise
        // give such cells the tile "top" as well.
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
CLASS(HandMadeFloor, Dungeon, rows, tiles, mapData, start);

// Loads a level as the game does.
class LevelStarter : public Component {
public:
    std::string levelName;
    std::string flowPath;      // a plan of its own
    std::string startAt;       // the room or the object to which the hero goes as soon as he is there
    std::string hero;          // his template, if he isn't the floor's usual one
    std::vector<int> pickups;  // that he finds there
    // What the account has achieved before.
    std::vector<TombrelFlags> flags;
    std::vector<PlayableCharacters> pastsUndone;
    float metaCurrency = 0;
    int robotArmFloor = -1;  // where it waits, if the forge was cleared
    bool isForTwo = false;
    bool isShortcut = false;  // that the guide has opened
    int bossRushFloor = 0;    // on which the boss rush begins, in place of the level

    // The statistics are loaded first because the achievements are written into them, and the
    // level is asked for last, once the flow, hero and mode are set.
    void WhenStarted() override {
        Foyer::DoIntroSequence = false;
        Foyer::SetDoMainMenu(false);
        GameStatsManager::Load(isForTwo ? 2 : 1);  // as from the menu
        TestAccount::Achieve(flags, pastsUndone, metaCurrency);
        // Floor 0 counts as a floor; only a negative number leaves the arm out.
        if (robotArmFloor >= 0) TestAccount::SendRobotArm(robotArmFloor);
        // Nothing to explain here.
        for (const char* lesson : {"1", "2", "3", "4", "5", "SP", "WP"})
            Preferences::SetInt(std::string("Wir_Tut_") + lesson, 1);
        GameManager::Instance()->InjectedFlowPath = flowPath;
        if (!hero.empty()) GameManager::SetPlayerPrefabForNewGame(OrvikResources::Load(hero));
        // Besides the game type, this sets IsCoopPast, which is true only for the level "fs_coop".
        if (isForTwo) {
            GameManager::Instance()->SetCurrentGameType(GameManager::GameType::COOP_2_PLAYER);
            GameManager::IsCoopPast = levelName == "fs_coop";
        }
        if (isShortcut) {
            GameManager::Instance()->SetCurrentGameMode(GameManager::GameMode::SHORTCUT);
            GameManager::Instance()->IsLoadingFirstShortcutFloor = true;
        }
        // With a floor above 0 the boss rush is loaded and levelName is not used for loading.
        if (bossRushFloor > 0) {
            GameManager::Instance()->SetCurrentGameMode(GameManager::GameMode::BOSSRUSH);
            GameManager::Instance()->DelayedLoadBossrushFloor(0, bossRushFloor);
        } else {
            GameManager::Instance()->LoadCustomLevel(levelName);
        }
        // The name and the pickups are copied into the routine, since this component goes with its
        // scene.
        if (!startAt.empty() || !pickups.empty()) Routines::Start(nullptr, Land(startAt, pickups));
    }

private:
    // Outlives this scene.
    static FreeRoutine Land(std::string name, std::vector<int> pickups) {
        // Waits at least one frame before the first check, and then until the level is loaded and
        // has a hero.
        do co_await NextFrame();
        while (GameManager::Instance()->IsLoadingLevel() || !GameManager::Instance()->PrimaryPlayer());
        co_await Seconds(1.5f);  // he has landed
        // Each id must be one that the database knows, as its object is used at once.
        for (int id : pickups)
            LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(id)->gameObject(),
                                           GameManager::Instance()->PrimaryPlayer());
        std::optional<Vector2> place;
        for (const RoomHandler* room : GameManager::Instance()->Dungeon()->data->rooms)
            if (room->GetRoomName() == name) place = room->GetCenteredVisibleClearSpot(2, 2).ToCenterVector2();
        // Rooms come first: an object is sought only if no room has the name. If neither is found,
        // the hero stays where he landed.
        if (const GameObject* object = place ? nullptr : FindObject(name)) place = object->transform()->Position();
        if (place) GameManager::Instance()->PrimaryPlayer()->WarpToPoint(*place);
    }
};
CLASS(LevelStarter, Component, levelName, flowPath, startAt, hero, pickups, flags, pastsUndone, metaCurrency,
      robotArmFloor, isForTwo, isShortcut, bossRushFloor);
