/*
 * Fills a page of the bag from what the player carries and keeps track of the selected entry. The
 * base class runs the list, the selection and the drop button; the derived pages say what is
 * carried, what is selected first and how it is dropped. A selection, by a press or by InitPanel,
 * goes through the entry's SetSelected into OnSelectedItemAction, which stores the choice and
 * redraws the buttons. A drop rebuilds the whole page.
 */
#include "online/UIBagPanel.h"

#include "app/UIExtension.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "input/OrvikInput.h"
#include "items/Barter.h"
#include "items/PassiveItem.h"
#include "online/UIBagRowCellView.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

CLASS(UIBagPanel, UIElementBase, m_BtnDrop, m_TextBtnDrop, m_ImageBtnDrop, m_Scroller, m_CellViewPrefab, m_CellSize,
      m_NumberOfCellsPerRow);
CLASS(UIBagWeaponPanel, UIBagPanel, m_BtnUse, m_TextBtnUse, m_ImageBtnUse);
CLASS(UIBagItemPanel, UIBagPanel);

PlayerController* UIBagPanel::Player() { return OrvikInput::PlayerAtScreen(); }

void UIBagPanel::OnAwake() {
    m_Scroller->SetDelegate(this);
    // Only a template: GetCellView switches on the rows it takes.
    m_CellViewPrefab->gameObject()->SetActive(false);
    m_BtnDrop->OnClick.Add<&UIBagPanel::OnBtnDropClick>(this);
}

void UIBagPanel::OnOpen() {
    InitPanel();
    // InitPanel redraws the buttons only when it selects something; without this call an empty
    // page would keep the old ones.
    UpdateBtnUI();
}

// --- What there is ---

void UIBagPanel::InitPanel() {
    m_DataList.clear();
    m_SelectId = -1;
    m_SelectedItem = nullptr;
    PlayerController* player = Player();
    if (!player) return;
    for (PickupObject* pickup : Carried(*player)) {
        auto data = New<UIBagCellData>();
        data->ItemId = pickup->PickupObjectId;
        // Equals the entry's index in m_DataList, on which OnSelectedItemAction relies.
        data->DataIndex = static_cast<int>(m_DataList.size());
        data->pickup = pickup;
        data->OnSelectedItem = [this](int dataIndex, int itemId) { OnSelectedItemAction(dataIndex, itemId); };
        m_DataList.push_back(data);
    }
    const int first = FirstSelected(*player);
    // Of several entries with the same id the first is taken. If none matches, the page starts
    // without a selection.
    const auto selected = std::ranges::find(m_DataList, first, [](const UIBagCellData* data) { return data->ItemId; });
    if (selected != m_DataList.end()) (*selected)->SetSelected(true);
    m_Scroller->ReloadData(0);
}

void UIBagPanel::OnSelectedItemAction(int dataIndex, int itemId) {
    m_SelectId = itemId;
    m_SelectedItem = m_DataList[static_cast<size_t>(dataIndex)]->pickup;
    // Switches the others off. The chosen entry is already on, so its SetSelected returns at once
    // and doesn't call back here.
    for (UIBagCellData* data : m_DataList) data->SetSelected(data->DataIndex == dataIndex);
    UpdateBtnUI();
}

int UIBagPanel::GetNumberOfCells(ScrollList*) {
    const int count = static_cast<int>(m_DataList.size());
    // Rounds up: 9 entries at 4 a row give (9 + 3) / 4 = 3 rows, and 0 entries give 3 / 4 = 0.
    return (count + m_NumberOfCellsPerRow - 1) / m_NumberOfCellsPerRow;
}

ScrollCell* UIBagPanel::GetCellView(ScrollList* list, int dataIndex, int) {
    UIBagRowCellView* row = list->TakeCell(m_CellViewPrefab.Get());
    row->gameObject()->SetActive(true);
    // At 4 a row, row 2 starts with entry 8.
    row->SetData(m_DataList, static_cast<size_t>(dataIndex * m_NumberOfCellsPerRow));
    return row;
}

// --- The buttons ---

bool UIBagPanel::IsCanBeDrop(const PickupObject* pickup) const {
    return pickup && Player() && Barter::MayDrop(*pickup, *Player());
}

void UIBagPanel::OnBtnDropClick() {
    PlayerController* player = Player();
    // Asked again on the press, because what may be dropped can have changed since the button was
    // drawn.
    if (!player || !IsCanBeDrop(m_SelectedItem)) return;
    Drop(*player, *m_SelectedItem);
    // Reads the bag anew, as the old entries and their indices no longer fit it.
    OnOpen();
}

void UIBagPanel::UpdateBtnUI() {
    const bool isAllowed = IsCanBeDrop(m_SelectedItem);
    ShowButton(*m_BtnDrop, *m_ImageBtnDrop, *m_TextBtnDrop, isAllowed ? "#BTN_DROP" : "#BTN_CANNOT_DROP", isAllowed);
}

void UIBagPanel::ShowButton(Button& button, Image& image, Label& label, const char* key, bool isBright) {
    label.SetText(UIExtension::TextOf(key));
    image.SetAlpha(isBright ? 1 : 0.2f);
    button.SetInteractable(isBright);
}

// --- Guns ---

void UIBagWeaponPanel::OnAwake() {
    UIBagPanel::OnAwake();
    m_BtnUse->OnClick.Add<&UIBagWeaponPanel::OnBtnUseClick>(this);
}

std::vector<PickupObject*> UIBagWeaponPanel::Carried(PlayerController& player) const {
    const auto& guns = player.inventory->AllGuns();
    return {guns.begin(), guns.end()};
}

int UIBagWeaponPanel::FirstSelected(PlayerController& player) const {
    return player.CurrentGun() ? player.CurrentGun()->PickupObjectId : -1;
}

void UIBagWeaponPanel::Drop(PlayerController& player, PickupObject& pickup) { player.ForceDropGun(As<Gun>(&pickup)); }

void UIBagWeaponPanel::OnBtnUseClick() {
    if (PlayerController* player = Player()) player->ChangeGunById(SelectedId());
    UpdateBtnUI();
}

void UIBagWeaponPanel::UpdateBtnUI() {
    UIBagPanel::UpdateBtnUI();
    const PlayerController* player = Player();
    // Compared by id, so another gun with the id of the one in hand counts as in use too.
    const bool isInUse = player && player->CurrentGun() && player->CurrentGun()->PickupObjectId == SelectedId();
    ShowButton(*m_BtnUse, *m_ImageBtnUse, *m_TextBtnUse, isInUse ? "#BTN_USED" : "#BTN_USE", !isInUse);
}

// --- Items ---

std::vector<PickupObject*> UIBagItemPanel::Carried(PlayerController& player) const {
    return {player.passiveItems.begin(), player.passiveItems.end()};
}

int UIBagItemPanel::FirstSelected(PlayerController& player) const {
    return player.passiveItems.empty() ? -1 : player.passiveItems[0]->PickupObjectId;
}

void UIBagItemPanel::Drop(PlayerController& player, PickupObject& pickup) {
    player.DropPassiveItem(As<PassiveItem>(&pickup));
}
