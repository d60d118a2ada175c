/*
 * Builds a tab for each character the shop has data for and lists the looks of the chosen one.
 * Opening drops the old tabs, makes new ones and turns the first on; ToggleChange then finds the
 * active tab and replaces the cells. Cells report back through SetSelect and UpdateDiamondShow.
 * The remembered character keeps the list from being rebuilt when nothing has changed.
 */
#include "online/UIShopWindow.h"

#include "app/CustomExtension.h"
#include "app/UIExtension.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Selection.h"
#include "engine/widgets/Toggle.h"
#include "online/ShopData.h"
#include "online/ShopService.h"
#include "online/UIShopPlayerSkinItem.h"
#include "online/UIShopSelectItem.h"
#include "player/PlayableCharacters.h"
#include "run/GameStatsManager.h"

CLASS(UIShopWindow, UIWindowBase, closeBtn, textTitle, diamondNum, content, item1, selectScrollRect, toggleParent2,
      RoleSkinSelectprefab);

void UIShopWindow::OnAwake() {
    UIWindowBase::OnAwake();
    closeBtn->OnClick.Add<&UIWindowBase::Close>(this);
}

void UIShopWindow::OnOpen(const UIWindowData& data) {
    // Without this, reopening on the same character would stop early in ToggleChange and leave the
    // list empty, as OnClose has cleared it.
    lastSelectPlayerType.reset();
    selectItemList.clear();
    ClearChildren(toggleParent2);
    textTitle->SetText(UIExtension::TextOf("#T_SHOP"));
    InitPanel();
    UIWindowBase::OnOpen(data);
}

void UIShopWindow::OnClose() {
    UIWindowBase::OnClose();
    ClearItem();
}

void UIShopWindow::OnFocus() {
    if (!selectItemList.empty()) Selection::Select(selectItemList[0]->toggle);
}

void UIShopWindow::InitPanel() {
    constexpr size_t kTabsInView = 6;
    UpdateDiamondShow();
    const ShopData& shop = ShopService::Instnace()->GetShopData();
    // Going through the enum, not the shop data, fixes the order of the tabs.
    for (const int number : EnumNamesOf<PlayableCharacters>().Values()) {
        const auto character = static_cast<PlayableCharacters>(number);
        if (shop.roleData.Contains(character)) AddTab(character);
    }
    selectScrollRect->SetOffset({});
    // Six tabs fit, so scrolling starts with the seventh.
    selectScrollRect->isVertical = selectItemList.size() > kTabsInView;
    if (!selectItemList.empty()) selectItemList[0]->toggle->SetIsOn(true);
    // Lists the looks even if turning the toggle on reported no change. If it did report one, this
    // second call finds the same character and returns.
    ToggleChange(true);
}

void UIShopWindow::AddTab(PlayableCharacters character) {
    GameObject* copy = GameObject::Instantiate(RoleSkinSelectprefab->gameObject(), toggleParent2);
    copy->SetActive(true);
    auto* tab = copy->GetComponent<UIShopSelectItem>();
    tab->Init(*ShopService::Instnace()->GetShopData().roleData.Find(character));
    tab->toggle->OnValueChanged.Add<&UIShopWindow::ToggleChange>(this);
    selectItemList.push_back(tab);
}

// The argument is ignored because a switch concerns two tabs; reading all toggles gives the same
// result whichever of them reports.
void UIShopWindow::ToggleChange(bool) {
    std::optional<PlayableCharacters> chosen;
    for (UIShopSelectItem* tab : selectItemList) {
        tab->Select(tab->toggle->isOn);
        if (tab->toggle->isOn) chosen = tab->Character();
    }
    if (!chosen || chosen == lastSelectPlayerType) return;
    lastSelectPlayerType = chosen;
    ClearItem();
    CreateItem(*chosen);
}

void UIShopWindow::CreateItem(PlayableCharacters character) {
    for (RoleSkinData* skin : *ShopService::Instnace()->GetRoleSkinData(character)) {
        if (!skin->canUse) continue;
        GameObject* copy = GameObject::Instantiate(item1->gameObject(), content);
        copy->SetActive(true);
        allItem.push_back(copy->GetComponent<UIShopPlayerSkinItem>());
        allItem.back()->Init(this, skin);
    }
}

void UIShopWindow::ClearItem() {
    // The references go first, so SetSelect can't reach cells that are being removed.
    allItem.clear();
    ClearChildren(content);
}

void UIShopWindow::SetSelect(const UIShopPlayerSkinItem* item) {
    for (UIShopPlayerSkinItem* each : allItem) each->SetSelect(each == item);
}

void UIShopWindow::UpdateDiamondShow() { diamondNum->SetText(std::to_string(GameStatsManager::Instance()->Diamond())); }
