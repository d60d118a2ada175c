/*
 * Takes the hunts from their start through kills and loading to the reward, and checks that their
 * prey never includes companions. Progress lives in the shared statistics, so both tests reset
 * them first and only then take a reference to the hunt. TriggerNextQuest has to run before kills
 * can count.
 */
#include "world/quests/MonsterHunt.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/AIActor.h"
#include "engine/content/Pack.h"
#include "items/allies/CompanionController.h"
#include "run/EnemyDatabase.h"
#include "run/GameStatsManager.h"

TEST(MonsterHuntProgressTest, CountsKillsUntilTheHuntIsDone) {
    GameStatsManager::DANGEROUS_ResetAllStats();
    auto* stats = GameStatsManager::Instance();
    MonsterHuntProgress& hunt = *stats->huntProgress;
    AIActor* prey = EnemyDatabase::GetOrLoadByName("Wick");
    // No hunt is on yet, so this kill has nothing to count for.
    hunt.ProcessKill(prey);
    EXPECT_EQ(hunt.TriggerNextQuest(), 0);
    int required = hunt.ActiveQuest->NumberKillsRequired;
    hunt.ProcessKill(LoadTemplate("components: [AIActor]")->GetComponent<AIActor>());
    hunt.ProcessStatuesKill();
    // Starts at 1 and so stops one kill short: of 20 it makes 19. Had the stranger or the statues
    // above counted, the hunt would be complete.
    for (int i = 1; i < required; ++i) hunt.ProcessKill(prey);
    EXPECT_FALSE(hunt.IsQuestComplete());

    hunt.ActiveQuest = nullptr;  // as it is read from a file
    // Finds the quest again by its number, and keeps the kills made so far.
    hunt.OnLoaded();
    // One kill was still open, so two of these are too many and must not raise the count above
    // what is required.
    for (int i = 0; i < 3; ++i) hunt.ProcessKill(prey);
    EXPECT_TRUE(hunt.IsQuestComplete());
    EXPECT_EQ(hunt.CurrentActiveMonsterHuntProgress, required);

    EXPECT_FALSE(stats->GetFlag(TombrelFlags::DOZAZA_REWARD_SLING));
    EXPECT_EQ(hunt.TriggerNextQuest(), 5);
    EXPECT_TRUE(stats->GetFlag(TombrelFlags::DOZAZA_REWARD_SLING));
    EXPECT_EQ(hunt.CurrentActiveMonsterHuntProgress, 0);

    // No quest has this number, so loading has to fall back to having none.
    hunt.CurrentActiveMonsterHuntID = 99;
    hunt.OnLoaded();
    EXPECT_EQ(hunt.CurrentActiveMonsterHuntID, -1);
    EXPECT_FALSE(hunt.ActiveQuest);
}

TEST(MonsterHuntProgressTest, NeverAsksForThoseWhoHelpHeroes) {
    GameStatsManager::DANGEROUS_ResetAllStats();
    auto* stats = GameStatsManager::Instance();
    MonsterHuntProgress& hunt = *stats->huntProgress;
    while (!stats->GetFlag(TombrelFlags::DOZAZA_MONSTERHUNT_14_COMPLETE)) {
        hunt.TriggerNextQuest();
        for (const std::string& guid : hunt.ActiveQuest->ValidTargetMonsterGuids) {
            const AIActor* prey = EnemyDatabase::GetOrLoadByGuid(guid);
            ASSERT_TRUE(prey) << guid;
            EXPECT_FALSE(prey->GetComponent<CompanionController>()) << prey->Name();
        }
        // Marks the hunt as done without its kills, so that the next call moves on. Without this
        // the loop would not end.
        stats->SetFlag(hunt.ActiveQuest->QuestFlag, true);
    }
}
