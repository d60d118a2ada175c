/*
 * Puts a floor that exists only as pack content into the game's list and checks that the order of
 * floors, the indexes for saved runs and a saved run itself follow it. The table is checked first,
 * then the same order is walked by loading levels, saving on the new floor and coming back to it.
 */
#include "run/RunFloor.h"

#include "../dungeon/CastleFloor.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/content/Pack.h"
#include "engine/scene/Scene.h"
#include "player/PlayerController.h"
#include "run/GameStatsManager.h"
#include "run/MidGameSaveData.h"

using Tileset = GlobalDungeonDataValidTilesets;

// All of it is content: a record, and what the floor is made of, here with rooms of the mines.
TEST(RunFloorTest, StandsBetweenTwoOthersAndKeepsItsRun) {
    Pack* pack = Pack::Make("dungeons/base_well", {{"Floor.asset.yaml", R"(
type: RunFloor
tileset: PHOBOSVREL
dungeonSceneName: tt_well
dungeonPrefabPath: Base_Well
)"},
                                                   {"Base_Well.template.yaml", R"(
from: "dungeons/base_mines:Base_Mines"
name: Base_Well
components: [Dungeon: {tileIndices: {tilesetId: PHOBOSVREL}}]
)"}});
    Scenes::Load("castle");
    WaitForFloor();
    GameManager* game = GameManager::Instance();
    // Goes in right behind the mines, which pushes the later floors back by one: the table expects
    // 3 for the mines, 4 for the new floor and 5 for the catacombs.
    game->dungeonFloors.insert(game->dungeonFloors.begin() + RunFloor::Of(Tileset::MINEVREL).Depth() + 1,
                               pack->Load<RunFloor>("Floor"));
    struct {
        Tileset floor, next;
        int index;
    } cases[] = {
        {Tileset::CASTLEVREL, Tileset::TOMBREL, 1},   {Tileset::SEWERVREL, Tileset::TOMBREL, 2},
        {Tileset::MINEVREL, Tileset::PHOBOSVREL, 3},  {Tileset::PHOBOSVREL, Tileset::CATACOMBVREL, 4},
        {Tileset::RATVREL, Tileset::CATACOMBVREL, 5}, {Tileset::CATACOMBVREL, Tileset::FORGEVREL, 5},
        {Tileset::HELLVREL, Tileset::CASTLEVREL, 7},  {Tileset::FINALVREL, Tileset::CASTLEVREL, 7},
        {Tileset::BELLYVREL, Tileset::CASTLEVREL, 1},
    };
    for (const auto& [floor, next, index] : cases) {
        EXPECT_EQ(GameManager::GetNextTileset(floor), next) << ToText(floor);
        EXPECT_EQ(GameManager::GetTargetLevelIndexFromSavedTileset(floor), index) << ToText(floor);
    }

    game->LoadCustomLevel("tt_mines");
    WaitForFloor();
    // The new floor is reached as the next one and not by name, so its place in the list is tested
    // too.
    game->LoadNextLevel();
    WaitForFloor();
    ASSERT_EQ(game->GetTileSetId(), Tileset::PHOBOSVREL);
    game->SaveMidGameData();
    Ref<MidGameSaveData> save;
    ASSERT_TRUE(GameManager::VerifyAndLoadMidgameSave(save));

    // Another floor comes between, so that the tileset found afterwards must come from the save.
    game->LoadCustomLevel("tt_castle");
    WaitForFloor();
    game->SetNextLevelIndex(GameManager::GetTargetLevelIndexFromSavedTileset(save->levelSaved));
    game->DelayedLoadMidgameSave(0, save);
    // Frames pass before the wait, which could otherwise be content with the castle that still
    // stands.
    RunFrames(30);
    WaitForFloor();
    EXPECT_EQ(game->GetTileSetId(), Tileset::PHOBOSVREL);
    game->LoadNextLevel();
    WaitForFloor();
    EXPECT_EQ(game->GetTileSetId(), Tileset::CATACOMBVREL);
}
