#pragma once
#include "app/UICellViewBase.h"
#include "app/UIWindowBase.h"
#include "engine/scene/Task.h"
#include "engine/widgets/ScrollList.h"
#include "online/FriendRequestInfo.h"

class Button;
class Label;
class ProcedureCheckFriendRequest;
class UIFriendRequestsWindow;
class UINetworkIcon;

// A row of the list: one who wants to be a friend.
class UIFriendRequestCellView : public UICellViewBase {
public:
    Ref<UINetworkIcon> m_Icon;
    Ref<Label> m_TextName, m_TextAccept, m_TextDecline;
    Ref<Button> m_BtnAccept, m_BtnDecline;

    void OnStart() override;
    void BindWindow(UIFriendRequestsWindow* window) { m_Window = window; }
    void SetData(const FriendRequestInfo& data);
    void UpdateUI();

private:
    void OnBtnAcceptClick();
    void OnBtnDeclineClick();

    FriendRequestInfo m_Data;
    Ref<UIFriendRequestsWindow> m_Window;
};

// Those who want to be friends, after the login. Opened with their list and the procedure that waits until the player
// is done.
class UIFriendRequestsWindow : public UIWindowBase, public IScrollListDelegate {
public:
    Ref<Label> m_TextTitle, m_TextClose;
    Ref<Button> m_BtnClose;
    Ref<UIFriendRequestCellView> row;  // the template
    Ref<ScrollList> m_Scroller;

    UIWindowId WindowId() const override { return UIWindowId::FriendRequestsWindow; }
    UIGroupId GroupId() const override { return UIGroupId::First; }
    void OnAwake() override;
    void OnStart() override;
    void OnOpen(const UIWindowData& data) override;

    int GetNumberOfCells(ScrollList*) override { return static_cast<int>(m_CellDataList.size()); }
    float GetCellViewSize(ScrollList*, int) override { return 130; }
    ScrollCell* GetCellView(ScrollList* list, int dataIndex, int cellIndex) override;

    // The row goes once the answer has arrived; the last one closes the window.
    Task<> SendAcceptRequest(FriendRequestInfo info);
    Task<> SendDeclineRequest(FriendRequestInfo info);

private:
    void OnOpenUI();
    void RefreshList();
    void RemoveDataAndRefresh(const FriendRequestInfo& info);
    void OnBtnCloseClick() { FinishHandleFriendRequest(); }
    void FinishHandleFriendRequest();

    std::vector<FriendRequestInfo> m_CellDataList;
    Ref<ProcedureCheckFriendRequest> m_Procedure;
};
