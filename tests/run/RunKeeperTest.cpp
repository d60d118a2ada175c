/*
 * Checks what a saved run keeps of a player and of the floor he leaves. The fixture loads a test
 * level, adds a RunKeeper to its dungeon and writes a first save. Tests of the floor mostly change
 * something, call TakeFloor, destroy the thing, put it back as a new floor would, and hand the
 * record to RestoreFloor on a fresh RunKeeper. The result is looked at some frames later, since
 * restoring isn't finished when the call returns. Where a thing is placed twice, both copies get
 * the same PlacedThing number, so that the record fits the second.
 */
#include "run/RunKeeper.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "dungeon/Dungeon.h"
#include "dungeon/IPlaceConfigurable.h"
#include "dungeon/PlacedThing.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "items/PassiveItem.h"
#include "items/ThingMemory.h"
#include "items/active/EstusFlaskItem.h"
#include "items/active/RobotUnlockTelevisionItem.h"
#include "items/allies/CompanionController.h"
#include "items/loot/Chest.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/LootEngine.h"
#include "items/loot/RewardManager.h"
#include "items/pickups/HealthPickup.h"
#include "items/pickups/PileOfDarkSoulsPickup.h"
#include "items/shops/BaseShopController.h"
#include "items/shops/ShopItemController.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/LostThings.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/GlobalItemIds.h"
#include "run/MidGameFloorData.h"
#include "run/MidGamePlayerData.h"
#include "run/MidGameSaveData.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/SavedRun.h"
#include "text/TalkDoerLite.h"
#include "world/breakables/MinorBreakable.h"
#include "world/debris/DebrisObject.h"

namespace {
class RunKeeperTest : public testing::Test {
protected:
    // The level needs a frame before its player is fetched. The save at the end matters: once a
    // save has been deleted, the keeper writes no other, as the first test shows at its end.
    RunKeeperTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames();
        player = GameManager::Instance()->PrimaryPlayer();
        keeper = GameManager::Instance()->Dungeon()->gameObject()->AddComponent<RunKeeper>();
        GameStatsManager::Load(1);
        GameStatsManager::Instance()->BeginNewSession(player);
        GameManager::Instance()->SaveMidGameData();
    }

    // Reads the save back through the game's own loading, so tests see what was stored and not
    // what the player has now. Null if no save can be loaded.
    static Ref<MidGamePlayerData> Saved() {
        Ref<MidGameSaveData> save;
        return GameManager::VerifyAndLoadMidgameSave(save) ? save->playerOneData : nullptr;
    }
    // Here -1 stands for no save, which 0 couldn't tell from a player without coins.
    static int SavedCoins() {
        const Ref<MidGamePlayerData> saved = Saved();
        return saved ? saved->CurrentCurrency : -1;
    }

    PlayerController* player;
    RunKeeper* keeper;
};

// The least a thing needs to be remembered as used: the keeper knows nothing of this type and has
// to go by IUsableOnce.
struct TestLock : Component, IUsableOnce {
    bool isOpen = false;

    bool IsUsedUp() const override { return isOpen; }
    void UseUp() override { isOpen = true; }
};
CLASS(TestLock, Component);

// The object is named within the player's room, which lets a record find it again.
TestLock* PlaceLock(Vector3 place) {
    GameObject* object = GameObject::Create("Lock");
    object->transform()->SetPosition(place);
    PlacedThing::Name(object, GameManager::Instance()->PrimaryPlayer()->CurrentRoom());
    return object->AddComponent<TestLock>();
}
}  // namespace

TEST_F(RunKeeperTest, SavesSoonButNotInFights) {
    // Frames within which a change must be saved without anybody quitting.
    constexpr int kSoon = 100;
    player->carriedConsumables.SetCurrency(40);
    RunFrames(kSoon);
    EXPECT_EQ(SavedCoins(), 40);

    // A sealed room stands for a fight. Neither quitting nor a direct save may replace the 40
    // coins by 50 until it is unsealed.
    player->CurrentRoom()->SetIsSealed();
    player->carriedConsumables.SetCurrency(50);
    keeper->WhenQuitting();
    GameManager::Instance()->SaveMidGameData();
    EXPECT_EQ(SavedCoins(), 40);
    player->CurrentRoom()->UnsealRoom(true);
    keeper->WhenQuitting();
    EXPECT_EQ(SavedCoins(), 50);
    player->AdditionalChestSpawnChance = 0.25f;
    keeper->WhenQuitting();
    EXPECT_EQ(Saved()->AdditionalChestSpawnChance, 0.25f);

    constexpr int kOtherGun = 1002;
    player->inventory->AddGunToInventory(As<Gun>(PickupObjectDatabase::GetById(kOtherGun)));
    // The new gun is saved before he changes to it, so at the next call the gun in his hand is the
    // only news.
    keeper->WhenQuitting();
    player->ChangeGun(-1);
    ASSERT_EQ(player->CurrentGun()->PickupObjectId, kOtherGun);
    keeper->WhenQuitting();
    EXPECT_EQ(Saved()->HeldGunID, kOtherGun);

    // The coins change in each of 100 frames, from 100 to 199. If every change put off the save
    // anew, the 50 from before would still be there at the end.
    for (int coins = 100; coins < 100 + kSoon; ++coins) {  // he goes on gathering them
        player->carriedConsumables.SetCurrency(coins);
        RunFrames();
    }
    EXPECT_GE(SavedCoins(), 100);

    AIActor* wick = OrvikResources::Load("Enemies/Wick")->GetComponent<AIActor>();
    AIActor* enemy = AIActor::Spawn(wick, IntVector2(4, 4), player->CurrentRoom());
    RunFrames(2);
    player->carriedConsumables.SetCurrency(55);
    // Talking holds the save back while the enemy dies. One frame after the talk the 55 coins must
    // be stored, without the usual wait.
    player->IsTalking = true;
    enemy->gameObject()->Destroy();
    RunFrames(2);
    player->IsTalking = false;
    RunFrames();
    EXPECT_EQ(SavedCoins(), 55) << "what somebody has won is saved as soon as he may";

    GameManager::Instance()->DeleteMidGameData();  // the run was given up
    player->carriedConsumables.SetCurrency(60);
    RunFrames(kSoon);
    keeper->WhenQuitting();
    EXPECT_EQ(SavedCoins(), -1);
}

// Most leave where they have just won, and were never before.
TEST_F(RunKeeperTest, TheRoomInWhichOneLeavesWasVisited) {
    const RoomHandler* room = player->CurrentRoom();
    // The room is still the current one and not yet marked as visited, which is the case the save
    // has to handle.
    ASSERT_EQ(room->visibility(), RoomHandler::VisibilityStatus::CURRENT);
    GameManager::Instance()->SaveMidGameData();
    Ref<MidGameSaveData> save;
    ASSERT_TRUE(GameManager::VerifyAndLoadMidgameSave(save));
    const auto& rooms = GameManager::Instance()->Dungeon()->data->rooms;
    ASSERT_EQ(save->curLayerRoomVisited.size(), rooms.size());
    // The flags follow the order of the dungeon's rooms, so the room's index in that list finds
    // its flag.
    EXPECT_TRUE(save->curLayerRoomVisited[std::ranges::find(rooms, room) - rooms.begin()]);
}

TEST_F(RunKeeperTest, WhatIsOnTheFloorStaysAsItWas) {
    constexpr int kFirstGun = 80;
    Dungeon* floor = GameManager::Instance()->Dungeon();
    // Two locks, so that restoring is seen to use up the right one and to leave the other shut.
    TestLock *opened = PlaceLock({5, 5, 0}), *shut = PlaceLock({9, 5, 0});
    RunFrames(2);
    opened->UseUp();
    GameObject* gun = PickupObjectDatabase::GetById(kFirstGun)->gameObject();
    DebrisObject* dropped = LootEngine::SpawnItem(gun, {20, 4, 0}, {}, 0);
    // An odd count of bullets, by which the gun is known again after restoring.
    dropped->gameObject()->GetComponentInChildren<Gun>()->ammo = 7;
    dropped->gameObject()->GetComponentInChildren<Gun>()->NetCustomObjectId = "Gun1";  // by one of two online
    RunFrames(60);
    Ref<MidGameFloorData> left = keeper->TakeFloor();
    // The shut lock has nothing to tell and gets no entry, and the gun is listed apart from the
    // things.
    EXPECT_EQ(left->state.things.size(), 1u);
    ASSERT_EQ(left->guns.size(), 1u);
    EXPECT_EQ(left->guns[0].CurrentAmmo, 7);

    opened->isOpen = false;  // the floor was made anew
    dropped->gameObject()->DestroyNow();
    auto* after = floor->gameObject()->AddComponent<RunKeeper>();
    after->RestoreFloor(left);
    // Before any frame has run the floor isn't restored yet, so the keeper must give back the
    // record it got. A save at this moment would otherwise lose what is still to come.
    EXPECT_EQ(after->TakeFloor(), left);
    RunFrames(60);
    EXPECT_TRUE(opened->isOpen);
    EXPECT_FALSE(shut->isOpen);
    // Taken once more after restoring: the counts are the same, so nothing was lost or doubled.
    left = after->TakeFloor();
    EXPECT_EQ(left->state.things.size(), 1u);
    ASSERT_EQ(left->guns.size(), 1u);
    EXPECT_EQ(left->guns[0].CurrentAmmo, 7);
}

// Each stands there anew when the run goes on.
TEST_F(RunKeeperTest, ThingsAreAsPlayersHaveLeftThem) {
    // The kind is the class name of the part to look at within the object made. One object can
    // serve several cases, as CastleShop does for the shop itself and for a ware.
    struct Case {
        const char* made;
        const char* kind;
        std::function<void(Component*)> use;
        std::function<bool(Component*)> isUsed;
    };
    using ShopState = BaseShopController::ShopState;
    static constexpr int kWare = 1210;
    const auto seeWare = [this](Component* ware) {  // as somebody does who has brought other things
        As<ShopItemController>(ware)->item = PickupObjectDatabase::GetById(kWare);
        player->CurrentRoom()->Entered(player);
    };
    const auto isSeenWare = [](Component* ware) { return As<ShopItemController>(ware)->item->PickupObjectId == kWare; };
    const Case cases[] = {
        {"Loot/Chests/Blue", "Chest", [](Component* chest) { As<Chest>(chest)->ForceUnlock(); },
         [](Component* chest) { return !As<Chest>(chest)->IsLocked; }},
        {"Props/CastleShop", "BaseShopController",
         [](Component* shop) { As<BaseShopController>(shop)->SetState(ShopState::GunDrawn); },
         [](Component* shop) { return As<BaseShopController>(shop)->State() == ShopState::GunDrawn; }},
        {"Props/CastleShop", "ShopItemController", seeWare, isSeenWare},
        {"Props/Pedlar", "ShopItemController", seeWare, isSeenWare},
        {"Props/GoblinHelmet", "BrinkGoblinHelmetController",
         [this](Component* helmet) { dynamic_cast<IPlayerInteractable*>(helmet)->Interact(player); },
         [](Component* helmet) { return !helmet->GetComponent<Renderer>()->IsEnabled(); }}};
    for (const Case& each : cases) {
        SCOPED_TRACE(each.kind);
        // Treats the object as a placed one: names it, tells its parts that they were placed, and
        // lets frames pass. The parts are listed again afterwards, since some may have come
        // meanwhile. One of the wanted kind must be among them, because the result of the search
        // is used unchecked.
        const auto make = [&] {
            GameObject* object = GameObject::Instantiate(OrvikResources::Load(each.made), {24, 3, 3});
            PlacedThing::Name(object, player->CurrentRoom());
            for (auto* placed : object->GetComponentsInChildren<Component>())
                if (auto* listener = dynamic_cast<IPlaceConfigurable*>(placed))
                    listener->ConfigureOnPlacement(player->CurrentRoom());
            RunFrames(3);
            const auto all = object->GetComponentsInChildren<Component>();
            return *std::ranges::find_if(
                all, [&](const Component* part) { return std::string_view(part->GetClass().name) == each.kind; });
        };
        Component* left = make();
        each.use(left);
        // The memory consists of plain values, so it outlives the object it was taken from.
        const std::vector<Value> memory = ThingMemory::Take(*left);
        left->gameObject()->DestroyNow();
        Component* again = make();
        // Shows that a new one isn't used by itself; otherwise the check after GiveBack would
        // prove nothing.
        ASSERT_FALSE(each.isUsed(again));
        ThingMemory::GiveBack(*again, memory);
        EXPECT_TRUE(each.isUsed(again));
        again->gameObject()->DestroyNow();
    }
}

TEST_F(RunKeeperTest, WhoFollowsAHeroIsntOfTheFloor) {
    auto* constable = GameObject::Instantiate(OrvikResources::Load("Enemies/Constable"));
    // From here on he belongs to the player and goes where he goes. If the floor kept him as well,
    // he could be there twice.
    constable->GetComponent<CompanionController>()->Initialize(player);
    auto* after = GameManager::Instance()->Dungeon()->gameObject()->AddComponent<RunKeeper>();
    RunFrames(2);
    EXPECT_FALSE(after->IsOfFloor(constable->GetComponent<TalkDoerLite>()));
}

TEST_F(RunKeeperTest, AThrownGunIsKeptWhileItFlies) {
    RunFrames(2);
    Gun* gun = player->inventory->AddGunToInventory(As<Gun>(PickupObjectDatabase::GetById(1002)), true);
    RunFrames(2);
    player->inventory->RemoveGunFromInventory(gun);
    gun->ThrowGun();
    // On its way from the inventory through the air to the ground the gun changes its form, so it
    // is counted in each frame: 0 would lose it and 2 would double it.
    for (int frame = 0; frame < 120; ++frame) {
        RunFrames();
        ASSERT_EQ(keeper->TakeFloor()->guns.size(), 1u) << "in frame " << frame;
    }
}

TEST_F(RunKeeperTest, WhatSomebodyHasEarnedIsKeptUntilHeGetsIt) {
    RunFrames(2);
    LootEngine::DelayedSpawnItem(1, PickupObjectDatabase::GetById(1002)->gameObject(), {20, 4, 0}, {}, 0);
    // Counted before the first frame too, when the gun is merely ordered and doesn't lie anywhere
    // yet.
    for (int frame = 0; frame < 120; ++frame) {
        ASSERT_EQ(keeper->TakeFloor()->guns.size(), 1u) << "in frame " << frame;
        RunFrames();
    }
}

TEST_F(RunKeeperTest, ACrateIsKeptWhileItFalls) {
    RunFrames(2);
    player->SpawnEmergencyCrate(OrvikResources::Load<GenericLootTable>("Loot/Supplies"));
    for (int frame = 0; frame < 240; ++frame) {
        // What the crate holds comes from a loot table, so items of every kind are counted
        // together.
        ASSERT_EQ(keeper->TakeFloor()->ItemCount(), 1u) << "in frame " << frame;
        RunFrames();
    }
}

TEST_F(RunKeeperTest, AFightWithOthersThanAtFirstIsntWon) {
    const auto come = [this](IntVector2 place, const char* name = "Enemies/Wick") -> Ref<AIActor> {
        return AIActor::Spawn(OrvikResources::Load(name)->GetComponent<AIActor>(), place, player->CurrentRoom());
    };
    const Ref<AIActor> first = come({4, 4});
    RunFrames(2);
    first->gameObject()->Destroy();
    // He comes before a frame has passed since the first one's end, so the room is never seen
    // without an enemy.
    const Ref<AIActor> other = come({9, 6});
    RunFrames();
    // The first one is beaten, but while the other lives nothing of the fight may be recorded.
    EXPECT_TRUE(keeper->TakeFloor()->state.things.empty());
    other->gameObject()->Destroy();
    RunFrames();
    // Two were beaten, yet there is one entry: he who came later gets none of his own.
    EXPECT_EQ(keeper->TakeFloor()->state.things.size(), 1u);
}

// With the first ones, though some of them were beaten before and nobody has taken their places.
TEST_F(RunKeeperTest, AFightThatBeginsAnewDoesSoWhenTheRunGoesOn) {
    const auto come = [this](IntVector2 place) -> Ref<AIActor> {
        AIActor* wick = OrvikResources::Load("Enemies/Wick")->GetComponent<AIActor>();
        return AIActor::Spawn(wick, place, player->CurrentRoom());
    };
    const Ref<AIActor> beaten = come({4, 4}), alive = come({9, 6});
    // Gives him something to lose, so that the 0 at the end means that his coins are spent.
    beaten->AssignedCurrencyToDrop = 3;
    RunFrames(2);
    beaten->gameObject()->Destroy();
    RunFrames();
    const auto isBeaten = [](const ThingState& thing) { return thing.isUsedUp; };
    EXPECT_EQ(std::ranges::count_if(keeper->TakeFloor()->state.things, isBeaten), 1);
    // The room is covered again, and its fight starts over. The same record that counted one
    // beaten enemy must now count none, but still keep an entry for him, with 0 coins instead of
    // the 3 he was given.
    player->CurrentRoom()->OverrideVisibility = RoomHandler::VisibilityStatus::REOBSCURED;
    const std::vector<ThingState> things = keeper->TakeFloor()->state.things;
    EXPECT_EQ(std::ranges::count_if(things, isBeaten), 0);
    ASSERT_EQ(things.size(), 1u);
    EXPECT_EQ(things[0].memory[0].AsInt(), 0) << "he bears nothing twice";
}

TEST_F(RunKeeperTest, AMimicWhomPlayersLeaveAliveStaysThere) {
    // An ordinary enemy is beaten first, so the room's own fight is over before the mimic wakes.
    const Ref<AIActor> beaten = AIActor::Spawn(OrvikResources::Load("Enemies/Wick")->GetComponent<AIActor>(),
                                               IntVector2(4, 4), player->CurrentRoom());
    RunFrames(2);
    beaten->gameObject()->Destroy();
    Chest* chest = Chest::Spawn(GameManager::Instance()->RewardManager()->B_Chest, IntVector2(9, 6));
    chest->contents = {PickupObjectDatabase::GetById(1002)};
    chest->SetIsMimic(true);
    chest->ForceUnlock();
    chest->Interact(player);
    RunFrames(2);
    AIActor* mimic = FindFirst<AIActor>();
    ASSERT_TRUE(mimic && mimic->IsMimicEnemy());
    const Vector2 place = mimic->specRigidbody()->UnitCenter();
    RoomHandler* room = player->CurrentRoom();
    // Two separate questions: somebody is still fighting here, and yet the room's own fight stays
    // won.
    EXPECT_TRUE(keeper->IsInFight());
    EXPECT_TRUE(RunKeeper::IsWon(*room)) << "its waves and rewards don't come twice";

    const Ref<MidGameFloorData> left = keeper->TakeFloor();
    EXPECT_EQ(left->state.things.size(), 1u);
    // The gun from the chest is inside the mimic now, so it mustn't be listed as lying on the
    // floor as well.
    EXPECT_EQ(left->ItemCount(), 0u);
    mimic->gameObject()->DestroyNow();
    GameManager::Instance()->Dungeon()->gameObject()->AddComponent<RunKeeper>()->RestoreFloor(left);
    RunFrames(2);
    mimic = FindFirst<AIActor>();
    ASSERT_TRUE(mimic && mimic->IsMimicEnemy());
    EXPECT_LT(Vector2::Distance(mimic->specRigidbody()->UnitCenter(), place), 0.1f);
    // What the chest held has become what the mimic drops, and it must come through the save
    // exactly once.
    ASSERT_EQ(mimic->AdditionalSafeItemDrops.size(), 1u);
    EXPECT_EQ(mimic->AdditionalSafeItemDrops[0]->PickupObjectId, 1002);
    EXPECT_TRUE(room->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear));
}

TEST_F(RunKeeperTest, WhoeverComesAnewBearsNothingTwice) {
    const auto come = [this](int coins, std::vector<Ref<PickupObject>> items) -> Ref<AIActor> {
        AIActor* wick = OrvikResources::Load("Enemies/Wick")->GetComponent<AIActor>();
        const Ref<AIActor> enemy = AIActor::Spawn(wick, IntVector2(4, 4), player->CurrentRoom());
        enemy->GetComponent<PlacedThing>()->number = 0;  // as whenever this floor is made
        enemy->AssignedCurrencyToDrop = coins;
        enemy->AdditionalSimpleItemDrops = std::move(items);
        return enemy;
    };
    const Ref<PickupObject> key = PickupObjectDatabase::GetById(GlobalItemIds::Key);
    const Ref<AIActor> first = come(3, {key});
    RunFrames(2);
    // An enemy who stands as he was placed needs no entry.
    EXPECT_TRUE(keeper->TakeFloor()->state.things.empty());
    first->gameObject()->DestroyNow();
    // He comes back with nothing, as one who has dropped it all before. NoteEnemiesAgain lets the
    // keeper take him as the room's enemy, so the record holds his empty pockets.
    const Ref<AIActor> again = come(0, {});
    keeper->NoteEnemiesAgain(*player->CurrentRoom());
    const Ref<MidGameFloorData> left = keeper->TakeFloor();
    again->gameObject()->DestroyNow();

    // A new floor gives him 3 coins and the key again, and restoring has to take both away.
    const Ref<AIActor> restored = come(3, {key});  // the floor was made anew
    GameManager::Instance()->Dungeon()->gameObject()->AddComponent<RunKeeper>()->RestoreFloor(left);
    RunFrames(2);
    ASSERT_TRUE(restored);
    EXPECT_EQ(restored->AssignedCurrencyToDrop, 0);
    EXPECT_TRUE(restored->AdditionalSimpleItemDrops.empty());
}

// As from a table that falls over on a new floor: it does so again whenever the run goes on there.
TEST_F(RunKeeperTest, WhatBreaksBeforeAnybodyComesHoldsNoCoin) {
    // With a chance of 1 the coin is certain, so IsGenerating makes the whole difference: 0 coins
    // while the floor is made, 1 afterwards. The round without a coin goes first, because a coin
    // left by the other could be counted in it.
    for (const bool isNew : {true, false}) {
        GameObject* object =
            GameObject::Instantiate(OrvikResources::Load("Props/Pot"), player->transform()->Position());
        auto* pot = object->GetComponent<MinorBreakable>();
        pot->chanceToRain = 1;
        Dungeon::IsGenerating = isNew;
        pot->Break();
        Dungeon::IsGenerating = false;
        EXPECT_EQ(SavedRun::CoinsOnFloor(), isNew ? 0 : 1);
    }
}

TEST_F(RunKeeperTest, AChestHoldsWhatSomebodyHasSeenInIt) {
    const auto place = [this] {
        Chest* chest = Chest::Spawn(GameManager::Instance()->RewardManager()->A_Chest, IntVector2(6, 4));
        PlacedThing::Name(chest->gameObject(), player->CurrentRoom());
        chest->GetComponent<PlacedThing>()->number = 0;  // as whenever this floor is made
        return chest;
    };
    Chest* chest = place();
    RunFrames(2);
    chest->contents = {PickupObjectDatabase::GetById(1002), PickupObjectDatabase::GetById(GlobalItemIds::Key)};
    // A copy, since the chest itself is destroyed before the comparison.
    const auto seen = chest->contents;
    const Ref<MidGameFloorData> left = keeper->TakeFloor();
    chest->gameObject()->DestroyNow();
    // The new chest knows nothing of what was seen in the first, so the same contents can only
    // come from the record.
    chest = place();
    GameManager::Instance()->Dungeon()->gameObject()->AddComponent<RunKeeper>()->RestoreFloor(left);
    RunFrames(2);
    EXPECT_EQ(chest->contents, seen);
}

TEST_F(RunKeeperTest, AChestThatWasWonStaysWhatItIs) {
    RunFrames(2);
    const RewardManager& rewards = *GameManager::Instance()->RewardManager();
    Chest* chest = Chest::Spawn(rewards.A_Chest, IntVector2(6, 4));
    rewards.SetLoot(chest, true);
    chest->SetIsMimic(true);
    const Ref<MidGameFloorData> left = keeper->TakeFloor();
    chest->gameObject()->DestroyNow();
    // Nobody places a chest here beforehand: making the floor anew wouldn't bring one that was
    // won, so RestoreFloor has to create it.
    GameManager::Instance()->Dungeon()->gameObject()->AddComponent<RunKeeper>()->RestoreFloor(left);
    RunFrames(60);
    chest = FindFirst<Chest>();
    ASSERT_TRUE(chest);
    EXPECT_TRUE(chest->IsMimic());
    // Whether it gives guns was settled by SetLoot and mustn't be drawn again on restoring.
    EXPECT_EQ(chest->lootTable.A_Chance, 1);
    EXPECT_EQ(chest->lootTable.lootTable, rewards.GunsLootTable);
}

TEST_F(RunKeeperTest, NothingWaitsBehindTheLidOfAChest) {
    constexpr int kHeart = 85;
    RunFrames(2);
    Chest* chest = Chest::Spawn(GameManager::Instance()->RewardManager()->A_Chest, IntVector2(6, 4));
    const Ref<MidGameFloorData> left = keeper->TakeFloor();
    chest->gameObject()->DestroyNow();
    // Six hearts are written into the record by hand with nothing but their id, so it is up to
    // RestoreFloor where they come to lie.
    left->otherItems.resize(6);
    for (MidGamePassiveItemData& item : left->otherItems) item.PickupID = kHeart;
    GameManager::Instance()->Dungeon()->gameObject()->AddComponent<RunKeeper>()->RestoreFloor(left);
    RunFrames(60);
    chest = FindFirst<Chest>();
    ASSERT_TRUE(chest);
    const std::vector<HealthPickup*> hearts = FindAll<HealthPickup>();
    // None may be dropped for want of room, and each must keep more than 1.5 from the chest,
    // measured between the centres of the sprites.
    EXPECT_EQ(hearts.size(), left->otherItems.size());
    for (const HealthPickup* heart : hearts)
        EXPECT_GT(Vector2::Distance(heart->sprite()->WorldCenter(), chest->sprite()->WorldCenter()), 1.5f);
}

TEST_F(RunKeeperTest, APileOfSoulsWaitsForItsOwner) {
    constexpr int kBonfire = 1224;
    RunFrames(2);
    LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(kBonfire)->gameObject(), player);
    player->carriedConsumables.SetCurrency(30);
    player->DropPileOfSouls();
    GameManager::Instance()->SaveMidGameData();
    // The 30 coins are in the pile now, so the player is saved with none.
    EXPECT_EQ(SavedCoins(), 0);
    const Ref<MidGameFloorData> left = keeper->TakeFloor();
    // What the pile holds belongs to it and mustn't be listed a second time as a loose item.
    EXPECT_TRUE(left->otherItems.empty());

    auto* pile = FindFirst<PileOfDarkSoulsPickup>();
    const Vector3 place = pile->transform()->Position();
    // The items are objects of their own and go before the pile, whose list is needed to find
    // them.
    for (const Ref<PassiveItem>& item : pile->passiveItems) item->gameObject()->DestroyNow();
    pile->gameObject()->DestroyNow();
    GameManager::Instance()->Dungeon()->gameObject()->AddComponent<RunKeeper>()->RestoreFloor(left);
    RunFrames(60);
    pile = FindFirst<PileOfDarkSoulsPickup>();
    ASSERT_TRUE(pile);
    // Compared without height, which doesn't matter here.
    EXPECT_EQ(Vector2(pile->transform()->Position()), Vector2(place));
    EXPECT_FALSE(player->HasPassiveItem(kBonfire));
    pile->Interact(player);
    EXPECT_TRUE(player->HasPassiveItem(kBonfire));
    EXPECT_EQ(player->carriedConsumables.Currency(), 30);
}

TEST_F(RunKeeperTest, WhatSomebodyHasDroppedGivesItsArmourOnce) {
    constexpr int kHelmet = 1210;
    RunFrames(2);
    LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(kHelmet)->gameObject(), player);
    const float armour = player->healthHaver()->Armor();
    // Without any armour from the helmet the comparison at the end would pass for nothing.
    ASSERT_GT(armour, 0);
    DebrisObject* dropped = player->DropPassiveItem(player->passiveItems.back());
    LostThings::Note(dropped->gameObject()->GetComponentInChildren<PickupObject>(true));
    RunFrames(60);
    const Ref<MidGameFloorData> left = keeper->TakeFloor();
    dropped->gameObject()->DestroyNow();
    // Nothing lost lies here now, so the later answer must come from the restored helmet, which
    // still counts as lost.
    EXPECT_FALSE(LostThings::LieOnFloor());

    GameManager::Instance()->Dungeon()->gameObject()->AddComponent<RunKeeper>()->RestoreFloor(left);
    RunFrames(60);
    auto* found = FindFirst<PassiveItem>();
    ASSERT_TRUE(found);
    EXPECT_TRUE(LostThings::LieOnFloor()) << "the lift waits for him who lost it";
    found->Pickup(player);
    EXPECT_FALSE(LostThings::LieOnFloor());
    EXPECT_TRUE(player->HasPassiveItem(kHelmet));
    // Equal and not greater: the helmet gave its armour when it was first picked up and has to
    // remember that through the save.
    EXPECT_EQ(player->healthHaver()->Armor(), armour);
}

TEST_F(RunKeeperTest, WhatStoodOnTheFloorIsTakenOnce) {
    const auto place = [] {
        GameObject* television = OrvikResources::Load("Global Prefabs/Global Items/BustedTelevisionPlaceable");
        GameObject* placed = GameObject::Instantiate(television, {12, 5, 0});
        PlacedThing::Name(placed, GameManager::Instance()->PrimaryPlayer()->CurrentRoom());
        placed->GetComponent<PlacedThing>()->number = 0;  // as whenever this floor is made
        return placed->GetComponentInChildren<RobotUnlockTelevisionItem>();
    };
    RobotUnlockTelevisionItem* television = place();
    RunFrames(60);
    // A television that nobody has touched needs no entry.
    EXPECT_TRUE(keeper->TakeFloor()->state.things.empty());
    television->Interact(player);
    ASSERT_TRUE(player->HasActiveItem(television->PickupObjectId));
    Ref<MidGameFloorData> left = keeper->TakeFloor();
    // The entry says that its place is empty. The item itself is with the player, so the floor
    // doesn't list it.
    EXPECT_EQ(left->state.things.size(), 1u);
    EXPECT_TRUE(left->activeItems.empty());

    const Ref<RobotUnlockTelevisionItem> another = place();  // the floor was made anew
    GameManager::Instance()->Dungeon()->gameObject()->AddComponent<RunKeeper>()->RestoreFloor(left);
    RunFrames(60);
    // The Ref is false once its object is destroyed: the new television had to go, because he
    // carries the first.
    EXPECT_FALSE(another);

    player->UseItem();  // he throws it
    RunFrames(90);
    left = keeper->TakeFloor();
    // The empty place is still remembered, and the thrown television is now listed besides as an
    // item on the floor. Neither replaces the other.
    EXPECT_EQ(left->state.things.size(), 1u);
    EXPECT_EQ(left->activeItems.size(), 1u);
}

TEST_F(RunKeeperTest, WhoDrinksIsWellAlready) {
    constexpr int kFlask = 1117;
    RunFrames(2);
    LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(kFlask)->gameObject(), player);
    player->healthHaver()->ForceSetCurrentHealth(1);
    player->UseItem();
    for (int frame = 0; frame < 120; ++frame) {
        // The data is made from the player in each frame, beginning before the drink has had its
        // effect. It must say 2 at once, though he starts with 1, so that a save halfway doesn't
        // cost him the sip. It must not rise to 3 when the healing arrives.
        ASSERT_EQ(MidGamePlayerData(player).CurrentHealth, 2) << "in frame " << frame;
        RunFrames();
    }
    EXPECT_EQ(player->healthHaver()->GetCurrentHealth(), 2);
}
