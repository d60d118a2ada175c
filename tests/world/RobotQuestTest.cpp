/*
 * Plays a quest in prepared scenes and reads how far it has got from the flags and the floor
 * number in GameStatsManager. The fixture loads a scene, lets it settle and takes its hero; each
 * test then uses the objects in the scene and looks at what the hero still carries. The television
 * goes through the hero's active items, while the arm and the balloons have to be gone from his
 * additional items at the end. What enemies hide is counted from their drops, without a fight.
 */
#include <gtest/gtest.h>

#include "../dungeon/CastleFloor.h"
#include "../text/Conversation.h"
#include "actors/AIActor.h"
#include "engine/scene/Scene.h"
#include "items/IPlayerInteractable.h"
#include "items/active/RobotArmBalloonsItem.h"
#include "items/active/RobotArmItem.h"
#include "items/active/RobotUnlockTelevisionItem.h"
#include "items/loot/LootEngine.h"
#include "player/PlayerController.h"
#include "run/GameStatsManager.h"
#include "run/GlobalItemIds.h"
#include "run/PickupObjectDatabase.h"
#include "run/StaticReferenceManager.h"
#include "run/TombrelFlags.h"

// A robot's face, which is carried down to the forge, and its arm, which goes up from there floor by floor.
namespace {
class RobotQuestTest : public testing::Test {
protected:
    // Has to come first in a test, since hero is null until then and the other steps hand it on.
    // The 120 frames after the floor is ready leave its objects time to set themselves up.
    void Enter(const char* scene) {
        Scenes::Load(scene);
        WaitForFloor();
        RunFrames(120);
        hero = GameManager::Instance()->PrimaryPlayer();
    }
    static GameStatsManager& stats() { return *GameStatsManager::Instance(); }
    // Adds up matching drops over all listed enemies, so one enemy with two of them counts as two.
    static int CountHidden(int pickupId) {
        int count = 0;
        for (const AIActor* enemy : StaticReferenceManager::AllEnemies)
            count +=
                static_cast<int>(std::ranges::count_if(enemy->AdditionalSimpleItemDrops, [&](const PickupObject* item) {
                    return item->PickupObjectId == pickupId;
                }));
        return count;
    }
    // Picks up a new copy of the database's template where the hero stands. The original stays as
    // it is, so the same id can be taken again and no enemy has to die for it.
    void Take(int pickupId) {
        const GameObject* original = PickupObjectDatabase::GetById(pickupId)->gameObject();
        GameObject::Instantiate(original, hero->transform()->Position())->GetComponent<PickupObject>()->Pickup(hero);
    }
    // By the template's name.
    static GameObject* Find(const std::string& name) { return FindObject(name + "(Clone)"); }

    Ref<PlayerController> hero;
};
}  // namespace

TEST_F(RobotQuestTest, WhoRollsLosesTheTelevision) {
    Enter("television");
    EXPECT_FALSE(Find("MaintenanceRoom")->transform()->Find("Pack")->gameObject()->IsActive());
    auto* television = FindFirst<RobotUnlockTelevisionItem>();
    ASSERT_TRUE(television);
    television->Interact(hero);
    ASSERT_TRUE(hero->HasActiveItem(television->PickupObjectId));
    hero->StartBrindlecrest({1, 0});
    RunFrames(90);
    EXPECT_TRUE(hero->activeItems.empty());
    // Looked up anew instead of through the old pointer, since what lies on the floor now need not
    // be the object that was picked up.
    television = FindFirst<RobotUnlockTelevisionItem>();
    ASSERT_TRUE(television);
    television->Interact(hero);
    EXPECT_EQ(hero->activeItems.size(), 1u);
}

TEST_F(RobotQuestTest, TheBlacksmithMakesAFaceOfTheTelevision) {
    Enter("tarpaulin");
    // A flag already set would let the check below pass without the smith's doing anything.
    stats().SetFlag(TombrelFlags::BLACKSMITH_RECEIVED_BUSTED_TELEVISION, false);
    // The scene itself has to give the hero his item, or an empty list at the end would prove
    // nothing.
    ASSERT_FALSE(hero->activeItems.empty());
    for (TalkDoerLite* smith : FindAll<TalkDoerLite>())
        if (smith->Name() == "Smith") Converse(smith, hero);
    EXPECT_TRUE(stats().GetFlag(TombrelFlags::BLACKSMITH_RECEIVED_BUSTED_TELEVISION));
    EXPECT_TRUE(hero->activeItems.empty());
}

TEST_F(RobotQuestTest, TheArmWaitsBesideTheBlacksmith) {
    Enter("tarpaulin");
    EXPECT_EQ(CountHidden(GlobalItemIds::RobotArm), 0);
    auto* arm = FindFirst<RobotArmItem>();
    ASSERT_TRUE(arm);
    arm->Pickup(hero);
    // Picking up the arm is what hides the balloons: no enemy had the arm before, and now one has
    // the balloons.
    EXPECT_EQ(CountHidden(GlobalItemIds::RobotBalloons), 1);
    Take(GlobalItemIds::RobotBalloons);
    EXPECT_EQ(stats().CurrentRobotArmFloor, 4);
    // The same pair once more on the same floor has to give 4 again, not count on to 3.
    Take(GlobalItemIds::RobotArm);
    Take(GlobalItemIds::RobotBalloons);
    EXPECT_EQ(stats().CurrentRobotArmFloor, 4) << "as if the run had gone on from before";
    EXPECT_TRUE(hero->additionalItems.empty());
}

TEST_F(RobotQuestTest, TheLiftTakesTheArmUp) {
    Enter("television");
    EXPECT_EQ(CountHidden(GlobalItemIds::RobotArm), 1);
    EXPECT_EQ(CountHidden(GlobalItemIds::RobotBalloons), 1);
    auto* lift = Find("MaintenanceRoom")->transform()->Find("Lift")->GetComponent<IPlayerInteractable>();
    // Used before the test has given the hero an arm, the lift leaves the number at 2; used with
    // one, at 1.
    lift->Interact(hero);
    EXPECT_EQ(stats().CurrentRobotArmFloor, 2);
    Take(GlobalItemIds::RobotArm);
    lift->Interact(hero);
    EXPECT_EQ(stats().CurrentRobotArmFloor, 1);
    EXPECT_TRUE(hero->additionalItems.empty());
}

TEST_F(RobotQuestTest, TheMerchantInTheHubCopiesTheArm) {
    Enter("merchant");
    stats().SetFlag(TombrelFlags::INTERNALDEBUG_HAS_SEEN_DEMO_TEXT, true);  // he knows the keys
    InputFeed::Key(KeyCode::Return, true);                                  // the first hero will do
    RunFrames(2);
    InputFeed::Key(KeyCode::Return, false);
    RunFrames(240);
    // Asked for again, because Enter looked for a player before one had been chosen.
    hero = GameManager::Instance()->PrimaryPlayer();
    ASSERT_TRUE(hero);
    auto* arm = FindFirst<RobotArmItem>();
    ASSERT_TRUE(arm);
    arm->Pickup(hero);
    for (TalkDoerLite* merchant : FindAll<TalkDoerLite>())
        if (merchant->Name() == "Merchant") Converse(merchant, hero);
    EXPECT_TRUE(stats().GetFlag(TombrelFlags::META_SHOP_DELIVERED_ROBOT_ARM));
    EXPECT_TRUE(stats().GetFlag(TombrelFlags::META_SHOP_RECEIVED_ROBOT_ARM_REWARD));
    EXPECT_TRUE(hero->additionalItems.empty());
}
