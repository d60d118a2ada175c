/*
 * Pairs a window with the kind of row it repeats for each friend. The window is its scroller's
 * delegate: it says how many rows there are and how large, and hands out filled ones on request.
 * These answers rest on m_CellDataList, so new data goes in first and the scroller is reloaded
 * after.
 */
#pragma once
#include "app/UICellViewBase.h"
#include "app/UILevelWindowBase.h"
#include "engine/scene/Task.h"
#include "engine/widgets/ScrollList.h"
#include "online/FriendService.h"

class Button;
class CanvasGroup;
class EventBase;
class Label;
class UINetworkIcon;

// A row of the list: one friend, whose card it opens.
class UIMyFriendCellView : public UICellViewBase {
public:
    Ref<CanvasGroup> canvasGroup;
    Ref<UINetworkIcon> m_Icon;
    Ref<Label> m_TextName, m_TextOnline, m_TextOffline, m_TextFighting;
    Ref<GameObject> m_OnlineGo, m_OfflineGo, m_FightGo;

    void OnStart() override;
    // Runs at each enabling, so a row that is used again takes up the current language.
    void WhenEnabled() override { AwakeUI(); }
    void SetData(const UIMyFriendCellData& data);
    void UpdateUI();

private:
    void AwakeUI();
    void OnClick();

    UIMyFriendCellData m_Data;
};

// The player's friends; leads to their cards and to the search for others.
class UIMyFriendWindow : public UILevelWindowBase, public IScrollListDelegate {
public:
    Ref<Label> m_TextTitle, m_TextClose, textSearch;
    Ref<Label> textEmpty;  // says why there is nobody
    Ref<Button> m_BtnClose, searchBtn;
    Ref<UIMyFriendCellView> m_ItemPrefab;  // the template
    Ref<ScrollList> m_Scroller;

    UIWindowId WindowId() const override { return UIWindowId::MyFriend; }
    UIGroupId GroupId() const override { return UIGroupId::First; }
    void OnAwake() override;
    void OnStart() override;
    void WhenDestroyed() override;
    void OnOpen(const UIWindowData& data) override;

    int GetNumberOfCells(ScrollList*) override { return static_cast<int>(m_CellDataList.size()); }
    // The same for each row, whatever the index.
    float GetCellViewSize(ScrollList*, int) override { return 130; }
    ScrollCell* GetCellView(ScrollList* list, int dataIndex, int cellIndex) override;

private:
    void OnOpenUI();
    void OnNeedRefresh(Object* sender, EventBase* event);
    Task<> RefreshFriendList();
    void SearchBtn_OnClick();

    // In the order of the rows: dataIndex counts into it. RefreshFriendList replaces it as a
    // whole.
    std::vector<UIMyFriendCellData> m_CellDataList;
};
