/*
 * Offers the levels from 1 up to the current weekly difficulty level and reports the chosen one
 * through the SELECT_ITEM callback. SetData shows the panel and reloads the scroller, which asks
 * the panel for the number of cells and for each cell. A click goes from the cell to OnSelectItem,
 * which moves the mark and passes the level on while the panel stays open.
 */
#include "online/UIWeekRoomInfoLevelSelectPanel.h"

#include "app/GameEntry.h"
#include "app/UIExtension.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Selection.h"
#include "run/DataCenterComponent.h"

CLASS(UIWeekRoomInfoLevelSelectCellView, UICellViewBase, m_InavctiveGo, m_ActiveGo, m_TextInactive, m_TextActive,
      m_Btn);
CLASS(UIWeekRoomInfoLevelSelectPanel, UIElementBase, m_TextTitle, row, m_Scroller, m_BtnClose);

void UIWeekRoomInfoLevelSelectCellView::OnStart() {
    m_Btn->OnClick.Add<&UIWeekRoomInfoLevelSelectCellView::OnBtnClick>(this);
}

void UIWeekRoomInfoLevelSelectCellView::SetData(int level, bool isSelected) {
    m_Lv = level;
    for (const Ref<Label>& label : {m_TextInactive, m_TextActive}) label->SetText(std::to_string(level));
    m_ActiveGo->SetActive(isSelected);
    m_InavctiveGo->SetActive(!isSelected);
}

void UIWeekRoomInfoLevelSelectPanel::OnStart() {
    m_BtnClose->OnClick.Add<&UIWeekRoomInfoLevelSelectPanel::Close>(this);
}

void UIWeekRoomInfoLevelSelectPanel::SetData(int curLv) {
    m_CurLevel = curLv;
    m_TextTitle->SetText(UIExtension::TextOf("#T_ROOM_LEVEL_LIMIT"));
    Show();
    m_Scroller->SetDelegate(this);
    m_Scroller->ReloadData();
    // With nothing selected, m_opener becomes null and no button is selected, so no focus appears
    // where there was none.
    m_opener = Selection::Current();
    if (m_opener) Selection::Select(m_BtnClose);
}

void UIWeekRoomInfoLevelSelectPanel::Close() {
    if (Selection::Current()) Selection::Select(m_opener);
    Hide();
}

int UIWeekRoomInfoLevelSelectPanel::GetNumberOfCells(ScrollList*) {
    return GameEntry::DataCenter()->CurWeekChallengeDifficultyLevel;
}

ScrollCell* UIWeekRoomInfoLevelSelectPanel::GetCellView(ScrollList* list, int dataIndex, int) {
    UIWeekRoomInfoLevelSelectCellView* view = list->TakeCell(row.Get());
    // Cells count from 0 and levels from 1: index 3 shows level 4.
    const int level = dataIndex + 1;
    view->Show();
    view->BindCallback(UIWeekRoomInfoLevelSelectCellView::SELECT_ITEM,
                       std::function<void(int)>([this](int chosen) { OnSelectItem(chosen); }));
    view->SetData(level, level == m_CurLevel);
    return view;
}

void UIWeekRoomInfoLevelSelectPanel::OnSelectItem(int level) {
    // Set before the loop, since rows without a cell are skipped there and get their mark from
    // m_CurLevel when GetCellView fills them.
    m_CurLevel = level;
    for (int i = 0; i < GetNumberOfCells(m_Scroller); ++i)
        if (auto* view = As<UIWeekRoomInfoLevelSelectCellView>(m_Scroller->FindCell(i)))
            view->SetData(i + 1, i + 1 == level);
    ExecuteCallback(SELECT_ITEM, level);
}
