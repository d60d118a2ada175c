/*
 * Follows statistics from a run into the account, to the platform and through the files.
 * BeginNewSession opens a run, changes gather in it, and EndSession either adds them to the
 * account or drops them. Save writes the present Instance, and Load puts another in its place, so
 * a pointer taken before a Load no longer shows what the game uses. The mode given to Load chooses
 * between the statistics of single play and those of two players; diamonds are common to both.
 */
#include "run/GameStatsManager.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "core/OrvikRandom.h"
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "engine/content/TwinFile.h"
#include "engine/core/JsonRecords.h"
#include "net/GameNetPortal.h"
#include "net/NetProcessMgr.h"
#include "net/PlayerService.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GameStats.h"
#include "run/OrvikResources.h"
#include "run/PlatformInterfaceGenericPC.h"
#include "run/PlayerPrefs.h"
#include "run/SaveManager.h"
#include "run/SettingDataKey.h"
#include "world/quests/MonsterHunt.h"

using enum TrackedStats;
using enum TombrelFlags;
using enum PlayableCharacters;

namespace {
// Notes what the game reports.
struct TestPlatform : PlatformInterfaceGenericPC {
    // Kept in the order of arrival, so a test can look at the last one or empty the list before
    // its next step.
    std::vector<Achievement> unlocked;
    std::map<PlatformStat, int> stats;
    std::vector<std::string> events;

    void OnAchievementUnlock(Achievement achievement, int) override { unlocked.push_back(achievement); }
    void SetStat(PlatformStat stat, int value) override { stats[stat] = value; }
    // A statistic not seen before starts at 0, since the map creates it on first use.
    void IncrementStat(PlatformStat stat, int delta) override { stats[stat] += delta; }
    void SendEvent(const std::string& eventName, int value) override { events.push_back(eventName); }
};

// Single play in a level, before a run has begun.
class GameStatsManagerTest : public testing::Test {
protected:
    GameStatsManagerTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames();
        manager = GameManager::Instance();
        player = manager->PrimaryPlayer();
        // In place before the statistics are loaded, so that what is reported from then on arrives
        // in the recorder.
        manager->platformInterface = platform;
        SaveManager::CurrentSaveSlot = SaveManager::SaveSlot::A;
        GameStatsManager::Load(1);
        stats = GameStatsManager::Instance();
    }
    // The mode is static and would carry over into the next test.
    ~GameStatsManagerTest() override { GameStatsManager::netMode = 1; }

    // Saves under the mode in use, then loads the given one. The pointer is fetched again because
    // Load replaces the instance; without that the test would go on asking the old object.
    void Reload(uint8_t mode = 1) {
        EXPECT_TRUE(GameStatsManager::Save());
        GameStatsManager::Load(mode);
        stats = GameStatsManager::Instance();
    }

    // Made by its initializer, thus before the constructor's body hands it to the manager.
    Ref<TestPlatform> platform = New<TestPlatform>();
    GameManager* manager;
    PlayerController* player;
    // The instance as of the last load by the fixture. Tests that call Load themselves ask
    // Instance instead.
    Ref<GameStatsManager> stats;
};
}  // namespace

TEST_F(GameStatsManagerTest, CountsWhatARunAdds) {
    stats->RegisterStatChange(TABLES_FLIPPED, 1);  // no run yet
    EXPECT_EQ(stats->GetPlayerStatValue(TABLES_FLIPPED), 0);
    stats->BeginNewSession(player);
    // NAN or INFINITY, once added, could never be taken out of the sum again. After all five
    // changes the count is 1.
    for (float change : {1.0f, 20000.0f, -20000.0f, NAN, INFINITY}) stats->RegisterStatChange(TABLES_FLIPPED, change);
    EXPECT_EQ(stats->GetPlayerStatValue(TABLES_FLIPPED), 1);

    stats->RegisterStatChange(ENEMIES_KILLED, 10);
    // Moves the run's count so far into the saved part, here 10. The 5 that follow start a new
    // part, and the readings below add both: 10 + 5 = 15.
    EXPECT_EQ(stats->MoveSessionStatsToSavedSessionStats()->GetStatValue(ENEMIES_KILLED), 10);
    stats->RegisterStatChange(ENEMIES_KILLED, 5);
    EXPECT_EQ(stats->GetPlayerStatValue(ENEMIES_KILLED), 15);
    EXPECT_EQ(stats->GetSessionStatValue(ENEMIES_KILLED), 15);
    EXPECT_EQ(stats->GetCharacterStatValue(player->characterIdentity, ENEMIES_KILLED), 15);
    EXPECT_EQ(stats->GetCharacterStatValue(Robot, ENEMIES_KILLED), 0);
    // A maximum takes the larger value, so the later 2 does not replace the 3.
    stats->UpdateMaximum(TrackedMaximums::MOST_KEYS_HELD, 3);
    stats->UpdateMaximum(TrackedMaximums::MOST_KEYS_HELD, 2);
    // With true the run joins the account: the total stays 15, the run's own count returns to 0,
    // and the 15 also becomes the record for one run.
    stats->EndSession(true);
    EXPECT_EQ(stats->GetPlayerStatValue(ENEMIES_KILLED), 15);
    EXPECT_EQ(stats->GetSessionStatValue(ENEMIES_KILLED), 0);
    EXPECT_EQ(stats->GetPlayerMaximum(TrackedMaximums::MOST_ENEMIES_KILLED), 15);
    EXPECT_EQ(stats->GetPlayerMaximum(TrackedMaximums::MOST_KEYS_HELD), 3);

    stats->BeginNewSession(player);
    stats->RegisterStatChange(ENEMIES_KILLED, 1);
    // With false the run is thrown away, so its one kill does not make 16.
    stats->EndSession(false);
    EXPECT_EQ(stats->GetPlayerStatValue(ENEMIES_KILLED), 15);
}

TEST_F(GameStatsManagerTest, ForgetsSlowlyWhatWasMet) {
    // Static, so it is set here and not left to whatever value it had before.
    OrvikRandom::IgnoreGenerationDifferentiator = false;
    stats->m_encounteredRooms["often"] = {.encounterCount = 10, .differentiator = 20};
    stats->m_encounteredRooms["once"] = {.encounterCount = 1, .differentiator = 2};
    // A value far beyond what meetings could add up to. It reads as 0, and the stored entry is 0
    // afterwards too.
    stats->m_encounteredFlows["damaged"] = 2000000;
    stats->EncounterFlow("Castle");
    EXPECT_EQ(stats->QueryFlowDifferentiator("damaged"), 0);
    EXPECT_EQ(stats->m_encounteredFlows["damaged"], 0);
    EXPECT_EQ(stats->QueryFlowDifferentiator("Castle"), 2);
    // The columns are often, once and flow, with one row for each finished run. The 20 drops to 3
    // at the first run and then by one each time; the 2 of "once" and of the flow go to 1, then 0,
    // and stay there.
    int expected[][3] = {{3, 1, 1}, {2, 0, 0}, {1, 0, 0}};
    for (auto [often, once, flow] : expected) {
        stats->BeginNewSession(player);
        stats->EndSession(true);
        EXPECT_EQ(stats->m_encounteredRooms["often"].differentiator, often);
        EXPECT_EQ(stats->m_encounteredRooms["once"].differentiator, once);
        EXPECT_EQ(stats->QueryFlowDifferentiator("Castle"), flow);
    }
    // Only the differentiator fades; the number of meetings remains.
    EXPECT_EQ(stats->QueryRoomEncountered("often"), 10);
}

TEST_F(GameStatsManagerTest, ForgetsAllThatASlotHolds) {
    // Both modes get a saved flag first, so that the reset has something to delete in each.
    for (uint8_t mode : {1, 2}) {
        GameStatsManager::Load(mode);
        GameStatsManager::Instance()->SetFlag(BOSSKILLED_VIVODI, true);
        ASSERT_TRUE(GameStatsManager::Save());
    }
    SaveManager::ResetSaveSlot = true;  // which the options ask for, and then end the game
    // The reset is carried out as the manager goes. Destroy does not act at once, hence the frames
    // before the files are read again.
    GameManager::Instance()->gameObject()->Destroy();
    RunFrames(2);
    for (uint8_t mode : {1, 2}) {
        GameStatsManager::Load(mode);
        // The cast is for the message: a uint8_t would be printed as a character.
        EXPECT_FALSE(GameStatsManager::Instance()->GetFlag(BOSSKILLED_VIVODI)) << int(mode);
    }
}

TEST_F(GameStatsManagerTest, KnowsWhosePastsAreBeaten) {
    auto killedPast = CharacterSpecificTombrelFlags::KILLED_PAST;
    EXPECT_FALSE(stats->AnyPastBeaten());
    stats->BeginNewSession(player);
    // Without a named character the flag goes to the hero of the run, and it counts before the run
    // has ended.
    stats->SetCharacterSpecificFlag(killedPast, true);  // of the run
    EXPECT_TRUE(stats->TestPastBeaten(player->characterIdentity));
    for (PlayableCharacters character : {Pilot, Convict, Soldier, Guide, Ninja})
        stats->SetCharacterSpecificFlag(character, killedPast, true);
    EXPECT_TRUE(stats->AllCorePastsBeaten());
    // The Ninja has the flag as well but is not counted, so five flagged characters give 4 beaten
    // pasts.
    EXPECT_FALSE(stats->TestPastBeaten(Ninja));
    EXPECT_EQ(stats->GetNumberPastsBeaten(), 4);
    EXPECT_FALSE(stats->GetFlag(ITEMSPECIFIC_ALTERNATE_GUNS_UNLOCKED));
    // With another costume on, a beaten past also sets the flag for that costume, and this in turn
    // unlocks the other guns. The costume is the player's, although the flag is set for the Robot.
    player->CostumeId = 1;
    stats->SetCharacterSpecificFlag(Robot, killedPast, true);
    EXPECT_TRUE(stats->GetCharacterSpecificFlag(Robot, CharacterSpecificTombrelFlags::KILLED_PAST_ALTERNATE_COSTUME));
    EXPECT_TRUE(stats->GetFlag(ITEMSPECIFIC_ALTERNATE_GUNS_UNLOCKED));
}

TEST_F(GameStatsManagerTest, ReportsAchievements) {
    stats->BeginNewSession(player);
    stats->RegisterStatChange(TABLES_FLIPPED, 499);
    EXPECT_TRUE(platform->unlocked.empty());
    // 499 + 1.4 = 500.4, which passes the mark of 500 and is reported to the platform as the whole
    // number 500.
    stats->RegisterStatChange(TABLES_FLIPPED, 1.4f);
    // The exchange empties the list, so the next check sees just what came after it.
    EXPECT_THAT(std::exchange(platform->unlocked, {}), testing::ElementsAre(Achievement::FLIP_TABLES_MULTI));
    EXPECT_TRUE(stats->GetFlag(ACHIEVEMENT_TABLES_FLIPPED));
    EXPECT_EQ(platform->stats[PlatformStat::TABLES_FLIPPED], 500);
    EXPECT_EQ(platform->events.back(), "TablesFlipped");

    // One flag can unlock more than one achievement, here two.
    stats->SetFlag(BOSSKILLED_REDUDIZARUZIVU, true);
    EXPECT_EQ(std::exchange(platform->unlocked, {}).size(), 2u);
    for (TombrelFlags flag : {BOSSKILLED_ROGUE_PAST, BOSSKILLED_CONVICT_PAST, BOSSKILLED_SOLDIER_PAST})
        stats->SetFlag(flag, true);
    // Three of the four pasts are not enough; the Guide's completes them.
    EXPECT_THAT(platform->unlocked, testing::Not(testing::Contains(Achievement::BEAT_PAST_ALL)));
    stats->SetFlag(BOSSKILLED_GUIDE_PAST, true);
    EXPECT_EQ(platform->unlocked.back(), Achievement::BEAT_PAST_ALL);

    // Ten flags give a population of 11, so one inhabitant is counted without any of them. The
    // purchase below brings the twelfth, which shows that a changed statistic leads to a new count
    // just as a flag does.
    for (TombrelFlags flag : {META_SHOP_ACTIVE_IN_FOYER, GUNDUEL_KING_ACTIVE_IN_FOYER, SORCERESS_ACTIVE_IN_FOYER,
                              LOST_ADVENTURER_ACTIVE_IN_FOYER, TUTORIAL_TALKED_AFTER_RIVAL_KILLED, SHOP_TRUCK_ACTIVE,
                              SHERPA_ACTIVE_IN_ELEVATOR_ROOM, REVADERIZI_MET_PREVIOUSLY, BRINKGOBLIN_ACTIVE_IN_FOYER,
                              DOZAZA_ACTIVE_IN_FOYER})
        stats->SetFlag(flag, true);
    EXPECT_EQ(platform->stats[PlatformStat::HUB_POPULATION], 11);
    stats->RegisterStatChange(MERCHANT_PURCHASES_GOOP, 1);
    EXPECT_EQ(platform->stats[PlatformStat::HUB_POPULATION], 12);
    EXPECT_EQ(platform->unlocked.back(), Achievement::POPULATE_HUB);
}

TEST_F(GameStatsManagerTest, OutlastsTheProgram) {
    stats->BeginNewSession(player);
    stats->RegisterStatChange(META_CURRENCY, 120);
    // In seconds. The 50 minutes come back in the name of the backup, 0h50m.
    stats->RegisterStatChange(TIME_PLAYED, 50 * 60);
    EXPECT_TRUE(GameStatsManager::NeedSaveMetaCurrency);
    stats->SetFlag(TUTORIAL_COMPLETED, true);
    stats->SetCharacterSpecificFlag(Robot, CharacterSpecificTombrelFlags::KILLED_PAST, true);
    stats->m_encounteredTrackables["0dce"] = {3, 2, true};
    stats->HandleEncounteredSynergy(7);
    stats->LastBossEncounteredMap[GlobalDungeonDataValidTilesets::CASTLEVREL] = "Gull";
    stats->LastBossEncounteredMap[GlobalDungeonDataValidTilesets(-1)] = "Nobody";
    stats->huntProgress->CurrentActiveMonsterHuntID = 0;
    stats->huntProgress->CurrentActiveMonsterHuntProgress = 4;
    // JSON has no way to write NAN, so one such value must not make the whole file unreadable.
    stats->AccumulatedBeetleMerchantChance = NAN;
    stats->EndSession(true);
    // A zero set on purpose is written out as 0.0 and adds nothing to the 120.
    stats->m_characterStats[Robot]->SetStat(META_CURRENCY, 0);
    // The whole state as text, so that the comparison after loading also covers what no single
    // check names.
    std::string before = WriteJson(*stats);
    Reload();
    std::string text;
    Files::Read("SlotA_20240524.save", text);
    // Flags, characters and floors are written by name, so the file does not depend on the numbers
    // behind them.
    for (const char* part : {R"("m_flags": [
        "TUTORIAL_COMPLETED"
    ])",
                             R"("Robot": {
            "stats": {
                "META_CURRENCY": 0.0
            },)",
                             R"("Key": 7,)", R"("CASTLEVREL": "Gull")", R"("CurrentActiveMonsterHuntProgress": 4)"})
        EXPECT_THAT(text, testing::HasSubstr(part));
    EXPECT_EQ(stats->GetPlayerStatValue(META_CURRENCY), 120);
    stats->UpdateSaveTime();
    EXPECT_EQ(WriteJson(*stats), before);
    EXPECT_TRUE(Files::Exists("SlotA_20240524.backup.0h50m"));

    // The currency has a file of its own and is newer there; it also outlasts the loss of the statistics.
    SaveManager::Save(75, SaveManager::MetaCurrencyOverride, 0);
    GameStatsManager::Load(1);
    EXPECT_EQ(GameStatsManager::Instance()->GetPlayerStatValue(META_CURRENCY), 75);
    SaveManager::DeleteData(SaveManager::GameSave_Single);
    GameStatsManager::Load(1);
    EXPECT_EQ(GameStatsManager::Instance()->GetPlayerStatValue(META_CURRENCY), 75);
    EXPECT_FALSE(GameStatsManager::Instance()->GetFlag(TUTORIAL_COMPLETED));
}

TEST_F(GameStatsManagerTest, LeavesDamagedSavesFromTheCloudAlone) {
    std::string text;
    PlayerPrefs::SetString(SettingDataKey::UserGameSaveLocalVersion, "V3");
    GameStatsManager::Load(1, true);  // the first time that the account is checked
    EXPECT_TRUE(GameStatsManager::Save());
    // Before the files are overwritten by hand, since a write still under way could put good text
    // back.
    TwinFile::Finish();
    // The second copy is damaged too, otherwise loading could fall back on it.
    for (const char* file : {"SlotA_20240524.save", "SlotA_20240524.save.temp"}) Files::Write(file, "{damaged");
    GameStatsManager::Load(1, true);
    // Saving is refused, so the damaged text is still there to the letter and is not replaced by
    // empty statistics.
    EXPECT_FALSE(GameStatsManager::Save());
    Files::Read("SlotA_20240524.save", text);
    EXPECT_EQ(text, "{damaged");
    // With this version noted, the same damaged files no longer hold saving back.
    PlayerPrefs::SetString(SettingDataKey::UserGameSaveLocalVersion, "V0");
    GameStatsManager::Load(1, true);
    EXPECT_TRUE(GameStatsManager::Save());
}

// The cloud has copies of other slots.
TEST_F(GameStatsManagerTest, AnEmptySlotBeginsAnew) {
    GameStatsManager::Load(1, true);
    PlayerPrefs::SetString(SettingDataKey::UserGameSaveLocalVersion, "V3");
    // Slot B has no file. Unlike a damaged one, a missing one does not forbid saving, even though
    // a version is noted.
    SaveManager::ChangeSlot(SaveManager::SaveSlot::B);
    GameStatsManager::Load(1, true);
    EXPECT_TRUE(GameStatsManager::Save());
    // The slot is static, so it is put back for whoever comes next.
    SaveManager::ChangeSlot(SaveManager::SaveSlot::A);
}

TEST_F(GameStatsManagerTest, NothingOfOneAccountIsSavedForAnother) {
    const auto logIn = [](const char* account) {
        PlayerService::Instnace()->UpdateSelfPlayerFromSDK(account, account, "");
    };
    logIn("one");
    GameStatsManager::Load(1);
    GameStatsManager::Instance()->SetDiamond(3);
    logIn("two");
    // What is in memory was loaded for the first account. Neither file is written until a Load for
    // the second one, which starts with 0 diamonds and not 3.
    EXPECT_FALSE(GameStatsManager::Save());
    EXPECT_FALSE(GameOptions::Save());
    GameStatsManager::Load(1);
    EXPECT_EQ(GameStatsManager::Instance()->Diamond(), 0);
    EXPECT_TRUE(GameStatsManager::Save());
    PlayerService::m_SelfDetailData = nullptr;
}

TEST_F(GameStatsManagerTest, TwoPlayersFindTheHubOpen) {
    Reload(2);
    EXPECT_TRUE(stats->GetFlag(TONIC_ACTIVE_IN_FOYER));
    EXPECT_EQ(stats->GetNumberPastsBeaten(), 6);
    // Saved as false and still true after loading: in this mode the hub is opened at each load,
    // whatever the file says.
    stats->SetFlag(TONIC_ACTIVE_IN_FOYER, false);
    Reload(2);
    EXPECT_TRUE(stats->GetFlag(TONIC_ACTIVE_IN_FOYER));
    EXPECT_EQ(stats->GetPlayerStatValue(MERCHANT_PURCHASES_GOOP), 10);
    // 0 names no mode of its own; the one in use stays.
    GameStatsManager::Load(0);
    EXPECT_EQ(GameStatsManager::netMode, 2);
    // Single play has its own statistics, so nothing of the opened hub shows there.
    Reload(1);
    EXPECT_FALSE(stats->GetFlag(TONIC_ACTIVE_IN_FOYER));
}

TEST_F(GameStatsManagerTest, DiamondsAreTheAccountsWhateverIsPlayed) {
    stats->HandleEncounteredObjectRaw("met");
    GameStatsManager::Instance()->SetDiamond(3);
    Reload(2);
    EXPECT_EQ(GameStatsManager::Instance()->Diamond(), 3);
    // Set while two play and found again in single play below, although no Save is called in
    // between.
    GameStatsManager::Instance()->SetDiamond(7);
    GameStatsManager::Instance()->HandleEncounteredObjectRaw("met by two");
    GameStatsManager::ClearStatesNet();  // as each floor with others does
    EXPECT_EQ(GameStatsManager::Instance()->QueryEncounterable("met by two"), 1);
    // Set in the statistics for two, so it must not turn up in single play.
    stats->SetFlag(TONIC_EVER_SPOKEN, true);
    GameStatsManager::Load(1);
    EXPECT_EQ(GameStatsManager::Instance()->Diamond(), 7);
    EXPECT_EQ(GameStatsManager::Instance()->QueryEncounterable("met"), 1);
    EXPECT_FALSE(GameStatsManager::Instance()->GetFlag(TONIC_EVER_SPOKEN));
}
