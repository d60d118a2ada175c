/*
 * Drives the bag, the choice of guns and the award window inside a loaded test level, and compares
 * what they show with the player's inventory and input state. Tests click buttons directly or feed
 * touches and keys, then run frames, since windows follow the game only as frames pass. In the
 * touch tests finger 0 is held on the weapon button to open the choice, and finger 1 taps what
 * lies on the screen then.
 */
#include "online/UIBagWindow.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "app/ButtonExtend.h"
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/Overlays.h"
#include "engine/content/Resources.h"
#include "engine/input/Input.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/LayoutRect.h"
#include "input/OrvikInput.h"
#include "input/SettingService.h"
#include "input/TombrelActions.h"
#include "online/UIAwardShow.h"
#include "online/UIBagPanel.h"
#include "online/UIBagRowCellView.h"
#include "online/UIWeaponSwitch.h"
#include "online/WeekReward.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/SecondPlayer.h"
#include "ui/GameUIRoot.h"

namespace {
struct UIBagWindowTest : testing::Test {
    UIBagWindowTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        GameObject::Instantiate(Resources::Load<GameObject>("GameEntry"));
        RunFrames(5);
    }
    static PlayerController& Player() { return *GameManager::Instance()->PrimaryPlayer(); }
    static void Press(Button* button) {
        button->Click();
        RunFrames(2);
    }
};
}  // namespace

TEST_F(UIBagWindowTest, GunsAreTakenInHandAndDropped) {
    // They are added in this order, so the last one, 1006, is in hand, and 1005 stands at count -
    // 2 whatever the player carried before.
    constexpr int kGuns[] = {1001, 1002, 1003, 1004, 1005, 1006};
    for (const int id : kGuns) Player().inventory->AddGunToInventory(As<Gun>(PickupObjectDatabase::GetById(id)), true);
    const size_t count = Player().inventory->AllGuns().size();
    GameEntry::UI()->OpenWindow(UIWindowId::Bag);
    RunFrames(2);
    auto& guns = *As<UIBagWindow>(GameEntry::UI()->GetUIWindow(UIWindowId::Bag))->m_WeaponPanel;
    // A row holds four cells, so two rows mean five to eight guns.
    EXPECT_EQ(guns.GetNumberOfCells(nullptr), 2);
    EXPECT_FALSE(guns.m_BtnUse->interactable) << "is in hand";

    // With seven guns, place 5 is cell 1 of row 1: 5 / 4 = 1 and 5 % 4 = 1.
    const auto cell = [&guns](size_t place) {
        return As<UIBagRowCellView>(guns.m_Scroller->FindCell(static_cast<int>(place / 4)))->m_CellViews[place % 4];
    };
    // Rows are always four cells wide, so the places after the last gun must be hidden.
    for (size_t i = count; i < 8; ++i) EXPECT_FALSE(cell(i)->gameObject()->IsActive());
    // A click only selects: the mark moves away from the gun in hand, which changes only with
    // m_BtnUse.
    Press(cell(count - 2)->m_Btn);
    EXPECT_TRUE(cell(count - 2)->m_BgActive->IsActive());
    EXPECT_FALSE(cell(count - 1)->m_BgActive->IsActive());
    Press(guns.m_BtnUse);
    EXPECT_EQ(Player().CurrentGun()->PickupObjectId, 1005);
    // Drops the gun just taken in hand. Another one takes its place and the selection follows it,
    // so there is again nothing to use.
    Press(guns.m_BtnDrop);
    EXPECT_EQ(Player().inventory->AllGuns().size(), count - 1);
    EXPECT_NE(Player().CurrentGun()->PickupObjectId, 1005);
    EXPECT_FALSE(guns.m_BtnUse->interactable) << "what is in hand is selected anew";
}

TEST_F(UIBagWindowTest, WhoChoosesAGunIsOfferedToDropOnlyWhatHeCan) {
    Player().inventory->AddGunToInventory(As<Gun>(PickupObjectDatabase::GetById(1001)), true);
    RunFrames(30);
    GameUIRoot* hud = GameUIRoot::Instance();
    hud->TriggerRedorEduzGunSelect(&Player());
    RunFrames(20);
    hud->ShowSwapGunPanel(true);
    // The flag changes while the window is open. The button stays visible either way and only its
    // interactable state follows, within two frames.
    for (const bool canBeDropped : {false, true}) {
        Player().CurrentGun()->CanBeDropped = canBeDropped;
        RunFrames(2);
        const auto* window = As<UIWeaponSwitch>(GameEntry::UI()->GetUIWindow(UIWindowId::WeaponSwitch));
        ASSERT_TRUE(window && window->btnDiscard->IsActive());
        EXPECT_EQ(window->btnDiscard->interactable, canBeDropped);
    }
}

TEST_F(UIBagWindowTest, WhoDropsAGunWithAFingerGoesOnChoosing) {
    for (const int id : {1001, 1002})
        Player().inventory->AddGunToInventory(As<Gun>(PickupObjectDatabase::GetById(id)), true);
    RunFrames(60);
    Overlays::MakeWay();  // the first lesson
    const SettingData& settings = *SettingService::Instnace()->SettingData();
    const auto tap = [](int finger, Vector2 place) {
        InputFeed::TouchDown(finger, place);
        RunFrames(5);
        InputFeed::TouchUp(finger);
        RunFrames(15);
    };
    tap(0, {10, 10});
    // Holding the button for 40 frames opens the choice, and it stays open after the finger is
    // lifted, as the loop below relies on.
    InputFeed::TouchDown(0, SettingService::PlaceOf(*settings.OldUseWeaponData()));
    RunFrames(40);
    InputFeed::TouchUp(0);
    RunFrames(10);
    GameUIRoot* hud = GameUIRoot::Instance();
    const auto* window = As<UIWeaponSwitch>(GameEntry::UI()->GetUIWindow(UIWindowId::WeaponSwitch));
    // Here left is the number of guns expected after the drop. With three guns it runs through 2
    // and 1, so two are dropped and the last is kept.
    for (size_t left = Player().inventory->AllGuns().size() - 1; left > 0; --left) {
        ASSERT_TRUE(hud->m_redorEduzGunSelectActive && window->btnDiscard->IsActive()) << left;
        // The area is read anew in each round, since the window may have changed with the drop
        // before.
        const Rect button = *window->btnDiscard->GetComponent<LayoutRect>()->ScreenArea();
        tap(1, button.Center());
        EXPECT_EQ(Player().inventory->AllGuns().size(), left);
    }
    RunFrames(10);
    // With a single gun the choice ends by itself, and the player has to get his other input back.
    EXPECT_FALSE(hud->m_redorEduzGunSelectActive) << "nothing is left to choose";
    EXPECT_FALSE(window->IsActive());
    EXPECT_TRUE(Player().AcceptingNonMotionInput());
}

TEST_F(UIBagWindowTest, WhoChoosesWithAFingerIsOfferedToDropWhileHisPartnerFightsOn) {
    // Takes the number of frames for the press, so that the last tap can be kept short.
    const auto tap = [](int finger, Vector2 place, int frames) {
        InputFeed::TouchDown(finger, place);
        RunFrames(frames);
        InputFeed::TouchUp(finger);
        RunFrames(2);
    };
    Player().inventory->AddGunToInventory(As<Gun>(PickupObjectDatabase::GetById(1001)), true);
    // The game type is set before the second player joins, and the player list is refreshed after
    // it.
    GameManager::Instance()->SetCurrentGameType(GameManager::GameType::COOP_2_PLAYER);
    SecondPlayer::Become("PlayerCoopCultist", Player().transform()->Position());
    GameManager::Instance()->RefreshAllPlayers();
    tap(0, {10, 10}, 3);
    // Controllers are dealt out again now that there are two players.
    OrvikInput::ReassignAllControllers();
    RunFrames(60);
    Overlays::MakeWay();  // the first lesson
    RunFrames(2);
    const SettingData& settings = *SettingService::Instnace()->SettingData();
    // The finger stays down through the checks below, so they see the choice while it is being
    // held.
    InputFeed::TouchDown(0, SettingService::PlaceOf(*settings.OldUseWeaponData()));
    RunFrames(40);
    const GameUIRoot& hud = *GameUIRoot::Instance();
    ASSERT_TRUE(hud.m_redorEduzGunSelectActive);
    const UIWindowBase* window = GameEntry::UI()->GetUIWindow(UIWindowId::WeaponSwitch);
    EXPECT_TRUE(window && window->gameObject()->IsActive());
    // Choosing must not block the speech overlay, as it would if the whole game stood still for
    // one player.
    EXPECT_TRUE(Overlays::Hears(OverlayPlace::Speech)) << "his partner's presses";

    // Cards lie over the button to roll.
    InputFeed::TouchUp(0);
    // The tap ends the choice but must not reach player 0 as a press of the button beneath.
    tap(1, SettingService::PlaceOf(*settings.RightRollKeyData()), 2);
    EXPECT_FALSE(hud.m_redorEduzGunSelectActive);
    EXPECT_FALSE(OrvikInput::GetInstanceForPlayer(0)->GetButtonDown(OrvikInput::TombrelActionType::Brindlecrest));
}

TEST_F(UIBagWindowTest, RewardsFlyAwayAndAreGone) {
    const std::vector<WeekReward> rewards = {{RewardIdType::Diamond, 40, ""}, {RewardIdType::士兵皮肤2, 5, "Soldier2"}};
    GameEntry::UI()->OpenWindow(UIWindowId::AwardShow, {rewards});
    RunFrames(2);
    auto* window = As<UIAwardShow>(GameEntry::UI()->GetUIWindow(UIWindowId::AwardShow));
    EXPECT_EQ(window->listParent->Children().size(), 2u);
    // Counts from the UI root, so items are found even when they no longer hang under the window's
    // own list.
    const auto flying = [] {
        return GameEntry::UI()->m_UIRoot->gameObject()->GetComponentsInChildren<UIAwardShowItem>().size();
    };
    // The key is held for one frame and then released, so that it counts as a single press.
    InputFeed::Key(KeyCode::Escape, true);  // presses its only button
    RunFrames();
    InputFeed::Key(KeyCode::Escape, false);
    EXPECT_EQ(flying(), 2u);
    // Both items are still there right after the press; 40 frames later they must have removed
    // themselves.
    RunFrames(40);
    EXPECT_EQ(flying(), 0u);
}
