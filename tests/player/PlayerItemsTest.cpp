/*
 * Gives the hero active items with ids chosen by the test and checks how the list, the selected
 * item and the use key behave. Items go in through Take, and Ids reads the list back in its order.
 * Most checks follow at once; frames run only where stacking or input needs them.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/HealthHaver.h"
#include "engine/input/Input.h"
#include "items/active/PlayerItem.h"
#include "items/passive/RationItem.h"
#include "player/PlayerController.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "world/debris/DebrisObject.h"

namespace {
class PlayerItemsTest : public testing::Test {
protected:
    PlayerItemsTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(5);
        player = GameManager::Instance()->PrimaryPlayer();
    }
    // The id is set before he is equipped, because items are told apart by it; two with the same
    // id become one.
    PlayerItem* Take(int id, bool isSelected = false) {
        auto* item = GameObject::Create("Item")->AddComponent<RationItem>();
        item->PickupObjectId = id;
        player->GetEquippedWith(item, isSelected);
        return item;
    }
    std::vector<int> Ids() const {
        std::vector<int> ids;
        for (const Ref<PlayerItem>& item : player->activeItems) ids.push_back(item->PickupObjectId);
        return ids;
    }

    PlayerController* player;
};

TEST_F(PlayerItemsTest, TheSelectedItemMakesRoomForANewOne) {
    Take(9001);
    Take(9002, true);
    EXPECT_EQ(player->CurrentItem()->PickupObjectId, 9002);
    // 9002 was selected and has to go, so 9001 and 9003 remain.
    Take(9003);
    EXPECT_EQ(Ids(), (std::vector{9001, 9003}));
    EXPECT_EQ(player->CurrentItem()->PickupObjectId, 9003);
    player->RemoveActiveItem(9003);
    EXPECT_EQ(player->CurrentItem()->PickupObjectId, 9001);
    // Announced first, since the second removal finds nothing and reports an error.
    ExpectError("pickupId = 9003");
    player->RemoveActiveItem(9003);
}

TEST_F(PlayerItemsTest, WhatTheTutorialKeepsToItselfSilencesNoOtherFind) {
    GameManager::Instance()->InTutorial = true;
    Take(9001);
    DebrisObject* dropped = player->DropActiveItem(player->CurrentItem());
    ASSERT_TRUE(dropped);
    dropped->gameObject()->GetComponentInChildren<PlayerItem>()->Interact(player);
    EXPECT_EQ(Ids(), std::vector{9001});
    EXPECT_FALSE(EncounterTrackable::SuppressNextNotification);
}

TEST_F(PlayerItemsTest, ItemsOfAKindStack) {
    Ref<PlayerItem> first = Take(9001), second = Take(9001);
    RunFrames();
    EXPECT_EQ(Ids(), std::vector{9001});
    EXPECT_EQ(first->numberOfUses, 2);
    // The second was merged into the first and destroyed, which empties its Ref.
    EXPECT_FALSE(second);
}

TEST_F(PlayerItemsTest, AKeyUsesTheItemOnceAndAtOnce) {
    static int s_uses;
    s_uses = 0;
    Take(9001, true);
    player->SetCurrentInputState(PlayerInputState::AllInput);
    player->OnUsedPlayerItem.Add<+[](PlayerController*, PlayerItem*) { ++s_uses; }>();
    // Leaves the ration something to heal.
    player->healthHaver()->ForceSetCurrentHealth(1);
    InputFeed::Key(KeyCode::Space, true);
    RunFrames(2);
    EXPECT_EQ(s_uses, 1);
    // The key is still down, and the new item must not be used by the same press.
    Take(9002, true);
    RunFrames(10);
    InputFeed::Key(KeyCode::Space, false);
    RunFrames(5);
    EXPECT_EQ(s_uses, 1);
}
}  // namespace
