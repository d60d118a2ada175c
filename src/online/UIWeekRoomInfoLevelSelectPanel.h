#pragma once
#include "app/UICellViewBase.h"
#include "app/UIElementBase.h"
#include "engine/widgets/ScrollList.h"

class Button;
class Control;
class Label;

// A level to choose.
class UIWeekRoomInfoLevelSelectCellView : public UICellViewBase {
public:
    static constexpr const char* SELECT_ITEM = "SELECT_ITEM";  // with the level

    Ref<GameObject> m_InavctiveGo, m_ActiveGo;
    Ref<Label> m_TextInactive, m_TextActive;
    Ref<Button> m_Btn;

    void OnStart() override;
    void SetData(int level, bool isSelected);

private:
    void OnBtnClick() { ExecuteCallback(SELECT_ITEM, m_Lv); }

    int m_Lv = 0;
};

// The least level that a player needs for a room, of those that this player has reached. It stays open for another
// choice until it is closed.
class UIWeekRoomInfoLevelSelectPanel : public UIElementBase, public IScrollListDelegate {
public:
    static constexpr const char* SELECT_ITEM = "SELECT_ITEM";  // with the level

    Ref<Label> m_TextTitle;
    Ref<UIWeekRoomInfoLevelSelectCellView> row;  // the template
    Ref<ScrollList> m_Scroller;
    Ref<Button> m_BtnClose;

    void OnStart() override;
    // Shows it.
    void SetData(int curLv);

    int GetNumberOfCells(ScrollList*) override;
    float GetCellViewSize(ScrollList*, int) override { return 104; }
    ScrollCell* GetCellView(ScrollList* list, int dataIndex, int cellIndex) override;

private:
    void OnSelectItem(int level);
    void Close();

    int m_CurLevel = 1;
    Ref<Control> m_opener;  // that the pad goes back to
};
