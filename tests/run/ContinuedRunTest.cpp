#include <gtest/gtest.h>

#include "../TestMain.h"
#include "app/PlayerPrefs.h"
#include "app/SettingDataKey.h"
#include "combat/GunInventory.h"
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "engine/content/Files.h"
#include "player/PlayerController.h"
#include "run/GameLevelDefinition.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/MidGameSaveData.h"
#include "run/OrvikResources.h"
#include "run/SaveManager.h"

using Tileset = GlobalDungeonDataValidTilesets;

TEST(ContinuedRunTest, GoesOnWhereItWasSaved) {
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    RunFrames();
    GameManager* manager = GameManager::Instance();
    manager->PrimaryPlayer()->inventory = New<GunInventory>(manager->PrimaryPlayer());
    GameStatsManager::Load(1);
    GameStatsManager::Instance()->BeginNewSession(manager->PrimaryPlayer());
    EXPECT_FALSE(GameManager::HasValidMidGameSave());
    manager->IsGameOver = true;
    manager->SaveMidGameData();
    EXPECT_FALSE(GameManager::HasValidMidGameSave());

    manager->SetCurrentRunSeed(77);
    GameManager::DoMidgameSave(Tileset::SEWERVREL);
    Ref<MidGameSaveData> save;
    ASSERT_TRUE(GameManager::VerifyAndLoadMidgameSave(save));
    EXPECT_EQ(save->midGameSaveGuid, GameStatsManager::Instance()->midGameSaveGuid);
    EXPECT_EQ(save->randomSeed, 77);
    EXPECT_EQ(save->levelSaved, Tileset::SEWERVREL);

    for (GameLevelDefinition* floor : manager->customFloors) floor->dungeonPrefabPath = "Base_Side";
    struct {
        Tileset tileset;
        PlayableCharacters character;
        const char* level;
    } cases[] = {
        {Tileset::SEWERVREL, PlayableCharacters::Guide, "tt_sewer"},
        {Tileset::FINALVREL, PlayableCharacters::Guide, "fs_guide"},
        {Tileset::MINEVREL, PlayableCharacters::Guide, "tt_mines"},
    };
    for (const auto& [tileset, character, level] : cases) {
        manager->PrimaryPlayer()->characterIdentity = character;
        manager->SetNextLevelIndex(GameManager::GetTargetLevelIndexFromSavedTileset(tileset));
        save->levelSaved = tileset;
        manager->DelayedLoadMidgameSave(0, save);
        for (int i = 0; i < 30 && GameManager::CurrentLevelName != level; ++i) RunFrames();
        EXPECT_EQ(GameManager::CurrentLevelName, level);
        manager->StopAllRoutines();
        manager->SetIsLoadingLevel(false);
    }
}

TEST(ContinuedRunTest, NeedsItsPlayers) {
    SaveManager::Init();
    struct {
        const char* run;
        bool isValid;
    } cases[] = {
        {"{}", false},
        {R"({"playerOneData": {}})", true},
        {R"({"playerOneData": {"CharacterIdentity": "Ninja"}})", true},
        {R"({"playerOneData": {"CharacterIdentity": "Nobody"}})", false},
        {R"({"playerOneData": {"CharacterIdentity": "Pilot"}, "levelSaved": "FINALVREL"})", true},  // in his ship
        {R"({"playerOneData": {}, "savedGameType": "COOP_2_PLAYER"})", false},
    };
    for (const auto& [run, isValid] : cases) {
        SaveManager::DeleteData(SaveManager::MidGameSave);
        Files::Write("ActiveA_20240524.game", run);
        EXPECT_EQ(GameManager::HasValidMidGameSave(), isValid) << run;
    }
}

TEST(ContinuedRunTest, CountsTheVersionsOfItsCopies) {
    auto version = [] { return PlayerPrefs::GetString(SettingDataKey::BattleGameSaveLocalVersion); };
    GameManager::PushLocalBattleGameSaveToRemote();
    GameManager::PushLocalBattleGameSaveToRemote();
    EXPECT_EQ(version(), "V2");
    GameManager::Instance()->DeleteMidGameData();
    EXPECT_EQ(version(), "V0");

    PlayerPrefs::SetString(SettingDataKey::BattleGameSaveLocalVersion, "seven");
    ExpectError("'seven' is no version");
    GameManager::PushLocalBattleGameSaveToRemote();
    EXPECT_EQ(version(), "seven");
}
