#include <gtest/gtest.h>

#include "Conversation.h"
#include "dungeon/Dungeon.h"
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "engine/scene/GameObject.h"
#include "items/PickupObject.h"
#include "items/loot/LootEngine.h"
#include "player/PlayerConsumables.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/TombrelFlags.h"
#include "world/quests/MonsterHunt.h"

// Those who want something from the player, and what they give for it.
namespace {
using enum TombrelFlags;

class AskersTest : public testing::Test {
protected:
    AskersTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(5);
        hero = GameManager::Instance()->PrimaryPlayer();
    }
    static bool IsSet(TombrelFlags flag) { return GameStatsManager::Instance()->GetFlag(flag); }
    static void Set(TombrelFlags flag, bool value = true) { GameStatsManager::Instance()->SetFlag(flag, value); }
    void Give(int id) {
        LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(id)->gameObject(), hero);
        RunFrames(2);
    }
    TalkDoerLite* Place(const char* who) {
        GameObject* asker = GameObject::Instantiate(OrvikResources::Load(who));
        asker->transform()->SetPosition(hero->transform()->Position() + Vector3(0, 1.5f, 0));
        RunFrames(5);
        return asker->GetComponent<TalkDoerLite>();
    }
    void Talk(TalkDoerLite* asker) { Converse(asker, hero); }

    Ref<PlayerController> hero;
};
}  // namespace

TEST_F(AskersTest, TheBlacksmithMakesTheBulletOfFourParts) {
    enum : int { kPowder = 1138, kPrimer = 1227, kSlug, kShell, kBullet };
    for (TombrelFlags flag : {BLACKSMITH_ELEMENT1, BLACKSMITH_ELEMENT2, BLACKSMITH_ELEMENT3, BLACKSMITH_ELEMENT4,
                              BLACKSMITH_BULLET_COMPLETE})
        Set(flag, false);
    TalkDoerLite* smith = Place("Props/Blacksmith");
    for (int part : {kPrimer, kPowder, kSlug}) Give(part);
    Talk(smith);
    EXPECT_TRUE(IsSet(BLACKSMITH_ELEMENT1) && IsSet(BLACKSMITH_ELEMENT2) && IsSet(BLACKSMITH_ELEMENT3));
    EXPECT_FALSE(hero->HasPickupID(kPrimer) || hero->HasPickupID(kPowder) || hero->HasPickupID(kSlug));
    EXPECT_FALSE(hero->HasPickupID(kBullet));

    Give(kShell);
    Talk(smith);
    EXPECT_TRUE(IsSet(BLACKSMITH_BULLET_COMPLETE));
    EXPECT_TRUE(hero->HasPickupID(kBullet) && hero->PastAccessible);
}

TEST_F(AskersTest, TheGuideDigsForAThingCoinsAndAKey) {
    constexpr int kRemoteMine = 1703;
    GameManager::Instance()->Dungeon()->tileIndices.tilesetId = GlobalDungeonDataValidTilesets::TOMBREL;
    Set(SHERPA_READY_FOR_UNLOCKS);
    for (TombrelFlags flag : {SHERPA_UNLOCK1_COMPLETE, SHERPA_UNLOCK1_ELEMENT1, SHERPA_UNLOCK1_ELEMENT2})
        Set(flag, false);
    TalkDoerLite* guide = Place("Props/Guide");
    hero->carriedConsumables.SetCurrency(70);
    hero->carriedConsumables.SetDuzEvudirs(1);
    Talk(guide);
    EXPECT_FALSE(IsSet(SHERPA_UNLOCK1_ELEMENT1));

    Give(kRemoteMine);
    Talk(guide);
    EXPECT_TRUE(IsSet(SHERPA_UNLOCK1_COMPLETE));
    EXPECT_FALSE(hero->HasPickupID(kRemoteMine));
    EXPECT_EQ(hero->carriedConsumables.Currency(), 20);
    EXPECT_EQ(hero->carriedConsumables.DuzEvudirs(), 0);
}

TEST_F(AskersTest, TheHuntressPaysForEachHunt) {
    MonsterHuntProgress* hunt = GameStatsManager::Instance()->huntProgress;
    Set(DOZAZA_MONSTERHUNT_01_COMPLETE, false);
    TalkDoerLite* huntress = Place("Props/Dozaza");
    Talk(huntress);
    ASSERT_TRUE(hunt->ActiveQuest);
    Ref<MonsterHuntQuest> first = hunt->ActiveQuest;
    while (!hunt->IsQuestComplete()) hunt->ForceIncrementKillCount();
    Talk(huntress);
    EXPECT_TRUE(IsSet(DOZAZA_REWARD_SLING));
    EXPECT_NE(hunt->ActiveQuest, first);
}
