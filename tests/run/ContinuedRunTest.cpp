/*
 * Saves a run in the middle, then loads, resumes or ends it, and checks what is in the save and
 * whether one is still valid. A test first sets up the level, loads the statistics and begins a
 * session where it needs them, since saving reads from the manager, the player and the statistics.
 * FloorArrival adds a second state to a save, that of the moment when the floor was entered.
 * Managers and statistics are shared by the whole process, so changes to them carry over from one
 * step to the next.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "combat/guns/GunInventory.h"
#include "core/shown/Book.h"
#include "dungeon/Dungeon.h"
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "dungeon/flow/MetaInjectionData.h"
#include "engine/content/Files.h"
#include "net/GameNetPortal.h"
#include "net/NetProcessMgr.h"
#include "online/CloudCopies.h"
#include "online/SDKEntry.h"
#include "player/PlayerController.h"
#include "run/FloorArrival.h"
#include "run/GameLevelDefinition.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/MidGamePlayerData.h"
#include "run/MidGameSaveData.h"
#include "run/OrvikResources.h"
#include "run/PlayerPrefs.h"
#include "run/RunKeeper.h"
#include "run/SaveManager.h"
#include "run/SettingDataKey.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "ui/DezavazovivController.h"

using Tileset = GlobalDungeonDataValidTilesets;

TEST(ContinuedRunTest, GoesOnWhereItWasSaved) {
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    RunFrames();
    GameManager* manager = GameManager::Instance();
    manager->PrimaryPlayer()->inventory = New<GunInventory>(manager->PrimaryPlayer());
    GameStatsManager::Load(1);
    GameStatsManager::Instance()->BeginNewSession(manager->PrimaryPlayer());
    EXPECT_FALSE(GameManager::HasValidMidGameSave());
    // SaveMidGameData writes nothing once the game is over. The flag stays set below, where
    // DoMidgameSave still writes a save.
    manager->IsGameOver = true;
    manager->SaveMidGameData();
    EXPECT_FALSE(GameManager::HasValidMidGameSave());

    manager->SetCurrentRunSeed(77);
    manager->isOpenRainBox = true;
    GameManager::DoMidgameSave(Tileset::SEWERVREL);
    Ref<MidGameSaveData> save;
    ASSERT_TRUE(GameManager::VerifyAndLoadMidgameSave(save));
    // The save and the statistics carry the same GUID, which ties the two together.
    EXPECT_EQ(save->midGameSaveGuid, GameStatsManager::Instance()->midGameSaveGuid);
    EXPECT_EQ(save->randomSeed, 77);
    EXPECT_EQ(save->levelSaved, Tileset::SEWERVREL);
    EXPECT_FALSE(save->isOpenRainBox);

    // Gives all custom floors the same dungeon prefab, so that the cases differ only in which
    // level is chosen.
    for (GameLevelDefinition* floor : manager->customFloors) floor->dungeonPrefabPath = "Base_Side";
    struct {
        Tileset tileset;
        PlayableCharacters character;
        const char* level;
        bool isCoopPast = false;
    } cases[] = {
        {Tileset::SEWERVREL, PlayableCharacters::Guide, "tt_sewer"},
        {Tileset::FINALVREL, PlayableCharacters::Guide, "fs_guide"},
        {Tileset::FINALVREL, PlayableCharacters::Guide, "fs_coop", true},
        {Tileset::MINEVREL, PlayableCharacters::Guide, "tt_mines"},
    };
    // Neighbouring cases expect different levels, so a name left over from the case before can't
    // pass for a success. On the final tileset the level depends on the character, and isCoopPast
    // goes before that.
    for (const auto& [tileset, character, level, isCoopPast] : cases) {
        manager->PrimaryPlayer()->characterIdentity = character;
        manager->SetNextLevelIndex(GameManager::GetTargetLevelIndexFromSavedTileset(tileset));
        save->levelSaved = tileset;
        save->isCoopPast = isCoopPast;
        manager->DelayedLoadMidgameSave(0, save);
        // The load runs as a routine over several frames. The test waits for the name for at most
        // 30 of them, so a load that fails ends in a failed check and not in an endless loop.
        for (int i = 0; i < 30 && GameManager::CurrentLevelName != level; ++i) RunFrames();
        EXPECT_EQ(GameManager::CurrentLevelName, level);
        // The load is broken off as soon as the name is known. The stopped routine can't clear the
        // loading flag any more, so that is done by hand for the next case.
        manager->StopAllRoutines();
        manager->SetIsLoadingLevel(false);
    }
}

TEST(ContinuedRunTest, GoesOnWhereTheWayLedWhileItsFloorWasLoading) {
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    RunFrames();
    GameManager* manager = GameManager::Instance();
    GameStatsManager::Load(1);
    GameStatsManager::Instance()->BeginNewSession(manager->PrimaryPlayer());
    for (GameLevelDefinition* floor : manager->customFloors) floor->dungeonPrefabPath = "Base_Side";
    auto savedLevel = [] {
        Ref<MidGameSaveData> save;
        // Without a valid save this gives an empty tileset, which differs from the floors that are
        // expected below.
        return GameManager::VerifyAndLoadMidgameSave(save) ? save->levelSaved : Tileset();
    };
    manager->SaveMidGameData();
    const Tileset here = savedLevel();
    // If the test level itself were the final floor, the checks below couldn't tell the two apart.
    ASSERT_NE(here, Tileset::FINALVREL);

    GameManager::DoMidgameSave(Tileset::FINALVREL);
    manager->LoadCustomLevel("fs_guide");
    // While the next floor is loading, the save must keep the place the player is going to, not
    // the one he is leaving.
    EXPECT_EQ(savedLevel(), Tileset::FINALVREL);
    manager->StopAllRoutines();
    // With the load stopped, a save is made for the floor that the player stands on.
    manager->SaveMidGameData();
    EXPECT_EQ(savedLevel(), here);
    GameManager::IsZoruvezadePast = true;  // which looks like the last floor of any run
    manager->SaveMidGameData();
    EXPECT_EQ(savedLevel(), Tileset::FINALVREL);
}

TEST(ContinuedRunTest, ComesToTheFloorAsAtFirst) {
    constexpr TombrelFlags kBefore = TombrelFlags::TUTORIAL_COMPLETED, kThere = TombrelFlags::META_SHOP_ACTIVE_IN_FOYER;
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    RunFrames();
    GameStatsManager::Load(1);
    GameStatsManager& stats = *GameStatsManager::Instance();
    PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    // A reference, so the checks below see what resuming writes into the static itself.
    bool& hasPrisoner = MetaInjectionData::CellGeneratedForCurrentBlueprint;
    stats.SetFlag(kBefore, true);
    stats.NumberRunsValidCellWithoutSpawn = 7;
    stats.m_encounteredTrackables["a well known thing"] = {.encounterCount = 5, .differentiator = 2};
    player->carriedConsumables.SetCurrency(20);
    // Records the moment of arrival: flags, counts, encounters and coins as they are set above.
    // What changes after this call must not show up when the floor is entered again.
    EXPECT_EQ(FloorArrival::Begin("Wanderers"), "Wanderers");

    hasPrisoner = true;
    stats.NumberRunsValidCellWithoutSpawn = 0;
    stats.SetFlag(kThere, true);
    stats.m_encounteredTrackables["a new thing"] = {.encounterCount = 1, .differentiator = 2};
    player->carriedConsumables.SetCurrency(50);
    GameManager::Instance()->Dungeon()->gameObject()->AddComponent<RunKeeper>();
    // Writes both states into one save: the one recorded on arrival (20 coins) and the present one
    // (50 coins).
    GameManager::DoMidgameSave(GameManager::Instance()->GetTileSetId());
    Ref<MidGameSaveData> save;
    ASSERT_TRUE(GameManager::VerifyAndLoadMidgameSave(save));

    stats.m_encounteredTrackables.Clear();  // as for one of two who goes on alone, with an account of his own
    // ResumeFrom has to come before Begin, which then returns the recorded name in place of the
    // empty one it is given.
    FloorArrival::ResumeFrom(*save);
    save->LoadOnArrival(player, nullptr);
    EXPECT_EQ(player->carriedConsumables.Currency(), 20);
    EXPECT_EQ(FloorArrival::Begin(""), "Wanderers");
    EXPECT_FALSE(hasPrisoner);
    {
        // While this object lives, the statistics answer as they did on arrival. Its scope ends
        // with the block, and the same questions then get the present values again.
        const ArrivalMoment moment;
        EXPECT_TRUE(stats.GetFlag(kBefore));
        EXPECT_FALSE(stats.GetFlag(kThere));
        EXPECT_EQ(stats.NumberRunsValidCellWithoutSpawn, 7);
        EXPECT_EQ(stats.QueryEncounterable("a well known thing"), 5);
        EXPECT_EQ(stats.QueryEncounterableDifferentiator("a well known thing", false), 2);
        // It was first met after the arrival, so the recorded state knows nothing of it.
        EXPECT_EQ(stats.QueryEncounterable("a new thing"), 0);
    }
    // Back in the present, where the encounters were cleared above. The recorded ones must not
    // leak into the player's own account.
    EXPECT_EQ(stats.QueryEncounterable("a well known thing"), 0);
    EXPECT_TRUE(stats.GetFlag(kThere));
    EXPECT_EQ(stats.NumberRunsValidCellWithoutSpawn, 0);
    // The second step of resuming, after the floor has been built: now the player gets what he had
    // at the time of the save.
    save->LoadDataFromMidGameSave(player, nullptr);
    EXPECT_EQ(player->carriedConsumables.Currency(), 50);
    EXPECT_TRUE(hasPrisoner);
}

// A friend's session may end while one of its floors is loading.
TEST(ContinuedRunTest, IsntTouchedByWhatWasPlayedWithOthers) {
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    RunFrames();
    GameManager* manager = GameManager::Instance();
    GameStatsManager::Load(1);
    GameStatsManager::Instance()->BeginNewSession(manager->PrimaryPlayer());
    // Returns the coins found in the save afterwards, or -1 if there is no valid one. A result
    // other than the given number means that nothing new was written.
    const auto saveWith = [&](int coins) {
        manager->PrimaryPlayer()->carriedConsumables.SetCurrency(coins);
        manager->SaveMidGameData();
        Ref<MidGameSaveData> save;
        return GameManager::VerifyAndLoadMidgameSave(save) ? save->playerOneData->CurrentCurrency : -1;
    };
    EXPECT_EQ(saveWith(20), 20);
    auto* portal = GameObject::Create("Portal")->AddComponent<GameNetPortal>();
    portal->NetProcessMgr = New<NetProcessMgr>();
    portal->NetProcessMgr->IsMultiPlayerMode = true;
    // What counts is whether others were there when the floor began. The mode is switched off
    // right after, yet saving still leaves the 20 coins of the player's own run, and deleting
    // leaves the file.
    FloorArrival::Begin("");
    portal->NetProcessMgr->IsMultiPlayerMode = false;
    EXPECT_EQ(saveWith(99), 20);
    manager->DeleteMidGameData();
    EXPECT_TRUE(GameManager::HasValidMidGameSave());

    // A floor that begins alone makes saving and deleting work again.
    FloorArrival::Begin("");
    EXPECT_EQ(saveWith(30), 30);
    manager->DeleteMidGameData();
    EXPECT_FALSE(GameManager::HasValidMidGameSave());
}

TEST(ContinuedRunTest, IsOverOnceItIsWon) {
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    RunFrames(5);
    GameStatsManager::Load(1);
    GameStatsManager::Instance()->BeginNewSession(GameManager::Instance()->PrimaryPlayer());
    GameManager::Instance()->SaveMidGameData();
    GameStatsManager::Instance()->RegisterStatChange(TrackedStats::TIMES_KILLED_PAST, 1);
    // Makes sure that there is a save to lose; otherwise the check after the victory would pass
    // for nothing.
    ASSERT_TRUE(GameManager::HasValidMidGameSave());
    SDKEntry::GameBattleTimeStatistics_Init();
    auto reports = [] { return PlayerPrefs::GetString("GameBattleTimeStatistics_1"); };
    const std::string before = reports();

    Book::RecordVictory();
    EXPECT_FALSE(GameManager::HasValidMidGameSave());
    const std::string after = reports();
    EXPECT_NE(after, before);
    // Reads the statistics anew from the disk, so the victory is found only if RecordVictory has
    // already written them.
    GameStatsManager::Load(1, true);  // as after the program was killed
    EXPECT_EQ(GameStatsManager::Instance()->GetPlayerStatValue(TrackedStats::TIMES_KILLED_PAST), 1);

    // Opening this screen after the victory must neither report nor count it a second time.
    DezavazovivController::Instance()->OpenDezavazoviv(true, true);
    EXPECT_EQ(reports(), after) << "a victory is reported once";
    EXPECT_EQ(GameStatsManager::Instance()->GetPlayerStatValue(TrackedStats::TIMES_KILLED_PAST), 1);
}

TEST(ContinuedRunTest, IsOverOnceItsPlayerIsBackInTheHall) {
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    RunFrames();
    GameManager* manager = GameManager::Instance();
    GameStatsManager::Load(1);
    GameStatsManager::Instance()->BeginNewSession(manager->PrimaryPlayer());
    manager->SaveMidGameData();
    ASSERT_TRUE(GameManager::HasValidMidGameSave());
    manager->DeleteMidGameData();
    // Going back to the hall must not write a new save in place of the deleted one.
    manager->LoadCharacterSelect();
    EXPECT_FALSE(GameManager::HasValidMidGameSave());
}

// What was met lately is seldom sold.
TEST(ContinuedRunTest, FindsTheSameWaresAfterThePlayerHasQuit) {
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    RunFrames();
    GameManager* manager = GameManager::Instance();
    GameStatsManager::Load(1);
    GameStatsManager& stats = *GameStatsManager::Instance();
    stats.BeginNewSession(manager->PrimaryPlayer());
    stats.m_encounteredTrackables["lately"] = {.encounterCount = 1, .differentiator = 1};
    manager->SaveMidGameData();
    ASSERT_TRUE(GameManager::HasValidMidGameSave());

    // Destroying the manager ends the session. As a valid save remains, the run may still go on,
    // and the differentiator must keep its value: a lower one would change the odds and with them
    // the wares.
    manager->gameObject()->DestroyNow();  // as at the program's end
    EXPECT_FALSE(stats.IsInSession());
    EXPECT_EQ(stats.m_encounteredTrackables["lately"].differentiator, 1);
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
        // Clears what the case before has left, so that each answer rests on its own text alone.
        SaveManager::DeleteData(SaveManager::MidGameSave);
        Files::Write("ActiveA_20240524.game", run);
        EXPECT_EQ(GameManager::HasValidMidGameSave(), isValid) << run;
    }
}

TEST(ContinuedRunTest, CountsTheVersionsOfItsCopies) {
    auto version = [] { return PlayerPrefs::GetString(SettingDataKey::BattleGameSaveLocalVersion); };
    // With no version stored yet, the first push makes V1 and the second V2.
    CloudCopies::PushLocalBattleGameSaveToRemote();
    CloudCopies::PushLocalBattleGameSaveToRemote();
    EXPECT_EQ(version(), "V2");
    GameManager::Instance()->DeleteMidGameData();
    EXPECT_EQ(version(), "V2");  // it never falls, or the next run would count as older than the one that has ended

    // Text that can't be read as a version counts as none, so the next push starts again at V1.
    PlayerPrefs::SetString(SettingDataKey::BattleGameSaveLocalVersion, "seven");
    CloudCopies::PushLocalBattleGameSaveToRemote();
    EXPECT_EQ(version(), "V1");
}
