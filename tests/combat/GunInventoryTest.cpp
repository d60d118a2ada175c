/*
 * Drives a player's inventory inside a real level and checks how it switches, merges, drops,
 * reloads and drains guns. The fixture starts the level and keeps the player's inventory. Add then
 * puts guns of chosen ids beside the one he starts with, and the tests judge the result by the
 * current gun, the list and the ammunition. Where reloads, beams or windows take time, frames must
 * run between the action and the check.
 */
#include "combat/guns/GunInventory.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "combat/beams/BeamController.h"
#include "combat/guns/Gun.h"
#include "combat/guns/ProjectileModule.h"
#include "core/GameWindows.h"
#include "dungeon/Dungeon.h"
#include "engine/content/Preferences.h"
#include "engine/content/Resources.h"
#include "engine/input/Input.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"

// The hero of the test level, who has his first gun, and more of other kinds.
class GunInventoryTest : public testing::Test {
protected:
    // The level gets five frames before the player and his inventory are fetched, so that its
    // objects have come to life by then.
    GunInventoryTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(5);
        player = GameManager::Instance()->PrimaryPlayer();
        guns = player->inventory;
    }
    // One prefab serves for each id, since the id written here is what makes it another kind. Use
    // the returned gun, not the one built here: for an id already carried, the inventory hands
    // back the gun it had. Infinite ammunition is switched off so that rounds can be counted.
    Gun* Add(int id, int ammo = 50) {
        GameObject* object = GameObject::Instantiate(OrvikResources::Load("Guns/Shardcaster"));
        Gun* gun = object->GetComponent<Gun>();
        gun->PickupObjectId = id;
        gun->ammo = ammo;
        gun->maxAmmo = 100;
        gun->LocalInfiniteAmmo = false;
        return guns->AddGunToInventory(gun);
    }

    PlayerController* player;
    GunInventory* guns;
};

TEST_F(GunInventoryTest, ChangesRoundAndRound) {
    Add(1001);
    Add(1002);
    ASSERT_EQ(guns->AllGuns().size(), 3u);
    // With three guns the index wraps both ways: from 0, -1 gives 2, then 2 + 5 = 7 gives 1, then
    // 0, then 0 again, and -7 gives 2.
    for (auto [change, index] : {std::pair{-1, 2}, {5, 1}, {-1, 0}, {0, 0}, {-7, 2}}) {
        guns->ChangeGun(change);
        EXPECT_EQ(guns->CurrentGun(), guns->AllGuns()[index]) << change;
        for (const Ref<Gun>& gun : guns->AllGuns())
            EXPECT_EQ(gun->gameObject()->IsActive(), gun == guns->CurrentGun()) << change;
    }
}

TEST_F(GunInventoryTest, TakesTheAmmunitionOfASecondCopy) {
    Gun* gun = Add(1001, 50);
    // The rounds go over to the gun already carried, 50 + 30 = 80, and the list stays at two.
    EXPECT_EQ(Add(1001, 30), gun);
    EXPECT_EQ(guns->AllGuns().size(), 2u);
    EXPECT_EQ(gun->ammo, 80);
}

TEST_F(GunInventoryTest, LosesTheGunInHandInSpiteOfTheLock) {
    Gun* first = guns->CurrentGun();
    Gun* second = Add(1001);
    guns->ChangeGun(1);
    guns->GunLocked.AddOverride("test");
    // The lock makes this change do nothing, so the second gun stays in hand. Destroying it must
    // still move the hand on to the first.
    guns->ChangeGun(1);
    ASSERT_EQ(guns->CurrentGun(), second);
    guns->DestroyGun(second);
    EXPECT_EQ(guns->CurrentGun(), first);
}

TEST_F(GunInventoryTest, LetsGoOfTheSecondGunOfAPair) {
    Gun* second = Add(1001);
    guns->SetDualWielding(true, "test");
    // A change by 0 keeps the first gun in hand, and the second of the pair can be read after it.
    guns->ChangeGun(0);
    ASSERT_EQ(guns->CurrentSecondaryGun(), second);
    guns->RemoveGunFromInventory(second);
    second->DropGun(0.5f);
    // The pair ends after its second gun has gone into the world. That must not switch off an
    // object the inventory no longer holds.
    guns->SetDualWielding(false, "test");
    EXPECT_EQ(guns->CurrentSecondaryGun(), nullptr);
    EXPECT_TRUE(second->gameObject()->IsActive());
}

TEST_F(GunInventoryTest, NoBeamOutlastsTheFirstGunOfAPair) {
    for (const bool isDropped : {true, false}) {
        Gun* beaconet = guns->AddGunToInventory(OrvikResources::Load("Guns/Beaconet")->GetComponent<Gun>(), true);
        guns->SetDualWielding(true, "test");
        guns->ChangeGun(0);
        InputFeed::MouseButton(0, true);
        RunFrames(30);
        // Without this the last check would pass even if no beam had ever been fired.
        ASSERT_FALSE(FindAll<BeamController>().empty());
        // Both branches of the operator must have the type void, hence the cast on the dropped
        // gun's result.
        isDropped ? void(player->ForceDropGun(beaconet)) : guns->DestroyGun(beaconet);
        InputFeed::MouseButton(0, false);
        RunFrames(60);
        EXPECT_TRUE(FindAll<BeamController>().empty()) << isDropped;
    }
}

TEST_F(GunInventoryTest, DropsTheGunInHandWhenThereIsNoRoom) {
    Gun* first = guns->CurrentGun();
    // With one place only, the newcomer takes the hand and the former gun lies in the world
    // without an owner.
    guns->maxGuns = 1;
    Gun* second = Add(1001);
    EXPECT_EQ(guns->AllGuns().size(), 1u);
    EXPECT_EQ(guns->CurrentGun(), second);
    EXPECT_TRUE(first->IsInWorld());
    EXPECT_EQ(first->CurrentOwner(), nullptr);
}

TEST_F(GunInventoryTest, ReloadsGunsThatWerePutAway) {
    Gun* gun = guns->CurrentGun();
    gun->SetClipShotsRemaining(1);
    Add(1001);
    guns->ChangeGun(1);
    // One reload time at sixty frames a second isn't enough for a gun that was put away. Its clip
    // is full once two have passed, with five frames to spare.
    RunFrames(static_cast<int>(gun->reloadTime * 60));
    EXPECT_EQ(gun->ClipShotsRemaining(), 1);
    RunFrames(static_cast<int>(gun->reloadTime * 60) + 5);
    EXPECT_EQ(gun->ClipShotsRemaining(), gun->ClipCapacity());
}

TEST_F(GunInventoryTest, DrainsWholeRoundsOfGunsThatRunDry) {
    Gun *endless = guns->CurrentGun(), *gun = Add(1001, 50);
    ASSERT_TRUE(endless->InfiniteAmmo());
    for (int ammo : {50, 50, 49, 49, 48}) {
        // Each call takes 0.4 of a round, 0.004 of 100, and fractions add up: 0.4, 0.8, 1.2, 1.6,
        // 2.0 leave 50, 50, 49, 49, 48.
        guns->HandleAmmoDrain(0.004f);
        EXPECT_EQ(gun->ammo, ammo);
        EXPECT_EQ(endless->ammo, endless->maxAmmo);
    }
}

// On another device nothing has been explained yet. There it would stand before the floor, and hold it up.
TEST_F(GunInventoryTest, ExplainsGunsWhenOneIsFoundAndNotOnTheWayBackToARun) {
    GameObject::Instantiate(Resources::Load<GameObject>("GameEntry"));
    RunFrames(2);
    Preferences::SetInt("Wir_Tut_WP", 0);
    // The way back comes first, because a window opened by the other case would still be there.
    // Two ids make both guns new finds, and the shared flag ends as false.
    for (const bool isGoingBack : {true, false}) {
        Dungeon::ShouldAttemptToLoadFromMidgameSave = isGoingBack;
        Add(isGoingBack ? 1001 : 1002);
        EXPECT_EQ(GameWindows::IsOpen(UIWindowId::Tutorial), !isGoingBack);
    }
}
