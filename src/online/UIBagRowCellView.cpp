/*
 * Draws the bag's entries in rows of cells and turns a press into a selection. The state lives in
 * UIBagCellData; a cell only shows it and hears of changes through OnSelectedChange. A cell can be
 * bound to another entry later.
 */
#include "online/UIBagRowCellView.h"

#include "app/GameEntry.h"
#include "app/UIAtlasComponent.h"
#include "engine/gfx/Sprite.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "items/PickupObject.h"

CLASS(UIBagCellData, Object);
CLASS(UIBagCellView, Component, m_BgActive, m_BgInactive, m_Icon, m_Text, m_Btn);
CLASS(UIBagRowCellView, ScrollCell, m_CellViews);

void UIBagCellData::SetSelected(bool value) {
    // Also ends the round trip: OnSelectedItem leads to this same entry being set selected once
    // more.
    if (m_selected == value) return;
    m_selected = value;
    if (OnSelectedChange) OnSelectedChange(value);
    if (value && OnSelectedItem) OnSelectedItem(DataIndex, ItemId);
}

void UIBagCellView::WhenCreated() { m_Btn->OnClick.Add<&UIBagCellView::OnBtnClick>(this); }

void UIBagCellView::SetData(UIBagCellData* data) {
    m_Data = data;
    gameObject()->SetActive(data != nullptr);
    if (!data) return;
    data->OnSelectedChange = [self = Ref(this), data](bool) {
        // The cell may show another entry by now; then the old one must not redraw it.
        if (self && self->m_Data == data) self->UpdateSelectedUI();
    };
    UpdateSelectedUI();
    m_Icon->SetSprite(GameEntry::UIAtlas()->GetSpriteByConfigId(data->ItemId, "Icon"));
    m_Text->SetText(data->pickup->EncounterNameOrDisplayName());
}

void UIBagCellView::UpdateSelectedUI() {
    m_BgActive->SetActive(m_Data->Selected());
    m_BgInactive->SetActive(!m_Data->Selected());
}

void UIBagRowCellView::SetData(const std::vector<Ref<UIBagCellData>>& dataList, size_t startIndex) {
    // With 9 entries and a start of 8, the first cell gets entry 8 and the others get null, which
    // hides them.
    for (size_t i = 0; i < m_CellViews.size(); ++i)
        m_CellViews[i]->SetData(startIndex + i < dataList.size() ? dataList[startIndex + i].Get() : nullptr);
}
