/*
 * Follows the hero's looks from the shop or from collected fragments to the wardrobe, where they
 * are put on. The tests press the windows' real buttons and then compare the costume number and
 * the animation library of the player. What is owned lives in the shop service and belongs to the
 * current account, so the fixture signs one in before each test.
 */
#include "online/UIWardrobe.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIConfirmWindow.h"
#include "engine/content/Resources.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/LayoutRect.h"
#include "net/PlayerService.h"
#include "online/ShopData.h"
#include "online/ShopService.h"
#include "online/UIShopPlayerSkinItem.h"
#include "online/UIShopWindow.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimation.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"

namespace {
struct UIWardrobeTest : testing::Test {
    ShopService* shop = ShopService::Instnace();

    UIWardrobeTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        GameObject::Instantiate(Resources::Load<GameObject>("GameEntry"));
        RunFrames(5);
        PlayAs("me");
    }
    // The account data is static and would outlast the test.
    ~UIWardrobeTest() override { PlayerService::m_SelfDetailData = nullptr; }

    // Sets the account first and then loads the stats. The fragments test calls it again to change
    // the owner of the skins and to begin the game anew.
    static void PlayAs(const char* account) {
        PlayerService::Instnace()->UpdateSelfPlayerFromSDK(account, "Me", "");
        GameStatsManager::Load(1);
    }
    static PlayerController& Player() { return *GameManager::Instance()->PrimaryPlayer(); }
    // Looks the skin up on each call. After PlayAs the tests ask again instead of using a pointer
    // from before.
    RoleSkinData* Skin(size_t place) const { return (*shop->GetRoleSkinData(Player().characterIdentity))[place]; }
    // The type must be the one that belongs to the id, as the window found under it is cast to
    // Window.
    template <class Window>
    static Window* Open(UIWindowId id) {
        GameEntry::UI()->OpenWindow(id);
        RunFrames(2);
        return As<Window>(GameEntry::UI()->GetUIWindow(id));
    }
    static void Press(Button* button) {
        button->Click();
        RunFrames(2);
    }
    // Needs a purchase that was just pressed, since that brings up the confirm window.
    static void Agree() {
        Press(As<UICommonConfirmWindow>(GameEntry::UI()->GetUIWindow(UIWindowId::CommonConfirm))->m_BtnConfirm);
    }
    // The tests use the same index here as for Skin, so offer 2 sells skin 2.
    static std::vector<UIShopPlayerSkinItem*> Offers(const UIShopWindow& window) {
        return window.content->gameObject()->GetComponentsInChildren<UIShopPlayerSkinItem>();
    }
};
}  // namespace

TEST_F(UIWardrobeTest, WhatIsBoughtCanBeWorn) {
    const spkSpriteAnimation* usual = Player().spriteAnimator()->library;
    auto* wardrobe = Open<UIWardrobe>(UIWindowId::Wardrobe);
    Press(wardrobe->skinItem[2]->button);
    EXPECT_EQ(Player().CostumeId, 0) << "is locked";
    EXPECT_TRUE(wardrobe->tips->gameObject()->IsActive());
    Press(wardrobe->closeBtn);

    // Exactly the price of one skin, so the purchase leaves 0 and the next one must fail.
    GameStatsManager::Instance()->SetDiamond(Skin(2)->price);
    auto* window = Open<UIShopWindow>(UIWindowId::Shop);
    Press(Offers(*window)[2]->GetComponent<Button>());
    Agree();
    EXPECT_EQ(window->diamondNum->text, "0");
    Press(Offers(*window)[3]->GetComponent<Button>());
    EXPECT_EQ(Skin(3)->playerSkinState, PlayerSkinState::砖石购买) << "nothing is left for it";
    Press(window->closeBtn);
    GameEntry::UI()->CloseWindow(UIWindowId::CommonConfirm);

    Open<UIWardrobe>(UIWindowId::Wardrobe);
    // The pointer from the first opening is still used, since closing the window does not destroy
    // it. Wearing a look closes the window by itself, so it is opened again for the way back to
    // look 0.
    Press(wardrobe->skinItem[2]->button);
    EXPECT_EQ(Player().CostumeId, 2);
    EXPECT_NE(Player().spriteAnimator()->library, usual);
    EXPECT_FALSE(GameEntry::UI()->IsUIWindowOpened(UIWindowId::Wardrobe));
    Open<UIWardrobe>(UIWindowId::Wardrobe);
    Press(wardrobe->skinItem[0]->button);
    EXPECT_EQ(Player().spriteAnimator()->library, usual);
}

TEST_F(UIWardrobeTest, WhoBeginsAnewWearsWhatHeWore) {
    GameObject* again = GameObject::Instantiate(OrvikResources::Load("PlayerMarine"));
    again->SetActive(true);
    auto* soldier = again->GetComponent<PlayerController>();
    // The costume is set before any frame has run; the first frames must neither put the usual
    // look back nor leave him without a gun.
    soldier->SwapToAlternateCostume(3);  // as restarts and saved runs do, before his first frame
    RunFrames(3);
    EXPECT_EQ(soldier->CostumeId, 3);
    EXPECT_EQ(soldier->spriteAnimator()->library, soldier->AlternateCostumeLibraryList[3]);
    EXPECT_TRUE(soldier->CurrentGun());
}

TEST_F(UIWardrobeTest, FragmentsUnlockAndBelongToTheAccount) {
    RoleSkinData* skin = Skin(1);
    // One short, so the unlocking is refused. Adding 3 then gives two more than needed: with 10
    // needed, 9 becomes 12.
    shop->AddDebris(skin, skin->needDebris - 1);
    shop->DebrisUnLock(skin);
    EXPECT_EQ(skin->playerSkinState, PlayerSkinState::碎片解锁);
    shop->AddDebris(skin, 3);
    // Reads the stored data back, which shows that AddDebris has saved the new count without a
    // further call.
    EXPECT_EQ(ShopService::LoadDynamicData()->roleData.Find(skin->ForRole)->roleSkinData[1]->currentDebris,
              skin->needDebris + 2);

    PlayAs("somebody else");
    EXPECT_EQ(Skin(1)->currentDebris, 0);
    PlayAs("me");
    // Nobody called DebrisUnLock after the count was complete; loading the account does it, and
    // the fragments are not used up.
    EXPECT_EQ(Skin(1)->playerSkinState, PlayerSkinState::已解锁) << "they were complete when the game began anew";
    EXPECT_EQ(Skin(1)->currentDebris, Skin(1)->needDebris + 2);
    auto* wardrobe = Open<UIWardrobe>(UIWindowId::Wardrobe);
    EXPECT_FALSE(wardrobe->skinItem[1]->lockImage->IsActive());
}
