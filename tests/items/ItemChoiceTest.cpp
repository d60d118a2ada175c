/*
 * Checks how rewards are picked: by quality, by weight, by what the player already has, and by
 * what a seeded run has promised. The fixture starts a level for a real player and RewardManager
 * but gives each test an empty loot table, so that Choose can draw only what Add has put in. Where
 * chance is involved, a test either makes one result nearly certain or counts many draws and
 * allows for some spread.
 */
#include "items/loot/ItemChoice.h"

#include <gtest/gtest.h>

#include <map>

#include "../TestMain.h"
#include "combat/guns/Gun.h"
#include "engine/math/Random.h"
#include "items/MarkerItems.h"
#include "items/loot/FloorRewardManifest.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/LootData.h"
#include "items/loot/LootModData.h"
#include "items/loot/MagnificenceConstants.h"
#include "items/loot/RewardManager.h"
#include "items/synergies/AdvancedSynergyDatabase.h"
#include "items/synergies/AdvancedSynergyEntry.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/StaticReferenceManager.h"

namespace {
using enum PickupObjectItemQuality;

class ItemChoiceTest : public testing::Test {
protected:
    void SetUp() override {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames();
        player = GameManager::Instance()->PrimaryPlayer();
        rewards = GameManager::Instance()->RewardManager();
        table = New<GenericLootTable>();
    }

    // Makes a bare item with just a quality and an id, and returns the object so that a test can
    // compare it with the one chosen. It is made inactive before the component is added, so the
    // item does not start to act in the level.
    GameObject* Add(PickupObjectItemQuality quality, int id, float weight = 1) {
        GameObject* object = GameObject::Create("Item");
        object->SetActive(false);
        auto* item = object->AddComponent<PassiveItem>();
        item->quality = quality;
        item->PickupObjectId = id;
        WeightedGameObject entry;
        entry.rawGameObject = object;
        entry.weight = weight;
        table->defaultItemDrops.Add(entry);
        return object;
    }
    GameObject* Choose(PickupObjectItemQuality quality, const std::vector<Ref<GameObject>>& excluded = {}) {
        return rewards->GetItemForPlayer(player, table, quality, excluded);
    }

    Ref<PlayerController> player;
    Ref<RewardManager> rewards;
    Ref<GenericLootTable> table;
};

TEST_F(ItemChoiceTest, TakesALowerQualityWhenThereIsNone) {
    GameObject* good = Add(B, 9001);
    // The search goes down from S to the B item but never up, which is why C finds nothing.
    EXPECT_EQ(Choose(S), good);
    EXPECT_EQ(Choose(C), nullptr);
    EXPECT_EQ(Choose(COMMON), nullptr);
    EXPECT_EQ(Choose(S, {good}), nullptr);
    GameObject* poor = Add(D, 9002);
    // D is the only thing low enough for COMMON and C. S would still prefer B and comes down to D
    // only when B is excluded.
    EXPECT_EQ(Choose(COMMON), poor);
    EXPECT_EQ(Choose(C), poor);
    EXPECT_EQ(Choose(S, {good}), poor);
}

TEST_F(ItemChoiceTest, WeighsWhatThePlayerHas) {
    GameObject* first = Add(C, 9001, 0.001f);
    Add(C, 9002);
    auto mod = New<LootModData>();
    mod->AssociatedPickupId = 9001;
    // Turns the tiny weight of 0.001 into a million against 1, so the other item practically never
    // wins.
    mod->DropRateMultiplier = 1e9f;
    player->lootModData->push_back(mod);
    EXPECT_EQ(Choose(C), first);

    first->GetComponent<PickupObject>()->ItemRespectsHeartMagnificence = true;
    EXPECT_EQ(Choose(A), first);  // hearts come at all middle qualities
    RewardManager::AdditionalHeartTierMagnificence = 3;
    mod->DropRateMultiplier = 1e4f;
    int hearts = 0;
    for (int i = 0; i < 400; ++i) hearts += Choose(C) == first;
    // Both items weigh 1, so half of 400 draws are expected. Chance spreads that by about 10,
    // which makes 50 a wide margin.
    EXPECT_NEAR(hearts, 200, 50);  // 0.001 * 10000 * 0.1, as much as the other one
    // This value is static and would otherwise reach into the tests that follow.
    RewardManager::AdditionalHeartTierMagnificence = 0;
}

TEST_F(ItemChoiceTest, DrawsChestsWithOneGunAtMost) {
    LootData loot;
    loot.lootTable = rewards->GunsLootTable;
    // Two gun tables and one of items, but only two things come out: the second gun is passed
    // over. The item still has quality S, so each quality stays with its own table.
    loot.overrideItemLootTables = {rewards->GunsLootTable, rewards->GunsLootTable, rewards->ItemsLootTable};
    loot.overrideItemQualities = {B, B, S};
    loot.canDropMultipleItems = true;
    loot.multipleItemDropChances.elements = {{.value = 3, .weight = 1}};
    std::vector<Ref<PickupObject>> items = loot.GetItemsForPlayer(player);
    ASSERT_EQ(items.size(), 2);
    EXPECT_TRUE(Is<Gun>(items[0]));
    EXPECT_EQ(items[0]->quality, B);
    EXPECT_EQ(items[1]->quality, S);
}

TEST_F(ItemChoiceTest, MakesGoodThingsRarerWithMagnificence) {
    // Writing out the first pair gives the list its type, so the others can be plain braces.
    for (auto [magnificence, kept] : {std::pair(0.0f, 1000), {1.0f, 200}, {3.0f, 14}}) {
        std::map<PickupObjectItemQuality, int> drawn;
        for (int i = 0; i < 1000; ++i)
            ++drawn[MagnificenceConstants::ModifyQualityByMagnificence(A, magnificence, 0, 1, 3)];
        EXPECT_NEAR(drawn[A], kept, 40);
        EXPECT_EQ(drawn[D], 0);
        // Three quarters of those that lose quality A become B: with 200 kept, 800 fall and 600 of
        // them are B.
        EXPECT_NEAR(drawn[B], 0.75f * static_cast<float>(1000 - kept), 60);
    }
}

TEST_F(ItemChoiceTest, PromisesRewardsOfSeededRuns) {
    RewardManifest::Initialize(rewards);
    ASSERT_EQ(rewards->SeededRunManifests.Count(), 16);
    FloorRewardManifest* manifest = rewards->SeededRunManifests[GlobalDungeonDataValidTilesets::CASTLEVREL];
    // Must hold before the first entry is read.
    ASSERT_FALSE(manifest->PregeneratedBossRewardsGunsOnly.empty());
    PickupObject* gun = manifest->PregeneratedBossRewardsGunsOnly[0];
    EXPECT_TRUE(Is<Gun>(gun));
    EXPECT_TRUE(rewards->IsItemInSeededManifests(gun));
    EXPECT_FALSE(rewards->IsItemInSeededManifests(Add(C, 9001)->GetComponent<PickupObject>()));
    manifest->PregeneratedBossRewardsGunsOnly.assign(5, gun);
    // Of six calls the first four give the gun and the last two give null, so a list that has run
    // out is not started again.
    for (int i = 0; i < 6; ++i) EXPECT_EQ(manifest->GetNextBossReward(true), i < 4 ? gun : nullptr);
    // The manifests belong to the shared RewardManager and would still be there for later tests.
    RewardManifest::ClearManifest(rewards);
}

// Gun 80 is in hand from the beginning.
TEST_F(ItemChoiceTest, FindsSynergies) {
    struct Case {
        const char* what;
        std::vector<int> guns, items, otherGuns, otherItems;
        // An extraId of -1 adds nothing; another number is treated as if the player had that thing
        // too.
        int required = 2, extraId = -1;
        bool plain = false, withCompletion = false;
    };
    // The last two columns are the answers without and with a SynergyCompletionItem. It stands in
    // for more than one missing thing, as the case of three shows with only gun 80 held, but it
    // does not help when none of the guns named is there.
    const Case cases[] = {
        {"one thing alone", {80}, {}, {}, {}, 1, -1, false, true},
        {"a missing gun", {80, 81}, {}, {}, {}, 2, -1, false, true},
        {"the missing gun", {80, 81}, {}, {}, {}, 2, 81, true, true},
        {"no gun of two", {81, 82}, {}, {}, {}, 2, -1, false, false},
        {"a gun and one of some items", {80}, {}, {}, {901, 902}, 2, 902, true, true},
        {"a gun and three things", {80}, {}, {}, {901, 902}, 3, -1, false, true},
        {"a missing item with any gun", {}, {901}, {81, 80}, {}, 2, -1, false, true},
        {"a missing item without a gun", {}, {901}, {81, 82}, {}, 2, -1, false, false},
    };
    // One entry serves all cases, so the lambda sets every list and number anew and nothing is
    // left from the case before.
    auto entry = New<AdvancedSynergyEntry>();
    auto isAvailable = [&](const Case& test) {
        entry->MandatoryGunIDs = test.guns;
        entry->MandatoryItemIDs = test.items;
        entry->OptionalGunIDs = test.otherGuns;
        entry->OptionalItemIDs = test.otherItems;
        entry->NumberObjectsRequired = test.required;
        return entry->SynergyIsAvailable(player, nullptr, test.extraId);
    };
    for (const Case& test : cases) EXPECT_EQ(isAvailable(test), test.plain) << test.what;
    player->passiveItems.push_back(GameObject::Create("Eye")->AddComponent<SynergyCompletionItem>());
    for (const Case& test : cases) EXPECT_EQ(isAvailable(test), test.withCompletion) << test.what;
    entry->IgnoreDizeEyeBullets = true;
    // This case holds only through the completion item, so ignoring that item makes it fail.
    EXPECT_FALSE(isAvailable(cases[1]));
    entry->ActivationStatus = AdvancedSynergyEntry::SynergyActivation::DEMO;
    // This one holds without the completion item, as gun 81 is the extra thing, so only the
    // activation status can turn it off.
    EXPECT_FALSE(isAvailable(cases[2]));
}
}  // namespace
