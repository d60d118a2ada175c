/*
 * Sets a shop prefab into a running test level and checks how its wares, its keeper and the player
 * act on one another. The fixture loads the level, places the shop in the player's room and hands
 * out 500 of currency. The tests then set prices or flags, call Interact or feed key presses, let
 * frames run, and read the outcome from the currency, the shop's state and the references to the
 * wares. Later tests put a selling pit, a rat's shop or a pedlar into the same room. Some shop
 * memory is static and outlives a fixture, so the tests of theft and gunfire clear it at their
 * end.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikRandom.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/prototypes/PrototypeDungeonRoomRoomCategory.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/fsm/ScriptrailFsm.h"
#include "engine/input/Input.h"
#include "engine/math/Random.h"
#include "engine/scene/Scene.h"
#include "items/PassiveItem.h"
#include "items/PickupObject.h"
#include "items/ThingMemory.h"
#include "items/active/PlayerItem.h"
#include "items/loot/LootEngine.h"
#include "items/pickups/DuzEvudirPickup.h"
#include "items/shops/BaseShopController.h"
#include "items/shops/SellCellController.h"
#include "items/shops/ShopController.h"
#include "items/shops/ShopItemController.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/GlobalItemIds.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "text/TalkDoerLite.h"
#include "text/TextBoxManager.h"

namespace {
// The members are Refs because the tests watch objects vanish: a Ref reads as false once its
// object is destroyed, where a raw pointer would dangle.
class ShopTest : public testing::Test {
protected:
    using ShopState = BaseShopController::ShopState;

    // The order matters: the player and the room are read after the level has run five frames, and
    // the shop is told its room by hand, since Instantiate gets no more than a prefab and a
    // position. Sums in the tests start from the 500 set last.
    ShopTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(5);
        player = GameManager::Instance()->PrimaryPlayer();
        room = player->CurrentRoom();
        GameObject* object = GameObject::Instantiate(OrvikResources::Load("Props/CastleShop"), {24, 3, 3});
        shop = object->GetComponent<BaseShopController>();
        shop->ConfigureOnPlacement(room);
        RunFrames(3);
        player->carriedConsumables.SetCurrency(500);
    }

    // Looks into the shop's list anew at each call, so after a sale the same index can give an
    // empty reference. The highest index used by the tests is 3, which fits the four wares that
    // the first test asserts.
    ShopItemController* Item(size_t index = 0) const { return shop->Items()[index]; }
    // Which is never useless.
    static PickupObject* Key() { return PickupObjectDatabase::GetById(GlobalItemIds::Key); }
    TalkDoerLite* Keeper() const { return shop->shopkeepFSM->GetComponent<TalkDoerLite>(); }
    // At about 60 frames a second, 125 frames last a little longer than two seconds, so two calls
    // in a row count as two separate shots.
    void Shoot() const {
        shop->DoPlayerFired();
        RunFrames(125);  // those that follow within two seconds don't count
    }

    Ref<PlayerController> player;
    Ref<RoomHandler> room;
    Ref<BaseShopController> shop;
};
}  // namespace

// Tries the same ware twice. At 501 against a purse of 500 the sale fails and takes nothing; at 40
// it succeeds and leaves 460.
TEST_F(ShopTest, SellsWhatLiesOnItsTables) {
    ASSERT_GE(shop->Items().size(), 4);
    Ref<ShopItemController> item = Item();
    const int price = item->ModifiedPrice();
    EXPECT_GT(price, 0);
    item->PrecludeAllDiscounts = true;  // the item itself may change what things cost
    item->CurrentPrice = 501;
    item->Interact(player);
    EXPECT_FALSE(item->Acquired());
    EXPECT_EQ(player->carriedConsumables.Currency(), 500);
    item->CurrentPrice = 40;
    // The stocked thing might be of no use to the player, so a key takes its place and the sale
    // can't depend on what the shop happened to stock.
    item->item = Key();
    item->Interact(player);
    EXPECT_TRUE(item->Acquired());
    EXPECT_EQ(player->carriedConsumables.Currency(), 460);
    // The sold ware is destroyed in the frames after the purchase. Its Ref then reads as false,
    // and a sold-out sign has been instantiated, hence the clone suffix in the name.
    RunFrames(2);
    EXPECT_FALSE(item);
    EXPECT_TRUE(FindObject("Sign_SoldOut(Clone)"));
}

// Fires the hook at the wares until one is caught, then checks that it leaves its place and comes
// back to it.
TEST_F(ShopTest, WhatAHookLosesStandsInItsPlaceAgain) {
    constexpr int kGrapnel = 1713;
    LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(kGrapnel)->gameObject(), player);
    // Small hearts are of no use to a player who hasn't been hurt, and the test is about wares
    // that are of no use.
    for (const Ref<ShopItemController>& item : shop->Items())
        item->item = PickupObjectDatabase::GetById(GlobalItemIds::SmallHeart);
    Ref<ShopItemController> ware;
    Vector3 shelf;
    // Tries the first four wares in turn, fifty frames apiece: i = 0, 50, 100 and 150 aim at items
    // 0 to 3. The loop ends as soon as something is caught, or after 200 frames, and then the
    // assertion below fails instead of the test hanging.
    for (int i = 0; i < 200 && !ware; ++i) {
        if (i % 50 == 0) {
            player->unadjustedAimPoint = Item(static_cast<size_t>(i) / 50)->specRigidbody()->UnitCenter();
            player->UseItem();
        }
        RunFrames();
        // A switched-off body is the sign that the hook has hold of a ware. Its position is noted
        // in that same frame, as it moves away in the next ones.
        for (const Ref<ShopItemController>& item : shop->Items())
            if (!item->specRigidbody()->IsEnabled()) ware = item;
        if (ware) shelf = ware->transform()->Position();
    }
    ASSERT_TRUE(ware);
    RunFrames(3);
    EXPECT_NE(ware->transform()->Position(), shelf);
    RunFrames(120);
    ASSERT_TRUE(ware) << "what is of no use isn't stolen";
    EXPECT_TRUE(ware->specRigidbody()->IsEnabled());
    // Compares within one unit and not exactly, because the shelf's position was read when the
    // ware was already caught and may have moved a little.
    EXPECT_LT(Vector3::Distance(ware->transform()->Position(), shelf), 1);
}

// The effect of the item must wear off although the room is switched off meanwhile. The 600 frames
// are about ten seconds, and the shop gets just two frames after its return to notice that the
// time is over.
TEST_F(ShopTest, TheKeeperIsAwakeAgainThoughNobodyIsThere) {
    constexpr int kTimebell = 1127;
    LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(kTimebell)->gameObject(), player);
    player->WarpToPoint(shop->CenterPosition() - Vector2(0, 4));
    player->UseItem();
    RunFrames(30);
    ASSERT_TRUE(shop->IsCapableOfBeingStolenFrom());
    room->SetRoomActive(false);
    RunFrames(600);
    room->SetRoomActive(true);
    RunFrames(2);
    EXPECT_FALSE(shop->IsCapableOfBeingStolenFrom());
}

// The price is multiplied by the player's factor and the shop's factor, then rounded to the
// nearest whole number, with halves going to the even one: 35 * 0.8 = 28, 45 * 0.5 = 22.5 gives
// 22, and 47 * 0.5 = 23.5 gives 24. Rounding halves up would give 23 for the third case.
TEST_F(ShopTest, MakesPrices) {
    ShopItemController& item = *Item();
    struct {
        const char* description;
        float playerFactor, shopFactor;
        int price, expected;
    } cases[] = {{"plain", 1, 1, 45, 45},
                 {"cheaper", 0.8f, 1, 35, 28},
                 {"half to even", 1, 0.5f, 45, 22},
                 {"half to even, above", 1, 0.5f, 47, 24}};
    for (const auto& c : cases) {
        item.CurrentPrice = c.price;
        shop->ShopCostModifier = c.shopFactor;
        player->stats->StatValues[static_cast<int>(PlayerStats::StatType::GlobalPriceMultiplier)] = c.playerFactor;
        EXPECT_EQ(item.ModifiedPrice(), c.expected) << c.description;
    }
    // The shop's factor is still 0.5 from the last case, so this also shows that an override is
    // taken as it is, without any factor.
    item.OverridePrice = 9999;
    EXPECT_EQ(item.ModifiedPrice(), 9999);
}

// Probes points around the first ware. From below it is within reach; from above, or too far to
// the side, the distance reads 1000, which keeps it from being chosen.
TEST_F(ShopTest, IsOpenFromOneSide) {
    const Vector2 middle = Item()->sprite()->WorldCenter();
    EXPECT_LT(Item()->GetDistanceToPoint(middle - Vector2(0.5f, 1.5f)), 1);
    EXPECT_EQ(Item()->GetDistanceToPoint(middle + Vector2(0, 1)), 1000);
    EXPECT_EQ(Item()->GetDistanceToPoint(middle - Vector2(2.5f, 1.5f)), 1000);
    // Whoever touches a thing means it, and not the one behind it.
    EXPECT_LT(Item()->GetDistanceToPoint(middle - Vector2(0.4f, 0.2f)),
              Item()->GetDistanceToPoint(middle - Vector2(0, 2)));
    // A point below the ware, within reach until now, must read 1000 once the wares are locked.
    shop->LockItems();
    EXPECT_EQ(Item()->GetDistanceToPoint(middle - Vector2(0, 1.5f)), 1000);
}

// Steals twice. The first theft costs no money but brings a flag, one point of curse and a lower
// chance for the next; the second is made to fail, and the shop empties itself.
TEST_F(ShopTest, KeeperCatchesThieves) {
    shop->SetCapableOfBeingStolenFrom(true, "test");
    const float curse = player->stats->GetStatValue(PlayerStats::StatType::Curse);
    Item(3)->item = Key();
    Item(3)->Interact(player);  // the first theft always succeeds
    EXPECT_EQ(player->carriedConsumables.Currency(), 500);
    EXPECT_TRUE(player->IsThief);
    EXPECT_EQ(player->stats->GetStatValue(PlayerStats::StatType::Curse), curse + 1);
    EXPECT_EQ(BaseShopController::s_mainShopkeepStealChance, 0.5f);

    // With a chance below zero no roll can succeed, so the second theft fails for certain and the
    // test doesn't hang on luck.
    BaseShopController::s_mainShopkeepStealChance = -1;
    RunFrames(2);
    ASSERT_TRUE(Item(1));
    Item(1)->SetsFlagOnSteal = false;
    Item(1)->item = Ref(OrvikResources::Load("Loot/Key")->GetComponent<PickupObject>());
    Item(1)->Interact(player);
    EXPECT_EQ(shop->State(), ShopState::PreTeleportAway);
    EXPECT_TRUE(BaseShopController::s_emptyFutureShops);
    // Being caught changes the state at once, but the departure itself takes time. After 400
    // frames the shop is gone, and its wares and the cat with it.
    RunFrames(400);
    EXPECT_EQ(shop->State(), ShopState::Gone);
    EXPECT_FALSE(Item(1));
    EXPECT_FALSE(shop->cat->IsActiveSelf());
    // The steal chance and the flag for future shops are static. Left as they are, they would
    // carry over into whichever test runs next in this process.
    BaseShopController::ClearStaticMemory();
}

TEST_F(ShopTest, WhoeverPressesTwiceBuysOneThing) {
    // All wares are keys at the same price, so the sums below hold whichever of them the player
    // reaches.
    for (const Ref<ShopItemController>& item : shop->Items()) {
        item->item = Key();
        item->OverridePrice = 10;
    }
    player->SetCurrentInputState(PlayerInputState::AllInput);
    player->WarpToPoint(Item()->sprite()->WorldCenter() - Vector2(0.2f, 2.2f));
    RunFrames(3);
    // Holds the key for four frames and releases it for four, so that the next call is seen as a
    // new press and not as one long one.
    const auto press = [] {
        for (const bool isDown : {true, false}) {
            InputFeed::Key(KeyCode::E, isDown);
            RunFrames(4);
        }
    };
    press();
    press();
    EXPECT_EQ(player->carriedConsumables.Currency(), 490);
    // The two quick presses cost 10 together, not 20. After thirty more frames a press counts
    // again and buys another ware, which brings 490 down to 480.
    RunFrames(30);
    press();
    EXPECT_EQ(player->carriedConsumables.Currency(), 480);
}

// Takes the shop's memory before and after a failed theft and gives both back in turn. The refusal
// to serve has to come out of the second one, and to lock the wares too.
TEST_F(ShopTest, OthersRememberThievesToo) {
    shop->cat = nullptr;  // what only the main shop has
    const std::vector<Value> honest = ThingMemory::Take(*shop);
    shop->NotifyStealFailed();
    const std::vector<Value> robbed = ThingMemory::Take(*shop);
    // The state is reset by hand, so that what is seen below can come from the returned memory
    // alone.
    shop->SetState(ShopState::Default);
    ThingMemory::GiveBack(*shop, honest);
    EXPECT_EQ(shop->State(), ShopState::Default);
    ThingMemory::GiveBack(*shop, robbed);
    EXPECT_EQ(shop->State(), ShopState::RefuseService);
    EXPECT_TRUE(Item()->Locked);
}

// Counts the keeper's patience: the first shot changes nothing, the second makes him draw and
// doubles the prices, the third makes him hostile.
TEST_F(ShopTest, KeeperLosesPatienceWithGunfire) {
    const int price = Item()->CurrentPrice;
    Shoot();
    EXPECT_EQ(shop->State(), ShopState::Default);
    Shoot();
    EXPECT_EQ(shop->State(), ShopState::GunDrawn);
    EXPECT_EQ(Item()->CurrentPrice, 2 * price);
    // Called directly and not through Shoot, as he must turn hostile at once, with no frame in
    // between.
    shop->DoPlayerFired();
    EXPECT_EQ(shop->State(), ShopState::Hostile);
    EXPECT_FALSE(Keeper()->IsInteractable());
    player->WarpToPoint({28, 5});
    const HealthHaver* health = player->healthHaver();
    const float before = health->GetCurrentHealth();
    // Waits for the first wound instead of a fixed time, but gives up after 600 frames, about ten
    // seconds.
    for (int i = 0; i < 600 && health->GetCurrentHealth() == before; ++i) RunFrames();
    EXPECT_LT(health->GetCurrentHealth(), before) << "his shots end on his own counter";
    BaseShopController::ClearStaticMemory();
}

TEST_F(ShopTest, KeeperGreetsAndTalks) {
    player->WarpToPoint({28, 5});
    // The player has been in this room since the fixture was built, so the entry that sets off the
    // greeting is announced by hand.
    room->Entered(player);
    RunFrames(3);
    EXPECT_TRUE(TextBoxManager::HasTextBox(Keeper()->speakPoint));
    Keeper()->Interact(player);
    RunFrames(3);
    EXPECT_EQ(Keeper()->State(), TalkDoerLite::TalkingState::Conversation);
    EXPECT_EQ(player->TalkPartner, Keeper());
    player->WarpToPoint({5, 8});
    RunFrames(10);
    EXPECT_FALSE(Keeper()->IsTalking());
    EXPECT_FALSE(player->IsTalking);
    EXPECT_FALSE(Keeper()->IsInteractable());  // for half a second, in which one more press buys nothing beside him
    // Though he can't be talked to, he still reports a short distance. That makes him the nearest
    // choice, so a press goes to him and not to a ware beside him.
    EXPECT_LT(Keeper()->GetDistanceToPoint(Keeper()->transform()->Position()), 1);
    RunFrames(40);
    EXPECT_TRUE(Keeper()->IsInteractable());
    // Ends a talk and then forbids talking while the half second is still running. Its end must
    // not undo what was forbidden, so after 40 frames he has to stay silent.
    Keeper()->SetState(TalkDoerLite::TalkingState::Conversation);
    Keeper()->SetState(TalkDoerLite::TalkingState::None);
    Keeper()->SetIsInteractable(false);
    RunFrames(40);
    EXPECT_FALSE(Keeper()->IsInteractable()) << "who was robbed just after a talk speaks no more";
}

TEST_F(ShopTest, PitPaysForWhatIsDroppedIntoIt) {
    // Elsewhere what is dropped bounces off pits.
    room->area->PrototypeRoomSpecialSubcategory = PrototypeDungeonRoomRoomSpecialSubCategory::WEIRD_SHOP;
    GameObject* object = GameObject::Instantiate(OrvikResources::Load("Props/SellPit"), {6, 9, 9});
    object->GetComponent<SellCellController>()->ConfigureOnPlacement(room);
    RunFrames(3);
    player->WarpToPoint({10, 9});
    // Talking to the pit's keeper takes the controls from the player; the sale below must give
    // them back.
    object->GetComponentInChildren<TalkDoerLite>()->Interact(player);
    RunFrames(30);
    EXPECT_FALSE(player->AcceptingAnyInput());
    for (int id : {1103, 67})
        LootEngine::SpawnItem(PickupObjectDatabase::GetById(id)->gameObject(), {7.7f, 9.7f}, {}, 0);
    RunFrames(300);
    EXPECT_TRUE(FindAll<PassiveItem>().empty());
    EXPECT_FALSE(FindAll<DuzEvudirPickup>().empty());       // it doesn't eat keys
    EXPECT_EQ(player->carriedConsumables.Currency(), 505);  // a tenth of the price has flown to her
    EXPECT_TRUE(player->AcceptingAnyInput()) << "The toad has interrupted its talk";

    player->AcquirePassiveItemPrefabDirectly(As<PassiveItem>(PickupObjectDatabase::GetById(1103)));
    player->WarpToPoint({8, 10});  // on the grate
    RunFrames(3);
    // Next come things that the player drops himself, first an item and then guns. They have to
    // land on the grate and stay there long enough for the sale to begin, within 300 frames.
    Ref<PassiveItem> dropped = player->passiveItems.back();
    player->DropPassiveItem(dropped);
    for (int i = 0; i < 300 && !dropped->IsBeingSold; ++i) RunFrames();
    EXPECT_TRUE(dropped->IsBeingSold) << "It was thrown off the grate";
    for (const float x : {7.0f, 8.1f}) {  // from where he holds it out beyond the grate
        player->WarpToPoint({x, 10});
        Gun* gun = player->inventory->AddGunToInventory(As<Gun>(PickupObjectDatabase::GetById(1001)), true);
        RunFrames(3);
        player->ForceDropGun(gun);
        for (int i = 0; i < 300 && !gun->IsBeingSold; ++i) RunFrames();
        EXPECT_TRUE(gun->IsBeingSold) << x;
    }
    // Switches the pit off after the sales have begun. The dropped item must be gone all the same,
    // so a sale can't depend on the pit staying active.
    object->SetActive(false);  // as the whole room, once everybody has left it
    RunFrames(60);
    EXPECT_FALSE(dropped);
}

TEST_F(ShopTest, APitThatIsRememberedLeadsDown) {
    const auto place = [this](Vector3 corner) {
        auto* pit =
            GameObject::Instantiate(OrvikResources::Load("Props/SellPit"), corner)->GetComponent<SellCellController>();
        pit->ConfigureOnPlacement(room);
        RunFrames(3);
        return pit;
    };
    SellCellController *shut = place({6, 9, 9}), *open = place({14, 9, 9});
    constexpr bool kIsOpen = true;
    constexpr int kSold = 3, kTokens = 1;
    // The remembered values have no names and count by position, so they must be given in the
    // order in which the pit stores them.
    ThingMemory::GiveBack(*open, {kIsOpen, kSold, kTokens});
    // Looks at the cell one step right and up from the pit's corner: for the corner (6, 9) that is
    // (7, 10). While falling is prevented there, the pit is shut.
    const auto holds = [](const SellCellController* pit) {
        return GameManager::Instance()
            ->Dungeon()
            ->data->GetCellSafe(IntXY(pit->transform()->Position()) + IntVector2(1, 1))
            ->fallingPrevented;
    };
    EXPECT_TRUE(holds(shut));
    EXPECT_FALSE(holds(open));
}

// Four floors down it lets players take two things, and then none.
TEST_F(ShopTest, RatKeepsMostOfItsPresents) {
    // The tileset tells the shop which floor it is on, so it is set before the shop is placed.
    GameManager::Instance()->Dungeon()->tileIndices.tilesetId = GlobalDungeonDataValidTilesets::CATACOMBVREL;
    GameObject* object = GameObject::Instantiate(OrvikResources::Load("Props/RatShop"), {10, 3, 3});
    auto* rat = object->GetComponent<BaseShopController>();
    rat->ConfigureOnPlacement(room);
    RunFrames(3);
    // A taken present leaves its slot in the list, empty. Counting the filled ones is therefore
    // needed, as the size wouldn't change.
    const auto countLeft = [rat] {
        return std::ranges::count_if(rat->Items(), [](const auto& item) { return static_cast<bool>(item); });
    };
    ASSERT_EQ(countLeft(), 3);
    rat->Items()[0]->Interact(player);
    RunFrames(2);
    EXPECT_EQ(countLeft(), 2);
    // The second present taken makes the last one vanish too, so the count goes from 2 to 0 and
    // not to 1.
    rat->Items()[1]->Interact(player);
    RunFrames(2);
    EXPECT_EQ(countLeft(), 0);
}

// Two players in one world find the same basics, and draw on alike.
TEST_F(ShopTest, PedlarKeepsToTheSeedOfTheRunOnceTheFloorStands) {
    GameManager::Instance()->SetCurrentRunSeed(5);
    // Opens a pedlar on a floor that is still being generated and ends the generation afterwards;
    // he has no wares until then. The distraction draws extra numbers from Random, as other things
    // in one of two worlds might, and must not change the outcome.
    auto open = [&](int distraction) {
        OrvikRandom::InitializeWithSeed(5);
        for (int i = 0; i < distraction; ++i) Random::Value();
        Dungeon::IsGenerating = true;
        GameObject* object = GameObject::Instantiate(OrvikResources::Load("Props/Pedlar"), {6, 3, 3});
        auto* pedlar = object->GetComponent<ShopController>();
        pedlar->ConfigureOnPlacement(room);
        RunFrames(3);
        EXPECT_TRUE(pedlar->Items().empty());
        Dungeon::IsGenerating = false;
        RunFrames(2);
        std::vector<int> basics;
        // Just the wares at the pedlar's own spawn positions are compared; min keeps the index
        // inside both lists.
        for (size_t i = 0; i < std::min(pedlar->spawnPositions.size(), pedlar->Items().size()); ++i)
            basics.push_back(pedlar->Items()[i]->item->PickupObjectId);
        object->Destroy();
        RunFrames(2);
        // The next generation number belongs to the result. It would differ if the pedlar had
        // drawn more or fewer numbers, even with the same wares on offer.
        return std::pair(basics, OrvikRandom::GenerationRandomValue());
    };
    const auto expected = open(0);
    EXPECT_EQ(expected.first.size(), 3);
    for (int distraction : {1, 2, 3}) EXPECT_EQ(open(distraction), expected);
    GameManager::Instance()->SetCurrentRunSeed(0);
}
