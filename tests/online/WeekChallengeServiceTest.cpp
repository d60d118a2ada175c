/*
 * Checks the rules behind the weekly challenge: which words a level opens, what a new week or
 * another account resets, when a week begins, and whether the floors can be generated. The fixture
 * signs in a player, runs the config download and switches to the weekly mode, on which the
 * validity of the words depends. The last test needs a hero and the book, so it builds its own
 * level and undoes its changes itself.
 */
#include "online/WeekChallengeService.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "app/DataCenterComponent.h"
#include "app/GameEntry.h"
#include "app/ServerConfigComponent.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonData.h"
#include "dungeon/DungeonFlow.h"
#include "dungeon/LoopDungeonGenerator.h"
#include "engine/content/Resources.h"
#include "online/ChallengeWeek.h"
#include "online/PlayerService.h"
#include "online/WordChallengeWordType.h"
#include "run/DungeonDatabase.h"
#include "run/FlowDatabase.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "ui/DezavazovivController.h"

namespace {
struct WeekChallengeServiceTest : testing::Test {
    WeekChallengeService* service = WeekChallengeService::Instnace();

    WeekChallengeServiceTest() {
        GameObject::Create("Game manager")->AddComponent<GameManager>();
        GameObject::Instantiate(Resources::Load<GameObject>("GameEntry"));
        RunFrames(2);
        PlayerService::Instnace()->UpdateSelfPlayerFromSDK("me", "Me", "");
        GameEntry::ServerConfig()->StartRoutine(GameEntry::ServerConfig(),
                                                GameEntry::ServerConfig()->DownloadServerConfig());
        RunFrames(5);
        GameEntry::DataCenter()->SetNetGameMode(NetGameModeEnum::WeekChallenge);
    }
    // The account data is static, and the mode is set back as well, so that the next test starts
    // in the single story without a player.
    ~WeekChallengeServiceTest() override {
        GameEntry::DataCenter()->SetNetGameMode(NetGameModeEnum::SingleStory);
        PlayerService::m_SelfDetailData = nullptr;
    }
};
}  // namespace

TEST_F(WeekChallengeServiceTest, LevelsOpenTheWords) {
    const std::vector<int> words = service->GetCurWeekWordList();
    ASSERT_EQ(words.size(), 4u);
    // From level to the number of open words. A further word opens at 4, 7 and 10; 3 and 9 are the
    // last levels before such a step. At level 7 the words 0 to 2 are valid and word 3 is not.
    const std::map<int, size_t> opened = {{1, 1}, {3, 1}, {4, 2}, {7, 3}, {9, 3}, {10, 4}};
    for (const auto& [level, count] : opened) {
        GameEntry::DataCenter()->CurWeekChallengeDifficultyLevel = level;
        for (size_t i = 0; i < words.size(); ++i) {
            const auto word = static_cast<WordChallengeWordType>(words[i]);
            EXPECT_EQ(service->IsWordTypeValid(word), i < count) << "level " << level;
            service->GetSingleWordConfig(word);  // logs an error when the content lacks it
        }
    }
    GameEntry::DataCenter()->SetNetGameMode(NetGameModeEnum::SingleStory);
    // The level is still 10 here, so it is the mode alone that closes the word.
    EXPECT_FALSE(service->IsWordTypeValid(static_cast<WordChallengeWordType>(words[0])));
}

TEST_F(WeekChallengeServiceTest, ANewWeekBeginsWithTheFirstLevel) {
    PlayerService* player = PlayerService::Instnace();
    service->Init();
    EXPECT_EQ(player->GetSelfPlayerWeekChallengeLevel(), 1);
    service->PassWeekChallengeLevel();
    EXPECT_EQ(player->GetSelfPlayerWeekChallengeLevel(), 2);
    service->Rewards().rewardStateList[0] = UIWeekChallengeBoxState::Open;
    // Without saving, the Init below would have no opened box to bring back.
    service->SaveChallengeRewardState();
    service->Init();  // the same week
    EXPECT_EQ(player->GetSelfPlayerWeekChallengeLevel(), 2);
    EXPECT_EQ(service->Rewards().rewardStateList[0], UIWeekChallengeBoxState::Open);

    player->UpdateSelfPlayerFromSDK("another", "Another", "");
    service->Init();
    // The boxes are kept for each account: this one finds its first box closed, while the other
    // player's stays open in the stored data.
    EXPECT_EQ(service->Rewards().rewardStateList[0], UIWeekChallengeBoxState::Close);
    player->UpdateSelfPlayerFromSDK("me", "Me", "");  // without an online service, which knows the level
    service->Init();
    EXPECT_EQ(player->GetSelfPlayerWeekChallengeLevel(), 1);
    EXPECT_EQ(service->Rewards().rewardStateList[0], UIWeekChallengeBoxState::Open);

    // An end time long past makes Init begin a new week. The level was 1 already, so it is the
    // closed box that shows the reset.
    service->Rewards().recordWeekChallengeInfoEndtime = "1000";
    service->SaveChallengeRewardState();
    service->Init();
    EXPECT_EQ(player->GetSelfPlayerWeekChallengeLevel(), 1);
    EXPECT_EQ(service->Rewards().rewardStateList[0], UIWeekChallengeBoxState::Close);
}

TEST(ChallengeWeekTest, BeginsOnMondays) {
    constexpr int64_t kDay = 24 * 3600 * 1000LL;
    // Day 0, 1 January 1970, was a Thursday, and 20451 leaves 4 when divided by 7, which leads to
    // a Monday.
    constexpr int64_t kMonday = 20451 * kDay;  // 29 December 2025
    const ChallengeWeek week = ChallengeWeek::At(kMonday);
    EXPECT_EQ(week.start, kMonday);
    // This is the moment when Sunday begins, not the end of the week.
    EXPECT_EQ(week.lastDay, kMonday + 6 * kDay);
    // The last millisecond of Sunday still belongs to the week, and the one before Monday to the
    // week before.
    EXPECT_EQ(ChallengeWeek::At(kMonday + 7 * kDay - 1).number, week.number);
    EXPECT_EQ(ChallengeWeek::At(kMonday - 1).number, week.number - 1);
    for (int number = 0; number < 60; ++number) {
        std::vector<int> words = ChallengeWeek{number}.Words();
        // The search finds equal neighbours only, so the words are sorted first: 3, 1, 3 becomes
        // 1, 3, 3.
        std::ranges::sort(words);
        EXPECT_EQ(std::ranges::adjacent_find(words), words.end()) << number;
    }
}

// Each level has its plan, whatever the skeleton, and it fits on the level's floor.
TEST_F(WeekChallengeServiceTest, EveryLevelHasItsFloor) {
    GameStatsManager::Load(1);
    GameManager::Instance()->SetIsLoadingLevel(true);
    // From the scene of a plan to the floor it is built on. A scene that is not listed makes at()
    // throw, which fails the test.
    const std::map<std::string, std::string> floors = {
        {"tt_castle", "Base_Castle"}, {"tt5", "Base_Tombrel"}, {"tt_mines", "Base_Mines"}};
    for (const int level : {1, 2, 3, 10}) {
        GameEntry::DataCenter()->CurWeekChallengeDifficultyLevel = level;
        const auto [path, scene] = service->GetWeekChallengeFlowPath(level);
        Dungeon* floor = DungeonDatabase::GetOrLoadByName(floors.at(scene));
        GameManager::Instance()->CurrentlyGeneratingDungeonPrefab = floor;
        for (const char skeleton : {'0', '1', '2'}) {
            // The last character of the path is the skeleton. It is replaced by each of the three
            // in turn, so the result does not hang on the one that the service picked.
            const std::string flow = path.substr(0, path.size() - 1) + skeleton;
            ASSERT_TRUE(FlowDatabase::GetOrLoadByName(flow)) << flow;
            // Makes 4 levels x 3 skeletons x 3 seeds = 36 layouts, each from a new generator that
            // gets its flow before it generates.
            for (int seed = 1; seed <= 3; ++seed) {
                auto generator = New<LoopDungeonGenerator>(floor, seed, true);
                generator->AssignFlow(FlowDatabase::GetOrLoadByName(flow));
                EXPECT_TRUE(generator->GenerateDungeonLayout()) << flow << " " << seed;
            }
        }
    }
}

// The last pages of the book say so.
TEST(WeekChallengePageTest, APassedLevelCountsAndOpensTheNext) {
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    GameObject::Instantiate(Resources::Load<GameObject>("GameEntry"));
    RunFrames(5);
    PlayerService* player = PlayerService::Instnace();
    player->UpdateSelfPlayerFromSDK("me", "Me", "");
    GameEntry::ServerConfig()->StartRoutine(GameEntry::ServerConfig(),
                                            GameEntry::ServerConfig()->DownloadServerConfig());
    RunFrames(5);
    DataCenterComponent* center = GameEntry::DataCenter();
    center->SetNetGameMode(NetGameModeEnum::WeekChallenge);
    center->CurWeekChallengeDifficultyLevel = 3;
    // Has to be set before the book opens, as the book tells from it whether the level counts as
    // passed.
    center->IsPassLevel = true;
    DezavazovivController::Instance()->OpenDezavazoviv(true, true);
    // Gives the book time to reach its last pages, where the passed level is recorded.
    RunFrames(120);
    EXPECT_EQ(player->WeekChallengePassMaxLevel(), 3) << "its boxes can be opened";
    // The passed level 3 is recorded as the highest, and the player's own level moves on to 3 + 1
    // = 4.
    EXPECT_EQ(player->GetSelfPlayerWeekChallengeLevel(), 4);
    center->SetNetGameMode(NetGameModeEnum::SingleStory);
    center->IsPassLevel = false;
    PlayerService::m_SelfDetailData = nullptr;
}
