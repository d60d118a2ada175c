/*
 * Checks the rules by which Barter decides whether a pickup would help a player, what the player
 * can give up and what a rainbow run withholds. The fixture loads a level and takes its primary
 * player, and the tests then set health, inventory or run state directly and compare Barter's
 * answers. Guns looked up by id are the database's own objects, while ammunition and drops are
 * tested on the copies in the player's inventory.
 */
#include "items/Barter.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "items/pickups/HealthPickup.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/GlobalItemIds.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"

namespace {
struct BarterTest : testing::Test {
    BarterTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        // The frames must run before the player is fetched from the level just instantiated.
        RunFrames(5);
        player = GameManager::Instance()->PrimaryPlayer();
    }
    // The flag sits on a shared instance, not in the fixture, so it is cleared here even when an
    // expectation has failed.
    ~BarterTest() override { GameStatsManager::Instance()->rainbowRunToggled = false; }

    HealthHaver& Health() const { return *player->healthHaver(); }
    static Gun* Original(int id) { return As<Gun>(PickupObjectDatabase::GetById(id)); }

    Ref<PlayerController> player;
};
}  // namespace

TEST_F(BarterTest, HeartsAndArmourAreForThoseWhomTheyHelp) {
    // Swapping exchanges the two rules: at 6 of 6 armour is normally wanted and hearts are not,
    // but swapped it is the reverse. At 5 of 6 both are wanted either way.
    const struct {
        const char* who;
        float health, maximum;
        bool isSwapped, needsHearts, needsArmor;
    } cases[] = {{"whole", 6, 6, false, false, true},
                 {"wounded", 5, 6, false, true, true},
                 {"without any health", 0, 0, false, false, true},
                 {"whole, hearts are armour for him", 6, 6, true, true, false},
                 {"wounded, hearts are armour for him", 5, 6, true, true, true}};
    auto* hearts = GameObject::Create("Heart")->AddComponent<HealthPickup>();
    auto* armor = GameObject::Create("Armour")->AddComponent<HealthPickup>();
    // Healing is zeroed so that only the armour can make this pickup useful.
    armor->healAmount = 0;
    armor->armorAmount = 1;
    for (const auto& it : cases) {
        Health().maximumHealth = it.maximum;
        Health().currentHealth = it.health;
        player->HealthAndArmorSwapped = it.isSwapped;
        EXPECT_EQ(Barter::IsOfUse(*hearts, *player), it.needsHearts) << it.who;
        EXPECT_EQ(Barter::IsOfUse(*armor, *player), it.needsArmor) << it.who;
    }
    // The last row's swap and maximum of 6 still apply here. With no health, giving 1 of 1 armour
    // would leave nothing, while 1 of 2 leaves one.
    Health().currentArmor = 1;
    Health().currentHealth = 0;
    EXPECT_FALSE(Barter::CanSpareArmor(*player, 1)) << "he lives on it";
    Health().currentArmor = 2;
    EXPECT_TRUE(Barter::CanSpareArmor(*player, 1));
}

TEST_F(BarterTest, AmmunitionIsForGunsThatTakeIt) {
    EXPECT_FALSE(Barter::IsAmmoOfUse(nullptr));
    EXPECT_FALSE(Barter::IsAmmoOfUse(player->CurrentGun())) << "it never runs dry";
    Gun* gun = player->inventory->AddGunToInventory(Original(1002), true);
    EXPECT_FALSE(Barter::IsAmmoOfUse(gun)) << "full";
    EXPECT_FALSE(Barter::IsOfUse(*Original(1002), *player)) << "another one only brings ammunition";
    // One round below full is enough to turn both answers.
    gun->LoseAmmo(1);
    EXPECT_TRUE(Barter::IsAmmoOfUse(gun));
    EXPECT_TRUE(Barter::IsOfUse(*Original(1002), *player));
    gun->RequiresFundsToShoot = true;
    EXPECT_FALSE(Barter::IsAmmoOfUse(gun)) << "it fires coins";
}

TEST_F(BarterTest, WhoGetsHisGunsByChanceNeitherBuysNorGivesAny) {
    player->inventory->AddGunToInventory(Original(1002), true);
    EXPECT_TRUE(Barter::CanSpareLoadedGun(*player));
    EXPECT_TRUE(Barter::IsOfUse(*Original(1003), *player));
    player->CharacterUsesRandomGuns = true;
    EXPECT_FALSE(Barter::CanSpareGun(*player));
    EXPECT_FALSE(Barter::IsOfUse(*Original(1003), *player));
    EXPECT_FALSE(Barter::MayDrop(*player->CurrentGun(), *player));
}

TEST_F(BarterTest, NoGunIsOfferedToDropThatStaysWhereItIs) {
    for (const int id : {1002, 1003}) player->inventory->AddGunToInventory(Original(id), true);
    // The locked pass must come first: its drops fail, so both guns are still owned when the
    // unlocked pass really drops them.
    for (const bool isLocked : {true, false}) {
        isLocked ? player->inventory->GunLocked.Hold(player) : player->inventory->GunLocked.LetGo(player);
        for (const int id : {1002, 1003}) {
            Gun* gun = player->inventory->GetOwnedCopy(Original(id));
            EXPECT_EQ(Barter::MayDrop(*gun, *player), !isLocked) << id;
            EXPECT_EQ(static_cast<bool>(player->ForceDropGun(gun)), !isLocked) << id;
        }
    }
}

TEST_F(BarterTest, OnlyTheChestOfARainbowRunHasGunsAndItems) {
    const PickupObject& key = *PickupObjectDatabase::GetById(GlobalItemIds::Key);
    EXPECT_FALSE(Barter::IsKeptBack(*Original(1002)));
    GameStatsManager::Instance()->rainbowRunToggled = true;
    EXPECT_TRUE(Barter::IsKeptBack(*Original(1002)));
    EXPECT_FALSE(Barter::IsKeptBack(key));
}
