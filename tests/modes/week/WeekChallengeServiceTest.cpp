/*
 * Tests the weekly challenge's service, its rewards, its calendar and some of its words in the
 * running game. The service tests start from a bare game manager with loaded stats, while the hall
 * tests have a level with a hero in it; both begin the week in their constructors and share one
 * teardown. A hall test for a word writes it into the server config, sets the level, lets frames
 * run and reads health, stats or goop. Singletons carry the state between these steps, so the
 * order of the calls matters.
 */
#include "modes/week/WeekChallengeService.h"
#include "online/WeekRewards.h"

#include <gtest/gtest.h>

#include <set>

#include "../../TestMain.h"
#include "BeginWeek.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "app/GameEntry.h"
#include "cloud/ChallengeWeek.h"
#include "cloud/WordChallengeWordType.h"
#include "combat/modifiers/OnGunDamagedModifier.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/flow/DungeonFlow.h"
#include "dungeon/flow/LoopDungeonGenerator.h"
#include "items/PickupObject.h"
#include "items/active/PlayerItem.h"
#include "items/loot/LootEngine.h"
#include "modes/week/WordChallengeServerConfig.h"
#include "net/PlayerService.h"
#include "online/ShopService.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/CharacterSpecificTombrelFlags.h"
#include "run/DataCenterComponent.h"
#include "run/DungeonDatabase.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/ResourceManager.h"
#include "run/SaveManager.h"
#include "run/TombrelFlags.h"
#include "ui/DezavazovivController.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

namespace {
// Takes back what outlives a test. The mode and the static details of the player would otherwise
// reach the next test, which would then start inside the challenge with somebody logged in.
struct WeekTest : testing::Test {
    ~WeekTest() override {
        GameEntry::DataCenter()->SetNetGameMode(NetGameModeEnum::SingleStory);
        PlayerService::m_SelfDetailData = nullptr;
    }
};

// The two singletons are fetched by member initializers, so before the constructor's body creates
// the game manager and the game entry. They have to be obtainable without either.
struct WeekChallengeServiceTest : WeekTest {
    WeekChallengeService* service = WeekChallengeService::Instnace();
    WeekRewards* rewards = WeekRewards::Instnace();

    WeekChallengeServiceTest() {
        GameObject::Create("Game manager")->AddComponent<GameManager>();
        GameStatsManager::Load(1);
        BeginWeek();
    }
};

// The level is there before the week begins, so a test puts its word into the config while the
// hero already stands in the room.
struct WeekInAHallTest : WeekTest {
    WeekInAHallTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        BeginWeek();
    }
};
}  // namespace

TEST_F(WeekChallengeServiceTest, LevelsOpenTheWords) {
    const std::vector<int> words = service->GetCurWeekWordList();
    ASSERT_EQ(words.size(), 4u);
    // The keys are levels, the values how many words from the front of the list hold. At level 4
    // the count is 2, so words 0 and 1 are valid, 2 and 3 are not. Levels 3 and 4, and 9 and 10,
    // stand on the two sides of a step.
    const std::map<int, size_t> opened = {{1, 1}, {3, 1}, {4, 2}, {7, 3}, {9, 3}, {10, 4}};
    for (const auto& [level, count] : opened) {
        GameEntry::DataCenter()->CurWeekChallengeDifficultyLevel = level;
        for (size_t i = 0; i < words.size(); ++i) {
            const auto word = static_cast<WordChallengeWordType>(words[i]);
            EXPECT_EQ(service->IsWordTypeValid(word), i < count) << "level " << level;
            service->GetSingleWordConfig(word);  // logs an error when the content lacks it
        }
    }
    // The level is still 10 from the last round of the loop, where all four words held. The first
    // word must fail now because of the mode alone.
    GameEntry::DataCenter()->SetNetGameMode(NetGameModeEnum::SingleStory);
    EXPECT_FALSE(service->IsWordTypeValid(static_cast<WordChallengeWordType>(words[0])));
}

TEST_F(WeekChallengeServiceTest, EveryWordThatComesIsReady) {
    // Weeks share words, and the set keeps one of each, so a word is checked once however many of
    // the sixty weeks have it.
    std::set<int> words;
    for (int number = 0; number < 60; ++number)
        for (int word : ChallengeWeek{number}.Words()) words.insert(word);
    for (int word : words) {
        service->GetSingleWordConfig(static_cast<WordChallengeWordType>(word));
        EXPECT_TRUE(ResourceManager::GetPlayerSkinUISprite(Format("ChallengeBuff_{0}", word))) << word;
    }
    for (int gun : {520, 540}) {  // that two of them hand out
        // A gun that is missing from the database fails the expectation by the short circuit
        // below, without a null pointer being followed.
        const PickupObject* pickup = PickupObjectDatabase::GetById(gun);
        EXPECT_TRUE(pickup && pickup->GetComponent<OnGunDamagedModifier>()) << gun;
    }
}

TEST_F(WeekChallengeServiceTest, ANewWeekBeginsWithTheFirstLevel) {
    PlayerService* player = PlayerService::Instnace();
    // Init comes last, so that it finds the account and the stats it has to work with.
    const auto logIn = [&](const char* account) {
        player->UpdateSelfPlayerFromSDK(account, account, "");
        GameStatsManager::Load(1);
        rewards->Init();
    };
    logIn("me");
    EXPECT_EQ(player->GetSelfPlayerWeekChallengeLevel(), 1);
    rewards->PassWeekChallengeLevel();
    EXPECT_EQ(player->GetSelfPlayerWeekChallengeLevel(), 2);
    // The box is opened in memory only, so the state has to be saved by hand to be there when this
    // account returns after another one.
    rewards->Rewards().rewardStateList[0] = UIWeekChallengeBoxState::Open;
    rewards->SaveChallengeRewardState();
    rewards->Init();  // the same week
    EXPECT_EQ(player->GetSelfPlayerWeekChallengeLevel(), 2);
    EXPECT_EQ(rewards->Rewards().rewardStateList[0], UIWeekChallengeBoxState::Open);

    logIn("another");
    EXPECT_EQ(rewards->Rewards().rewardStateList[0], UIWeekChallengeBoxState::Close);
    logIn("me");  // without an online service, which knows the level
    // The level 2 reached above is gone, because a login starts at 1 here, while the open box
    // comes back from the save.
    EXPECT_EQ(player->GetSelfPlayerWeekChallengeLevel(), 1);
    EXPECT_EQ(rewards->Rewards().rewardStateList[0], UIWeekChallengeBoxState::Open);

    // The order of the pairs matters. Slot B has never had a box opened, and going back to A has
    // to bring the open one again. The stats are loaded after each change, because they belong to
    // the slot.
    for (const auto& [slot, state] : {std::pair(SaveManager::SaveSlot::B, UIWeekChallengeBoxState::Close),
                                      std::pair(SaveManager::SaveSlot::A, UIWeekChallengeBoxState::Open)}) {
        SaveManager::ChangeSlot(slot);
        GameStatsManager::Load(1);
        EXPECT_EQ(rewards->Rewards().rewardStateList[0], state) << "each save has its own, also without a login";
    }

    // An end time of 1000 lies far in the past, so Init takes the record for that of an older week
    // and closes the box that was open until now.
    rewards->Rewards().recordWeekChallengeInfoEndtime = "1000";
    rewards->SaveChallengeRewardState();
    rewards->Init();
    EXPECT_EQ(player->GetSelfPlayerWeekChallengeLevel(), 1);
    EXPECT_EQ(rewards->Rewards().rewardStateList[0], UIWeekChallengeBoxState::Close);
}

TEST(ChallengeWeekTest, BeginsOnMondays) {
    // A day is 86,400,000 milliseconds. The LL keeps the product below in 64 bits: 20451 days are
    // 1,766,966,400,000 milliseconds, far beyond 32 bits.
    constexpr int64_t kDay = 24 * 3600 * 1000LL;
    constexpr int64_t kMonday = 20451 * kDay;  // 29 December 2025
    const ChallengeWeek week = ChallengeWeek::At(kMonday);
    EXPECT_EQ(week.start, kMonday);
    // The last day is given by its beginning: Monday plus six days is the midnight at which Sunday
    // starts, not the end of the week.
    EXPECT_EQ(week.lastDay, kMonday + 6 * kDay);
    // A week includes its first millisecond and excludes the first of the next one. Seven days
    // less one millisecond is still this week, and one millisecond before Monday is the week
    // before.
    EXPECT_EQ(ChallengeWeek::At(kMonday + 7 * kDay - 1).number, week.number);
    EXPECT_EQ(ChallengeWeek::At(kMonday - 1).number, week.number - 1);
    for (int number = 0; number < 60; ++number) {
        std::vector<int> words = ChallengeWeek{number}.Words();
        // Sorting puts equal words side by side, so adjacent_find sees any word that a week has
        // twice.
        std::ranges::sort(words);
        EXPECT_EQ(std::ranges::adjacent_find(words), words.end()) << number;
    }
}

// Each level has its plan, whatever the skeleton, and it fits on the level's floor.
TEST_F(WeekChallengeServiceTest, EveryLevelHasItsFloor) {
    GameStatsManager::Load(1);
    // The game itself loads nothing here, so the state of a load is made by hand: this flag, and
    // the prefab that is being generated below.
    GameManager::Instance()->SetIsLoadingLevel(true);
    // Leads from the scene that the service names to the floor's prefab. A scene that isn't listed
    // makes at() throw, which fails the test.
    const std::map<std::string, std::string> floors = {
        {"tt_castle", "Base_Castle"}, {"tt5", "Base_Tombrel"}, {"tt_mines", "Base_Mines"}};
    for (const int level : {1, 2, 3, 10}) {
        GameEntry::DataCenter()->CurWeekChallengeDifficultyLevel = level;
        const auto [path, scene] = service->GetWeekChallengeFlowPath(level);
        Dungeon* floor = DungeonDatabase::GetOrLoadByName(floors.at(scene));
        GameManager::Instance()->CurrentlyGeneratingDungeonPrefab = floor;
        for (const char skeleton : {'0', '1', '2'}) {
            // The last character of the path is the skeleton. It is replaced so that all three are
            // tried, not just the one the service has picked: a path that ends in 1 is also tested
            // with 0 and 2.
            const std::string flow = path.substr(0, path.size() - 1) + skeleton;
            ASSERT_TRUE(FlowDatabase::GetOrLoadByName(flow)) << flow;
            for (int seed = 1; seed <= 3; ++seed) {
                auto generator = New<LoopDungeonGenerator>(floor, seed, true);
                generator->AssignFlow(FlowDatabase::GetOrLoadByName(flow));
                EXPECT_TRUE(generator->GenerateDungeonLayout()) << flow << " " << seed;
            }
        }
    }
}

TEST_F(WeekInAHallTest, PatienceMakesTheNextShotHitHarder) {
    // At level 1 only the first word of the group holds, so the word under test goes into slot 0
    // and the others stay without effect. The tests below do the same.
    GameEntry::ServerConfig()->WordChallengeServerConfig()->UseWordGroup.at(0) =
        static_cast<int>(WordChallengeWordType::忍者无敌);
    GameEntry::DataCenter()->CurWeekChallengeDifficultyLevel = 1;
    PlayerController* hero = GameManager::Instance()->PrimaryPlayer();
    auto damage = [&] { return hero->stats->GetStatValue(PlayerStatsStatType::Damage); };
    hero->forceFire = hero->forceFireDown = true;
    RunFrames(60);
    EXPECT_EQ(damage(), 1);
    hero->forceFire = hero->forceFireDown = false;
    // Four seconds without a shot, at sixty frames a second, raise the damage from 1 to 2.5. The
    // first shot afterwards spends it, so three frames of fire are enough to see 1 again.
    RunFrames(240);
    EXPECT_EQ(damage(), 2.5f);
    hero->forceFire = hero->forceFireDown = true;
    RunFrames(3);
    EXPECT_EQ(damage(), 1);
}

// And the ration saves also him who would die of its price.
TEST_F(WeekInAHallTest, OnlyAUseThatHelpsCostsBlood) {
    GameEntry::ServerConfig()->WordChallengeServerConfig()->UseWordGroup.at(0) =
        static_cast<int>(WordChallengeWordType::鲜血道具);
    GameEntry::DataCenter()->CurWeekChallengeDifficultyLevel = 1;
    PlayerController* hero = GameManager::Instance()->PrimaryPlayer();
    HealthHaver* health = hero->healthHaver();
    const auto give = [&](const char* item) {
        LootEngine::GivePrefabToPlayer(OrvikResources::Load(item), hero);
        RunFrames(2);
    };
    give("Items/Hourglass");
    hero->UseItem();
    RunFrames(420);
    EXPECT_EQ(health->GetCurrentHealth(), health->GetMaxHealth() - 0.5f);
    // The first use has cost 0.5. This one does nothing, so it must not cost another 0.5.
    hero->UseItem();  // while it recharges
    RunFrames(2);
    EXPECT_EQ(health->GetCurrentHealth(), health->GetMaxHealth() - 0.5f);

    // Without the hourglass the ration is his only active item, so an empty list at the end proves
    // that it was used up.
    hero->RemoveAllActiveItems();
    give("Items/Ration");
    // He has exactly the 0.5 that a use costs, and the hit of 1 is more than he has. The ration
    // has to save him from the hit and its own price must not kill him.
    health->ForceSetCurrentHealth(0.5f);
    health->ApplyDamage(1, {}, "test", CoreDamageTypes::None, DamageCategory::Unstoppable, true);
    RunFrames(2);
    EXPECT_TRUE(health->IsAlive());
    EXPECT_TRUE(hero->activeItems.empty());
}

TEST_F(WeekInAHallTest, TheDeadBurn) {
    GameEntry::ServerConfig()->WordChallengeServerConfig()->UseWordGroup.at(0) =
        static_cast<int>(WordChallengeWordType::死亡燃烧);
    GameEntry::DataCenter()->CurWeekChallengeDifficultyLevel = 1;
    RoomHandler* room = GameManager::Instance()->Dungeon()->data->Entrance;
    AIActor* enemy =
        AIActor::Spawn(OrvikResources::Load("Enemies/Wick")->GetComponent<AIActor>(), IntVector2(12, 6), room, true);
    RunFrames(60);
    // The map is static, so it is checked to be empty while the foe lives. Whatever is in it later
    // comes from the death.
    EXPECT_TRUE(DeadlyDeadlyGoopManager::allGoopPositionMap.IsEmpty());
    enemy->healthHaver()->ApplyDamage(1000, {1, 0}, "test");
    RunFrames(60);
    EXPECT_FALSE(DeadlyDeadlyGoopManager::allGoopPositionMap.IsEmpty());
}

TEST_F(WeekInAHallTest, TheBlankOfAWoundIsFree) {
    GameEntry::ServerConfig()->WordChallengeServerConfig()->UseWordGroup.at(0) =
        static_cast<int>(WordChallengeWordType::献血空响);
    GameEntry::DataCenter()->CurWeekChallengeDifficultyLevel = 1;
    PlayerController* hero = GameManager::Instance()->PrimaryPlayer();
    HealthHaver& health = *hero->healthHaver();
    const float before = health.GetCurrentHealth();
    // The hit takes one piece of armor, 3 to 2, and leaves the health alone. Had the blank that
    // follows a wound its price, the armor would be 1. His own blank then takes that price from
    // the armor, 2 to 1.
    health.SetArmor(3);
    health.ApplyDamage(0.5f, {}, "test");
    EXPECT_EQ(health.Armor(), 2);
    EXPECT_EQ(health.GetCurrentHealth(), before);
    RunFrames(120);
    hero->SetBlanks(1);
    hero->DoConsumableBlank();
    EXPECT_EQ(health.Armor(), 1) << "his own one has its price";
}

TEST_F(WeekInAHallTest, FoesMakeTheirEntranceWhenTheyAwake) {
    GameEntry::ServerConfig()->WordChallengeServerConfig()->UseWordGroup.at(0) =
        static_cast<int>(WordChallengeWordType::霸气登场);
    GameEntry::DataCenter()->CurWeekChallengeDifficultyLevel = 1;
    RoomHandler* room = GameManager::Instance()->Dungeon()->data->Entrance;
    AIActor* enemy = AIActor::Spawn(OrvikResources::Load("Enemies/Wick")->GetComponent<AIActor>(), IntVector2(12, 6),
                                    room, true, AIActor::AwakenAnimationType::Default, false);
    RunFrames(180);
    // The entrance starts with the engagement. It is forced only when the foe hasn't noticed the
    // hero by itself, so that it doesn't start twice.
    if (!enemy->HasBeenEngaged()) enemy->OnEngaged();
    RunFrames(2);
    EXPECT_TRUE(enemy->healthHaver()->PreventAllDamage);
    RunFrames(120);
    EXPECT_FALSE(enemy->healthHaver()->PreventAllDamage);
}

TEST_F(WeekChallengeServiceTest, FragmentsOfALookThatHeHasAreDiamonds) {
    GameStatsManager::Load(1);
    // Looks for the first level whose reward isn't diamonds. A level may have no reward, hence the
    // check for null before the id is read. The search ends at 10, so the assertion catches a week
    // that has only diamonds.
    int level = 1;
    while (level < 10 && !(rewards->RewardOf(level) && rewards->RewardOf(level)->id != RewardIdType::Diamond)) ++level;
    const WeekReward fragments = *rewards->RewardOf(level);
    ASSERT_NE(fragments.id, RewardIdType::Diamond);
    // The id of such a reward is also the key of a row in the shop, which tells whose look it is.
    const auto hero = static_cast<PlayableCharacters>(ShopService::SkinRow(static_cast<int>(fragments.id))->ForRole);
    GameStatsManager* account = GameStatsManager::Instance();
    // Both flags are set before the reward is handed out, so that the look counts as one he has.
    account->SetCharacterSpecificFlag(hero, CharacterSpecificTombrelFlags::KILLED_PAST, true);
    account->SetFlag(TombrelFlags::ZORUVEZADE_PAST_KILLED, true);
    const int before = account->Diamond();
    rewards->HandOutRewardOf(level);
    // A fragment has to bring more than one diamond: for 10 fragments, a gain of 10 would still
    // fail.
    EXPECT_GT(account->Diamond(), before + fragments.count);
    const int after = account->Diamond();
    rewards->HandOutRewardOf(level);
    EXPECT_EQ(account->Diamond(), after) << "once a week";
}

// The last pages of the book say so.
TEST_F(WeekInAHallTest, APassedLevelCountsAndOpensTheNext) {
    PlayerService* player = PlayerService::Instnace();
    DataCenterComponent* center = GameEntry::DataCenter();
    // The passed level is set up by hand; opening the book then has to do the counting, which the
    // frames below give it time for.
    center->CurWeekChallengeDifficultyLevel = 3;
    center->IsPassLevel = true;
    DezavazovivController::Instance()->OpenDezavazoviv(true, true);
    RunFrames(120);
    EXPECT_EQ(player->WeekChallengePassMaxLevel(), 3) << "its boxes can be opened";
    EXPECT_EQ(player->GetSelfPlayerWeekChallengeLevel(), 4);
    WeekChallengeService* service = WeekChallengeService::Instnace();
    // Two levels differ on purpose here: the player is at 4 already, but the floor he stands on
    // keeps 3 until the passed level is forgotten.
    EXPECT_EQ(service->LevelOfFloor(), 3) << "the next level's words wait for its floor";
    EXPECT_TRUE(WeekRewards::Instnace()->IsHandedOut(3));
    service->ForgetPassedLevel();
    EXPECT_EQ(service->LevelOfFloor(), 4);
    // The teardown doesn't touch this flag, so the test takes it back itself.
    center->IsPassLevel = false;
}
