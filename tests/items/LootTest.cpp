/*
 * Checks how loot is spawned, found, opened and taken in a small test level with one player.
 * Things are dropped near him or chests placed beside him, frames run until they settle, and then
 * they are taken by touch, by direct interaction or by a simulated key press. The results are read
 * from his purse, health and inventory and from the objects left in the scene. Chests draw from a
 * table cut down to passive items, so a find can be looked up among those he carries. The last
 * test loads the castle instead and looks at a treasure placed by the level itself.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "items/PassiveItem.h"
#include "items/loot/Chest.h"
#include "items/loot/ChestFuseController.h"
#include "items/loot/CoinBloop.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/LootEngine.h"
#include "items/loot/RewardManager.h"
#include "items/loot/RewardPedestal.h"
#include "items/pickups/AmmoPickup.h"
#include "items/pickups/CurrencyPickup.h"
#include "items/pickups/HealthPickup.h"
#include "items/pickups/PileOfDarkSoulsPickup.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/StaticReferenceManager.h"
#include "ui/GameUIRoot.h"
#include "ui/UINotificationController.h"
#include "world/breakables/MajorBreakable.h"
#include "world/debris/DebrisObject.h"

namespace {
// Ids in the pickup database, by which the things are spawned and recognised.
constexpr int kHeart = 85, kArmour = 120, kKey = 67, kWhetstone = 1103;

class LootTest : public testing::Test {
protected:
    // The player is fetched after a few frames, once the level has had time to set him up.
    LootTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(5);
        player = GameManager::Instance()->PrimaryPlayer();
    }
    // The centre of the player's body, which isn't the position of his transform. Warping uses the
    // latter.
    Vector2 Feet() const { return player->specRigidbody()->UnitCenter(); }
    // Lets it land.
    // Bodies that both rest don't meet.
    void Step() const {
        // One pixel is enough to make his body move and so meet what lies under it.
        player->specRigidbody()->ImpartedPixelsToMove = {1, 0};
        RunFrames(2);
    }
    // Spawned with no direction and no force, so it comes down at the given place. The frames let
    // it land before the player steps.
    void Drop(int pickupId, Vector2 place) const {
        LootEngine::SpawnItem(PickupObjectDatabase::GetById(pickupId)->gameObject(), place, {}, 0);
        RunFrames(90);
        Step();
    }
    // Copies the passive entries with their weights into a new table, so the shared reward table
    // stays as it is.
    static Ref<GenericLootTable> PassiveItems() {
        auto table = New<GenericLootTable>();
        for (const WeightedGameObject& entry :
             GameManager::Instance()->RewardManager()->ItemsLootTable->defaultItemDrops.elements)
            if (Is<PassiveItem>(PickupObjectDatabase::GetById(entry.pickupId))) table->defaultItemDrops.Add(entry);
        return table;
    }
    // The place becomes whole tiles, so a chest may stand a little off the given point.
    Chest* MakeChest(std::string_view name, Vector2 place) const {
        Chest* chest = Chest::Spawn(OrvikResources::Load<Chest>(name), IntVector2(place));
        // Without an id there is nothing to turn into. The question is then settled at once,
        // before frames run and before the test touches the chest.
        chest->MimicGuid.clear();
        chest->MaybeBecomeMimic();  // not this one
        // Replaced before opening, as the contents are drawn from it later.
        chest->lootTable.lootTable = PassiveItems();
        RunFrames(80);
        return chest;
    }

    Ref<PlayerController> player;
};

TEST_F(LootTest, KeysAreTakenByWhoStandsOnThem) {
    const int before = player->carriedConsumables.DuzEvudirs();
    // Right under him, to the left, and to the right and a little up: all three lie within reach.
    // No step is made, so a key must be taken as it lands.
    for (const Vector2 aside : {Vector2(), Vector2(-0.5f, 0), Vector2(0.5f, 0.3f)}) {
        LootEngine::SpawnItem(PickupObjectDatabase::GetById(kKey)->gameObject(), Feet() + aside, {}, 0);
        RunFrames(90);
    }
    EXPECT_EQ(player->carriedConsumables.DuzEvudirs(), before + 3);
}

TEST_F(LootTest, TakesHeartsAndArmourWhenTheyHelp) {
    HealthHaver& health = *player->healthHaver();
    // With full health the heart must stay on the ground.
    Drop(kHeart, Feet());
    EXPECT_EQ(FindAll<HealthPickup>().size(), 1);  // nobody needs it
    health.ForceSetCurrentHealth(1.5f);
    // The transform's position, because that is what warping sets. It brings him back to exactly
    // where the heart lies.
    Vector2 place = XY(player->transform()->Position());
    for (Vector2 to : {place + Vector2(3, 0), place}) {  // he may pass it until he has left it
        player->WarpToPoint(to);
        RunFrames(20);
        Step();
    }
    // 1.5 and one whole heart make 2.5.
    EXPECT_EQ(health.GetCurrentHealth(), 2.5f);
    EXPECT_TRUE(FindAll<HealthPickup>().empty());
    float armor = health.Armor();
    Drop(kArmour, Feet());
    // Armour is taken at once, though the health isn't full, and must not heal.
    EXPECT_EQ(health.Armor(), armor + 1);
    EXPECT_EQ(health.GetCurrentHealth(), 2.5f);
}

TEST_F(LootTest, PaysCoinsIntoThePurse) {
    PlayerConsumables& purse = player->carriedConsumables;
    int before = purse.Currency();
    LootEngine::SpawnCurrency(Feet() + Vector2(0, 4), 57);
    // Counted before a frame runs, while the coins are still apart from him.
    EXPECT_EQ(FindAll<CurrencyPickup>().size(), 4);  // 50, 5, 1 and 1
    RunFrames(180);                                  // they come to him
    EXPECT_EQ(purse.Currency(), before + 57);

    LootEngine::SpawnHealth(Feet() + Vector2(0, 4), 5);
    // Five units make three pickups, so at least one of them is worth more than one unit.
    EXPECT_EQ(FindAll<HealthPickup>().size(), 3);
}

TEST_F(LootTest, OpensChestsWithKeys) {
    PlayerConsumables& carried = player->carriedConsumables;
    Ref<Chest> chest = MakeChest("Loot/Chests/Blue", Feet() + Vector2(0, 1));
    carried.SetDuzEvudirs(0);
    // Without a key, the attempt must leave the chest both locked and shut.
    chest->Interact(player);
    EXPECT_TRUE(chest->IsLocked);
    EXPECT_FALSE(chest->IsOpen);

    LootEngine::SpawnItem(PickupObjectDatabase::GetById(kKey)->gameObject(), Feet(), {}, 0);
    // Stops as soon as the key is taken, so that what appears above his head is still there to be
    // counted.
    for (int i = 0; i < 90 && carried.DuzEvudirs() == 0; ++i) RunFrames();
    RunFrames(2);
    ASSERT_EQ(carried.DuzEvudirs(), 1);
    EXPECT_EQ(FindAll<CoinBloop>().size(), 2);  // it shows above his head
    EXPECT_EQ(player->GetLastInteractable(), chest);
    // Goes through the keyboard this time, so the choice of the nearest thing and the player's own
    // input are tested too. The key is released afterwards, or it would stay down for what
    // follows.
    InputFeed::Key(KeyCode::E, true);
    RunFrames(120);
    InputFeed::Key(KeyCode::E, false);
    EXPECT_TRUE(chest->IsOpen);
    EXPECT_EQ(carried.DuzEvudirs(), 0);

    ASSERT_EQ(chest->contents.size(), 1);
    std::vector<PassiveItem*> items = FindAll<PassiveItem>();
    ASSERT_EQ(items.size(), 1);
    // A blue chest promises quality C, but some items belong to several qualities and are allowed
    // as well.
    EXPECT_TRUE(items[0]->quality == PickupObjectItemQuality::C || items[0]->ItemSpansBaseQualityTiers);
    items[0]->Interact(player);
    // The contents and the item on the ground are compared by id, as they may be different
    // objects.
    EXPECT_TRUE(player->HasPassiveItem(chest->contents[0]->PickupObjectId));
    // An open chest gives nothing more. The one item found is the one he already has.
    chest->Interact(player);
    RunFrames(60);
    EXPECT_EQ(FindAll<PassiveItem>().size(), 1);
}

TEST_F(LootTest, GivesAFindToWhoPressedWhileHeMarvelledAtIt) {
    Ref<Chest> chest = MakeChest("Loot/Chests/Blue", Feet() + Vector2(0, 1));
    chest->ForceUnlock();
    chest->Interact(player);
    RunFrames(15);
    // Makes sure the key is pressed while he can't act, or the test would prove nothing.
    ASSERT_FALSE(player->AcceptingAnyInput());
    // A short press that ends long before he can move again. It must be remembered and give him
    // the item.
    InputFeed::Key(KeyCode::E, true);
    RunFrames(2);
    InputFeed::Key(KeyCode::E, false);
    RunFrames(120);
    ASSERT_EQ(chest->contents.size(), 1);
    EXPECT_TRUE(player->HasPassiveItem(chest->contents[0]->PickupObjectId));
}

TEST_F(LootTest, GivesAFindBeforeTheChestBesideIt) {
    // The two chests stand on either side, so after the first one opens, the same key could mean
    // its find or the other chest.
    Ref<Chest> chest = MakeChest("Loot/Chests/Blue", Feet() + Vector2(-1, 1));
    Ref<Chest> other = MakeChest("Loot/Chests/Blue", Feet() + Vector2(1, 1));
    for (Chest* each : {chest.Get(), other.Get()}) each->ForceUnlock();
    chest->Interact(player);
    for (int i = 0; i < 20 && !other->IsOpen; ++i) {  // he hammers the key
        // Down in even rounds and up in odd ones, six frames each, for at most 120 frames. It
        // stops when he has the item, because the next press may rightly open the other chest.
        InputFeed::Key(KeyCode::E, i % 2 == 0);
        RunFrames(6);
        if (player->HasPassiveItem(chest->contents[0]->PickupObjectId)) break;
    }
    InputFeed::Key(KeyCode::E, false);
    EXPECT_TRUE(player->HasPassiveItem(chest->contents[0]->PickupObjectId));
    EXPECT_FALSE(other->IsOpen);
}

TEST_F(LootTest, MeansTheChestHeLooksAt) {
    Ref<Chest> left = MakeChest("Loot/Chests/Blue", Feet() + Vector2(-1.5f, 1));
    Ref<Chest> right = MakeChest("Loot/Chests/Blue", Feet() + Vector2(1, 1));
    // The left chest is asked for farther away, 1.5 against 1, so where he looks must weigh more
    // than distance. The aim lies 5 to the side and 2 up.
    for (const auto& [chest, side] : {std::pair(left, -5.0f), std::pair(right, 5.0f)}) {
        player->forceAimPoint = player->CenterPosition() + Vector2(side, 2);
        RunFrames(3);
        EXPECT_EQ(player->GetLastInteractable(), chest) << side;
    }
}

TEST_F(LootTest, KeepsChestsLockedWhenAPlayerComesBack) {
    Ref<Chest> chest = MakeChest("Loot/Chests/Blue", Feet() + Vector2(0, 1));
    Vector3 place = chest->transform()->Position();
    // Nobody has come back yet, so this first call must change nothing. Then the chests are
    // unlocked for a while and must be locked again, in the same place.
    Chest::ToggleCoopChests(false);
    RunFrames();
    EXPECT_TRUE(chest->IsLocked);
    Chest::ToggleCoopChests(true);
    RunFrames();
    EXPECT_FALSE(chest->IsLocked);
    Chest::ToggleCoopChests(false);
    RunFrames();
    EXPECT_TRUE(chest->IsLocked);
    EXPECT_EQ(chest->transform()->Position(), place);
}

// On the screen of whoever comes back out of it, online.
TEST_F(LootTest, KnocksBeforeItOpensButNotForEver) {
    Ref<Chest> chest = MakeChest("Loot/Chests/Blue", Feet() + Vector2(0, 1));
    bool isOver = false;
    // The callback opens the chest when the knocking is over. It holds a reference to the local
    // flag, so it must run before the test ends.
    chest->BecomeCoopChest([&] {
        isOver = true;
        chest->Open(player, true);
    });
    Chest::ToggleCoopChests(false);  // the news that the player is back comes at once
    // The news must neither cut the knocking short nor keep it going: it isn't over after 5
    // frames, but it is after 180 more.
    RunFrames(5);
    EXPECT_FALSE(isOver);
    RunFrames(180);
    EXPECT_TRUE(isOver);
    // The opening animation must have got as far as this sprite.
    EXPECT_EQ(chest->sprite()->CurrentSprite()->name, "coop_chest_open_013");
}

TEST_F(LootTest, LeavesLittleOfBrokenChests) {
    RewardManager& rewards = *GameManager::Instance()->RewardManager();
    // With these chances at zero, a broken chest can leave only the plain remains, and the test
    // doesn't depend on luck.
    rewards.ChestDowngradeChance = rewards.ChestJunkChance = rewards.ChestExplosionChance = 0;
    Ref<Chest> chest = MakeChest("Loot/Chests/Blue", Feet() + Vector2(0, 1));
    // The second blow meets a chest that is already broken and must not bring out a second heart.
    for (int i = 0; i < 2; ++i) chest->majorBreakable()->ApplyDamage(1000, {0, 1}, false);
    RunFrames(120);
    EXPECT_TRUE(chest->IsBroken);
    EXPECT_FALSE(chest->IsOpen);
    std::vector<HealthPickup*> hearts = FindAll<HealthPickup>();
    ASSERT_EQ(hearts.size(), 1);
    EXPECT_EQ(hearts[0]->healAmount, 0.5f);
    // Nor does a broken chest give anything to someone who tries to open it.
    chest->Interact(player);
    RunFrames(60);
    EXPECT_EQ(FindAll<PickupObject>().size(), 2);  // with the hero's gun
}

// Nor where what it gives bounces back from a wall.
TEST_F(LootTest, HidesNothingBehindAnOpenChest) {
    // Three heights in the room, because the distance to the walls changes where the find comes to
    // rest.
    for (const float y : {2.0f, 3.0f, 8.0f}) {
        const Ref<Chest> chest = MakeChest("Loot/Chests/Blue", {20, y});
        // Filled by hand, so the find has a known name and can be looked up below.
        chest->contents = {PickupObjectDatabase::GetById(kWhetstone)};
        chest->ForceUnlock();
        chest->Open(player);
        RunFrames(400);
        GameObject* find = FindObject("Whetstone(Clone)");
        ASSERT_TRUE(find);
        const float place = find->transform()->Position().y;
        // It must lie either below the middle of the chest's body, in front of it, or above the
        // top of its picture. Anything between would be covered.
        EXPECT_TRUE(place < chest->specRigidbody()->UnitCenter().y || place > chest->sprite()->WorldTopCenter().y) << y;
        // Both go at once, so the next round finds its own item and not this one.
        find->DestroyNow();
        chest->gameObject()->DestroyNow();
    }
}

TEST_F(LootTest, FusesBurnOnWhenSomebodyComesBack) {
    Ref<Chest> chest = MakeChest("Loot/Chests/Blue", Feet() + Vector2(0, 1));
    chest->lootTable.CompletesSynergy = true;  // then it always has one
    // Configured again after the change, so the chest takes it into account. Entering the room
    // then lights the fuse.
    chest->ConfigureOnPlacement(player->CurrentRoom());
    player->CurrentRoom()->Entered(player);
    RunFrames(300);
    chest->gameObject()->SetActive(false);  // as its room is meanwhile
    // Longer than the fuse burns, but the chest is switched off, so this time must not count.
    RunFrames(900);
    chest->gameObject()->SetActive(true);
    // The chest has been active for 300 + 60 = 360 frames and must still be whole. With 300 more,
    // 660 in all, it must have burst. A fuse that started anew or never went on would fail the
    // last check.
    RunFrames(60);
    EXPECT_FALSE(chest->IsBroken);
    RunFrames(300);
    EXPECT_TRUE(chest->IsBroken);
}

TEST_F(LootTest, FusesHissNoLongerThanTheyBurn) {
    GameManager::AttemptSoundEngineInitialization();
    // Runs one frame and looks for a sample above a small threshold, so faint remains count as
    // silence.
    const auto isHeard = [] {
        RunFrames();
        return std::ranges::any_of(Audio::FrameSound(), [](float sample) { return std::abs(sample) > 1e-4f; });
    };
    // The hiss must end both when the chest is broken early and when the fuse burns down. The
    // second takes longer, hence 900 frames instead of 300.
    for (const bool isBrokenInTime : {true, false}) {
        Ref<Chest> chest = MakeChest("Loot/Chests/Blue", Feet() + Vector2(0, 1));
        chest->lootTable.CompletesSynergy = true;  // then it always has one
        chest->ConfigureOnPlacement(player->CurrentRoom());
        Audio::StopAll();  // the level has its own sounds
        player->CurrentRoom()->Entered(player);
        RunFrames(60);
        EXPECT_TRUE(isHeard());
        if (isBrokenInTime) chest->majorBreakable()->Break({0, 1});
        RunFrames(isBrokenInTime ? 300 : 900);
        EXPECT_TRUE(chest->IsBroken);
        EXPECT_FALSE(isHeard());
    }
}

TEST_F(LootTest, CountsChestsByWhatTheyHold) {
    Chest* chest = MakeChest("Loot/Chests/Wood", Feet() + Vector2(0, 1));
    // Making the chest may already have counted it, so the counters start from zero here.
    LootEngine::ClearPerLevelData();
    chest->SetChestType(Chest::GeneralChestType::WEAPON);
    EXPECT_EQ(StaticReferenceManager::WeaponChestsSpawnedOnFloor, 1);
    // A change of type must move the chest from one count to the other, not add it twice.
    chest->SetChestType(Chest::GeneralChestType::ITEM);
    EXPECT_EQ(StaticReferenceManager::WeaponChestsSpawnedOnFloor, 0);
    EXPECT_EQ(StaticReferenceManager::ItemChestsSpawnedOnFloor, 1);
    EXPECT_EQ(GameManager::Instance()->RewardManager()->GetQualityFromChest(chest), PickupObjectItemQuality::D);
    // The counters are static and would go on into the next test.
    LootEngine::ClearPerLevelData();
}

// Also those that stand alone, as a prize does.
TEST_F(LootTest, ChestsHoldWhatTheirColourPromises) {
    using Quality = PickupObjectItemQuality;
    for (const auto& [name, quality] : {std::pair("Blue", Quality::C), std::pair("Red", Quality::A)}) {
        Chest* chest = MakeChest(std::string("Loot/Chests/") + name, Feet() + Vector2(0, 1));
        // Predicting fills the contents without opening the chest, so their quality can be read at
        // once.
        ASSERT_EQ(chest->PredictContents(player).size(), 1u);
        EXPECT_EQ(chest->contents[0]->quality, quality);
    }
}

TEST_F(LootTest, SpreadsAmmunitionOverAllGuns) {
    // The second gun ends up in hand. The first one added stands at index 1, behind the one he
    // started with.
    for (int id : {1001, 1002}) player->inventory->AddGunToInventory(As<Gun>(PickupObjectDatabase::GetById(id)), true);
    Gun* inHand = player->CurrentGun();
    Gun* other = player->inventory->AllGuns()[1];
    // Both are emptied, so the count afterwards is exactly the share each received.
    inHand->ammo = other->ammo = 0;
    Drop(600, Feet());
    AmmoPickup* box = FindFirst<AmmoPickup>();
    ASSERT_TRUE(box);
    UINotificationController* banner = GameUIRoot::Instance()->notificationController;
    // Fills the banner first, so the message of the box has to wait its turn.
    banner->DoCustomNotification("gun", "", nullptr, -1);
    RunFrames(5);
    box->Interact(player);
    // The gun in hand gets half, rounded up, and the other a fifth, rounded down. With a maximum
    // of 25 that is 26 / 2 = 13 and 25 / 5 = 5.
    EXPECT_EQ(inHand->ammo, (inHand->AdjustedMaxAmmo() + 1) / 2);
    EXPECT_EQ(other->ammo, other->AdjustedMaxAmmo() / 5);
    EXPECT_TRUE(box->PickedUp());
    int framesRead = 0;
    // Counts the frames in which the banner shows some text other than the first.
    for (int i = 0; i < 900; ++i, RunFrames())
        framesRead += banner->Panel()->IsVisible() && banner->NameLabel->Text() != "GUN";
    EXPECT_GT(framesRead, 240) << "what was told before it has taken its time";
}

TEST_F(LootTest, RewardsWhoClearsARoom) {
    FloorRewardData& floorData = *GameManager::Instance()->RewardManager()->CurrentRewardData();
    // All chances are set to 1, so the reward is certain to be a chest with ammunition beside it.
    floorData.ChestSystem_ChestChanceLowerBound = floorData.ChestSystem_ChestChanceUpperBound = 1;
    floorData.PercentOfRoomClearRewardsThatAreChests = 1;
    floorData.FloorChanceToDropAmmo = 1;
    player->inventory->AddGunToInventory(As<Gun>(PickupObjectDatabase::GetById(1001)), true);
    RoomHandler& room = *GameManager::Instance()->Dungeon()->data->rooms[0];
    // Clearing the same room again must add neither a chest nor a box, so the counts are the same
    // in both rounds.
    for (int i = 0; i < 2; ++i) {
        room.HandleRoomClearReward();
        RunFrames(120);
        std::vector<Chest*> chests = FindAll<Chest>();
        ASSERT_EQ(chests.size(), 1);
        // Registered with the room, so that the player can interact with it.
        EXPECT_TRUE(room.IsRegistered(chests[0]));
        EXPECT_TRUE(chests[0]->lootTable.lootTable);
        const std::vector<AmmoPickup*> ammo = FindAll<AmmoPickup>();
        ASSERT_EQ(ammo.size(), 1);
        EXPECT_TRUE(ammo[0]->specRigidbody()->CollideWithOthers) << "one sees it, and walks over it in vain";
        const Vector2 way = ammo[0]->sprite()->WorldCenter() - chests[0]->sprite()->WorldCenter();
        EXPECT_GT(way.Magnitude(), 1.5f) << "the lid would hide it";
    }
}

TEST_F(LootTest, GivesWhatAPedestalShows) {
    auto* prefab = OrvikResources::Load<RewardPedestal>("Loot/Pedestal");
    RewardPedestal* pedestal = RewardPedestal::Spawn(prefab, IntVector2(Feet() + Vector2(0, 1)));
    // These are set before a frame runs, so the pedestal is no mimic and shows the chosen item.
    pedestal->MimicGuid.clear();
    pedestal->UsesSpecificItem = true;
    pedestal->SpecificItemId = kWhetstone;
    RunFrames(90);
    EXPECT_EQ(player->GetLastInteractable(), pedestal);
    // The second time finds it empty, so he has the item once.
    for (int i = 0; i < 2; ++i) pedestal->Interact(player);
    EXPECT_TRUE(player->HasPassiveItem(kWhetstone));
    EXPECT_EQ(player->passiveItems.size(), 1);
}

TEST_F(LootTest, LetsTakeWhatLiesInANest) {
    RoomHandler* room = GameManager::Instance()->Dungeon()->data->Entrance;
    GameObject* original = OrvikResources::Load("Items/Nest");
    auto* nest = GameObject::Instantiate(original, Vector3(Feet() + Vector2(0, 1)))->GetComponent<RewardPedestal>();
    // The nest is copied directly from its prefab, so this call is what registers it with the
    // room.
    nest->ConfigureOnPlacement(room);
    RunFrames(10);
    EXPECT_TRUE(room->IsRegistered(nest));
}

TEST_F(LootTest, GivesSoulsBackToTheirOwner) {
    // The pile takes the whole purse, which is therefore empty afterwards. The 3 coins given next
    // show whether the pile adds to the purse or replaces it.
    player->carriedConsumables.SetCurrency(57);
    player->DropPileOfSouls();
    RunFrames();
    auto* pile = FindFirst<PileOfDarkSoulsPickup>();
    ASSERT_TRUE(pile);
    EXPECT_EQ(player->carriedConsumables.Currency(), 0);
    player->carriedConsumables.SetCurrency(3);
    player->healthHaver()->ForceSetCurrentHealth(1);
    // Marked for another player, so it must give him nothing.
    pile->TargetPlayerID = 1;
    pile->Interact(player);
    EXPECT_EQ(player->carriedConsumables.Currency(), 3);
    pile->TargetPlayerID = player->PlayerIDX;
    // Taken twice but paid once: 3 + 57 = 60. Health stays at 1, as the pile gives money back and
    // doesn't heal.
    for (int i = 0; i < 2; ++i) pile->Interact(player);
    EXPECT_EQ(player->carriedConsumables.Currency(), 60);
    EXPECT_EQ(player->healthHaver()->GetCurrentHealth(), 1);
}

// Stands outside the fixture, because it needs the real level and its own placement of chests.
TEST(CastleLootTest, KeepsATreasureInItsOwnRoom) {
    Scenes::Load("castle");
    GameManager* game = GameManager::Instance();
    // Waits first for the level and the player, then for the moment he may act. Both loops are
    // limited, so a level that fails to load can't hang the tests.
    for (int i = 0; i < 1000 && (game->IsLoadingLevel() || !game->PrimaryPlayer()); ++i) RunFrames();
    for (int i = 0; i < 300 && game->PrimaryPlayer()->CurrentInputState() != PlayerInputState::AllInput; ++i)
        RunFrames();
    // There may be another one in a secret room.
    const auto& chests = StaticReferenceManager::AllChests;
    // Picks the chest by the kind of room it belongs to, not by its order in the list.
    auto found = std::ranges::find_if(chests, [](const Ref<Chest>& chest) {
        return chest->GetAbsoluteParentRoom()->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::REWARD;
    });
    ASSERT_NE(found, chests.end());
    Ref<Chest> chest = *found;
    EXPECT_TRUE(chest->GetAbsoluteParentRoom()->IsRegistered(chest));

    PlayerController* player = game->PrimaryPlayer();
    // One key is enough for the chest, whether or not it is locked. He is put just below it, where
    // it must be the thing he would interact with.
    player->carriedConsumables.SetDuzEvudirs(1);
    player->WarpToPoint(XY(chest->transform()->Position()) - Vector2(0, 1));
    RunFrames(30);
    EXPECT_EQ(player->GetLastInteractable(), chest);
    chest->Interact(player);
    RunFrames(60);
    EXPECT_TRUE(chest->IsOpen);
    EXPECT_EQ(chest->contents.size(), 1);
}
}  // namespace
