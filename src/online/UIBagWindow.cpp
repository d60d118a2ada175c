/*
 * Shows both pages of the bag and clears the screen for them. Opening reports the OpenBag state,
 * fills the pages and hides the HUD; closing takes back the state and brings back the HUD. What
 * one of them changes, the other has to undo.
 */
#include "online/UIBagWindow.h"

#include "app/UIExtension.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Selection.h"
#include "net/PlayerStateNbe.h"
#include "online/UIBagPanel.h"
#include "ui/GameUIAmmoController.h"
#include "ui/GameUIRoot.h"

CLASS(UIBagWindow, UILevelWindowBase, m_TextTabWeapon, m_TextTabItem, m_BtnClose, m_MaskBg, m_WeaponPanel, m_ItemPanel);

void UIBagWindow::OnStart() {
    // A press on m_MaskBg closes the bag just like the close button.
    for (Button* button : {m_BtnClose.Get(), m_MaskBg.Get()}) button->OnClick.Add<&UIWindowBase::Close>(this);
}

void UIBagWindow::OnOpen(const UIWindowData& data) {
    PlayerStateNbe::SetRemotePlayerHandleState(RemotePlayerHandleState::OpenBag);
    m_TextTabWeapon->SetText(UIExtension::TextOf("#T_GUN"));
    m_TextTabItem->SetText(UIExtension::TextOf("#T_ITEM"));
    m_WeaponPanel->OnOpen();
    m_ItemPanel->OnOpen();
    ShowHud(false);
    UILevelWindowBase::OnOpen(data);
}

void UIBagWindow::OnClose() {
    UILevelWindowBase::OnClose();
    PlayerStateNbe::SetRemotePlayerHandleState(RemotePlayerHandleState::None);
    ShowHud(true);
}

void UIBagWindow::OnFocus() { Selection::Select(m_BtnClose); }

void UIBagWindow::ShowHud(bool isShown) {
    GameUIRoot* hud = GameUIRoot::Instance();
    if (!hud) return;
    // Hiding and showing pass the same key; change them together.
    isShown ? hud->ShowCoreUI("bag") : hud->HideCoreUI("bag");
    hud->ToggleItemPanels(isShown);
    if (GameUIAmmoController* guns = hud->GetWeaponPanelController()) guns->gameObject()->SetActive(isShown);
}
