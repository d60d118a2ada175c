/*
 * Opens a shop of two tiers with three items each and checks what it offers, at which price, and
 * what paying does. The fixture loads a level, clears the six flags and makes each item's
 * prerequisite depend on its own flag. Open() then builds a complete shop in code, and the tests
 * read it through Items(). Flags are therefore the state that links the parts: a test sets some,
 * opens a new shop and compares the prices, or buys an item and looks for its flag.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/pickups/ItemBlueprintItem.h"
#include "items/shops/MetaShopController.h"
#include "items/shops/ShopItemController.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "render/spkSpriteCollectionData.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/StaticReferenceManager.h"
#include "run/TrackedStats.h"

namespace {
// The two arrays are paired by index: kItems[i] counts as bought once kFlags[i] is set. A change
// to one needs the same change in the other.
constexpr std::array kItems = {1101, 1102, 1103, 1104, 1105, 1106};
constexpr std::array kFlags = {TombrelFlags::BLUEPRINTBEETLE_VESPERON,   TombrelFlags::BLUEPRINTBEETLE_BASEBALLBAT,
                               TombrelFlags::BLUEPRINTBEETLE_ZUVIZUVORI, TombrelFlags::BLUEPRINTBEETLE_STRAFEGUN,
                               TombrelFlags::BLUEPRINTBEETLE_HYPERLIGHT, TombrelFlags::BLUEPRINTBEETLE_DUDAVOR};

class MetaShopTest : public testing::Test {
protected:
    MetaShopTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(5);
        player = GameManager::Instance()->PrimaryPlayer();
        stats = GameStatsManager::Instance();
        for (size_t i = 0; i < kItems.size(); ++i) {
            stats->SetFlag(kFlags[i], false);  // of an earlier test
            DungeonPrerequisite isBought;
            isBought.prerequisiteType = DungeonPrerequisite::PrerequisiteType::FLAG;
            isBought.requireFlag = true;
            isBought.saveFlagToCheck = kFlags[i];
            // The assignment replaces whatever prerequisites the item had, so its flag alone
            // decides whether they are met. It changes the database's own object, not a copy.
            PickupObjectDatabase::GetById(kItems[i])->GetComponent<EncounterTrackable>()->m_prerequisites = {isBought};
        }
    }

    MetaShopController* Open() const {
        GameObject* object = GameObject::Create("Shop");
        // The object stays inactive while its fields are filled in, so the shop doesn't start with
        // empty positions and tiers. SetActive(true) comes last, after ConfigureOnPlacement().
        object->SetActive(false);
        object->transform()->SetPosition({20, 3, 3});
        auto* shop = object->AddComponent<MetaShopController>();
        auto place = [&](float x, float y) {
            Transform* made = GameObject::Create("Place", object->transform())->transform();
            made->SetLocalPosition({x, y, 0});
            return made;
        };
        // Each pass adds one place to both groups, which gives three places per tier, with the
        // second row 2 units above the first.
        for (float x : {0.0f, 2.0f, 4.0f}) {
            shop->spawnPositions.emplace_back(place(x, 0));
            shop->spawnPositionsGroup2.emplace_back(place(x, 2));
        }
        GameObject* blueprint = GameObject::Create("Blueprint");
        blueprint->SetActive(false);
        blueprint->AddComponent<spkSprite>()->collection =
            PickupObjectDatabase::GetById(kItems[0])->GetComponent<spkBaseSprite>()->Collection();
        blueprint->AddComponent<EncounterTrackable>();
        blueprint->AddComponent<ItemBlueprintItem>();
        shop->ExampleBlueprintPrefab = shop->ExampleBlueprintPrefabItem = blueprint;
        GameObject* keeper = GameObject::Create("Keeper");
        keeper->AddComponent<spkSprite>();
        shop->speakerAnimator = keeper->AddComponent<spkSpriteAnimator>();
        // Only the fifth item has a price of its own, 9. The others get the price of their tier.
        shop->metaShopTiers = {
            {.itemId1 = kItems[0], .itemId2 = kItems[1], .itemId3 = kItems[2]},
            {.itemId1 = kItems[3], .itemId2 = kItems[4], .overrideItem2Cost = 9, .itemId3 = kItems[5]}};
        shop->ConfigureOnPlacement(player->CurrentRoom());
        object->SetActive(true);
        RunFrames(3);
        return shop;
    }
    static std::vector<int> PricesOf(const MetaShopController* shop) {
        std::vector<int> prices;
        // A slot may be null, so the list of prices can be shorter than the list of items.
        for (const ShopItemController* item : shop->Items())
            if (item) prices.push_back(item->ModifiedPrice());
        return prices;
    }

    Ref<PlayerController> player;
    GameStatsManager* stats;
};
}  // namespace

TEST_F(MetaShopTest, SellsOneTierAfterTheOther) {
    // The first tier costs 1 per item and the second 2, except for the override of 9 in its
    // middle.
    EXPECT_EQ(PricesOf(Open()), (std::vector{1, 1, 1, 2, 9, 2}));
    for (int i : {0, 2}) stats->SetFlag(kFlags[i], true);
    EXPECT_EQ(PricesOf(Open()), (std::vector{1, 2, 9, 2}));  // two are sold out
    stats->SetFlag(kFlags[1], true);
    EXPECT_EQ(PricesOf(Open()), (std::vector{2, 9, 2}));
    for (TombrelFlags flag : kFlags) stats->SetFlag(flag, true);
    EXPECT_EQ(PricesOf(Open()), std::vector<int>());
}

TEST_F(MetaShopTest, UnlocksWhatIsPaidFor) {
    MetaShopController* shop = Open();
    Ref<ShopItemController> item = shop->Items()[0];
    // With no currency the purchase must be refused. With 5 the same item sells for 1, which
    // leaves 4 and sets the flag its prerequisite asks for.
    stats->SetStat(TrackedStats::META_CURRENCY, 0);
    item->Interact(player);
    EXPECT_FALSE(item->Acquired());
    stats->SetStat(TrackedStats::META_CURRENCY, 5);
    item->Interact(player);
    EXPECT_TRUE(item->Acquired());
    EXPECT_EQ(stats->GetPlayerStatValue(TrackedStats::META_CURRENCY), 4);
    EXPECT_TRUE(stats->GetFlag(kFlags[0]));
}
