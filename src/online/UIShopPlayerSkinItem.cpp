/*
 * Shows one look in the shop and carries out its purchase. A click selects the cell through the
 * window, then the state of the skin decides whether diamonds or fragments are checked before a
 * question is asked. A yes hands the skin to the shop service, and the cell and the window's
 * diamond count are drawn again. The cell holds no copy of price or state: it reads them from the
 * RoleSkinData given to Init, which must come before any click or redraw.
 */
#include "online/UIShopPlayerSkinItem.h"

#include "app/GameEntry.h"
#include "app/TextUtility.h"
#include "app/UIExtension.h"
#include "engine/gfx/Sprite.h"
#include "engine/math/Mathf.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "online/RoleSkinData.h"
#include "online/ShopService.h"
#include "online/UIShopWindow.h"
#include "run/GameStatsManager.h"
#include "run/ResourceManager.h"

CLASS(UIShopPlayerSkinItem, Component, skinName, barText, priceText, nameBg, skinIcon, bar, node1, node2, node3,
      barMask, selectImage);

using UIExtension::ShowTextOf;
using UIExtension::TextOf;

void UIShopPlayerSkinItem::WhenCreated() {
    // Measured before ShowFragments first narrows the bar, since each later width is a share of
    // this one.
    startWidth = barMask->Width();
    GetComponent<Button>()->OnClick.Add<&UIShopPlayerSkinItem::OnClick>(this);
}

void UIShopPlayerSkinItem::Init(UIShopWindow* window, RoleSkinData* skin) {
    handle = window;
    roleSkinData = skin;
    skinName->SetText(TextOf(skin->name));
    skinIcon->SetSprite(ResourceManager::GetPlayerSkinUISprite(skin->iconStr));
    UpdateDataShow();
}

void UIShopPlayerSkinItem::UpdateDataShow() {
    using enum PlayerSkinState;
    const PlayerSkinState state = roleSkinData->playerSkinState;
    node1->SetActive(state == 已解锁);
    node2->SetActive(state == 碎片解锁);
    node3->SetActive(state == 砖石购买);
    // With None the three nodes are hidden and the name keeps the colour it had.
    if (state != None) nameBg->SetColor(TextUtility::GetColorByHex(state == 已解锁 ? "#BCC994" : "#C4AE8C"));
    if (state == 砖石购买) priceText->SetText(std::to_string(roleSkinData->price));
    if (state == 碎片解锁) ShowFragments();
}

void UIShopPlayerSkinItem::ShowFragments() {
    const int current = roleSkinData->currentDebris, needed = roleSkinData->needDebris;
    // A need of zero counts as full instead of dividing by zero. 3 of 10 gives 0.3, while 12 of 10
    // is clamped to exactly 1, which the comparison for the colour relies on.
    const float part = needed > 0 ? Mathf::Clamp01(static_cast<float>(current) / static_cast<float>(needed)) : 1;
    barMask->SetWidth(startWidth * part);
    bar->SetColor(TextUtility::GetColorByHex(part == 1 ? "#27A672" : "#795D53"));
    barText->SetText(Format(fmt::runtime(TextOf("#T_DEBRIS_COUNT")), current, needed));
}

void UIShopPlayerSkinItem::SetSelect(bool isSelect) { selectImage->SetActive(isSelect); }

// --- Buying ---

void UIShopPlayerSkinItem::OnClick() {
    handle->SetSelect(this);
    if (roleSkinData->playerSkinState == PlayerSkinState::砖石购买) DiamondBuy();
    if (roleSkinData->playerSkinState == PlayerSkinState::碎片解锁) DebrisBuy();
}

void UIShopPlayerSkinItem::DiamondBuy() {
    // A balance equal to the price is enough: 100 diamonds pass for a price of 100.
    if (GameStatsManager::Instance()->Diamond() < roleSkinData->price) return ShowTextOf("#T_DIAMOND_NOT_ENOUGH");
    Offer(Format(fmt::runtime(TextOf("#T_COST_TIPS")), roleSkinData->price), &UIShopPlayerSkinItem::Buy);
}

void UIShopPlayerSkinItem::DebrisBuy() {
    if (roleSkinData->currentDebris < roleSkinData->needDebris) return ShowTextOf("#T_DEBRIS_NOT_ENOUGH");
    Offer(TextOf("#T_UNLOCK_TIPS"), &UIShopPlayerSkinItem::Unlock);
}

void UIShopPlayerSkinItem::Offer(const std::string& question, void (UIShopPlayerSkinItem::*buy)()) {
    // The cell may be gone when the answer comes, so the reference is tested before anything is
    // bought.
    const auto agree = [self = Ref(this), buy] {
        if (!self) return;
        (self->*buy)();
        self->UpdateDataShow();
        self->handle->UpdateDiamondShow();
        UIExtension::OpenCommonConfirmWindow(
            GameEntry::UI(), TextOf("#T_BUY_SUCCESS"), TextOf("#T_BUY_SUCCESS_TIPS1"), [] {}, {}, TextOf("#T_CLOSE"));
    };
    UIExtension::OpenCommonConfirmWindow(
        GameEntry::UI(), TextOf("#T_SHOP_ITEM_NAME"), question, agree, [] {}, TextOf("#T_BUY"), TextOf("#T_CANCEL"));
}

void UIShopPlayerSkinItem::Buy() { ShopService::Instnace()->BuyItem(roleSkinData); }
void UIShopPlayerSkinItem::Unlock() { ShopService::Instnace()->DebrisUnLock(roleSkinData); }
