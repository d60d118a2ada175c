/*
 * Lists friend requests and sends the player's answers. OnOpen copies the requests from the
 * window's data, and GetCellView binds a row to one of them when the scroller asks. A press goes
 * from the row to the window, which waits for the service and takes the request off the list only
 * on success. When the list becomes empty that way, the procedure that was passed in is told and
 * the window closes.
 */
#include "online/UIFriendRequestsWindow.h"

#include "app/GameEntry.h"
#include "app/Procedures.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "app/UINetworkIcon.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "online/FriendService.h"

CLASS(UIFriendRequestCellView, UICellViewBase, m_Icon, m_TextName, m_TextAccept, m_TextDecline, m_BtnAccept,
      m_BtnDecline);
CLASS(UIFriendRequestsWindow, UIWindowBase, m_TextTitle, m_TextClose, m_BtnClose, row, m_Scroller);

using UIExtension::TextOf;

// --- A row ---

void UIFriendRequestCellView::OnStart() {
    UICellViewBase::OnStart();
    m_TextAccept->SetText(TextOf("#T_UI_FRIEND_ACCEPT"));
    m_TextDecline->SetText(TextOf("#T_UI_FRIEND_DECLINE"));
    m_BtnAccept->OnClick.Add<&UIFriendRequestCellView::OnBtnAcceptClick>(this);
    m_BtnDecline->OnClick.Add<&UIFriendRequestCellView::OnBtnDeclineClick>(this);
}

void UIFriendRequestCellView::OnBtnAcceptClick() { m_Window->SendAcceptRequest(m_Data); }
void UIFriendRequestCellView::OnBtnDeclineClick() { m_Window->SendDeclineRequest(m_Data); }

void UIFriendRequestCellView::SetData(const FriendRequestInfo& data) {
    // A copy, so the row keeps its request when the window's list shrinks.
    m_Data = data;
    UpdateUI();
}

void UIFriendRequestCellView::UpdateUI() {
    m_TextName->SetText(m_Data.NickName);
    m_Icon->LoadImageByWeb(m_Data.Avatar);
}

// --- The window ---

void UIFriendRequestsWindow::OnAwake() {
    UIWindowBase::OnAwake();
    m_Scroller->SetDelegate(this);
    // Only a template; GetCellView shows the rows it takes.
    row->Hide();
}

void UIFriendRequestsWindow::OnStart() {
    UIWindowBase::OnStart();
    m_BtnClose->OnClick.Add<&UIFriendRequestsWindow::OnBtnCloseClick>(this);
}

void UIFriendRequestsWindow::OnOpen(const UIWindowData& data) {
    UIWindowBase::OnOpen(data);
    const auto* list = data.empty() ? nullptr : As<FriendRequestList>(data[0].GetObject());
    // Without a list the window opens with no rows.
    m_CellDataList = list ? list->Requests : std::vector<FriendRequestInfo>();
    // Optional: without it, FinishHandleFriendRequest only closes the window.
    m_Procedure = data.size() > 1 ? As<ProcedureCheckFriendRequest>(data[1].GetObject()) : nullptr;
    OnOpenUI();
    RefreshList();
}

void UIFriendRequestsWindow::OnOpenUI() {
    m_TextTitle->SetText(TextOf("#T_UI_FRIEND_REQUEST"));
    m_TextClose->SetText(TextOf("#T_CLOSE"));
}

void UIFriendRequestsWindow::RefreshList() { m_Scroller->ReloadData(0); }

ScrollCell* UIFriendRequestsWindow::GetCellView(ScrollList* list, int dataIndex, int) {
    UIFriendRequestCellView* view = list->TakeCell(row.Get());
    view->Show();
    // The row's buttons call the window, so it has to be bound before a press can come.
    view->BindWindow(this);
    view->SetData(m_CellDataList[static_cast<size_t>(dataIndex)]);
    return view;
}

// --- Answers ---

Task<> UIFriendRequestsWindow::SendAcceptRequest(FriendRequestInfo info) {
    // The request is passed by value, because the row may show another one by the time the service
    // answers. After a failure the row stays and can be answered again.
    if (co_await FriendService::Instnace()->SendAcceptFriendRequest(info.Request)) RemoveDataAndRefresh(info);
}

Task<> UIFriendRequestsWindow::SendDeclineRequest(FriendRequestInfo info) {
    if (co_await FriendService::Instnace()->SendDeclineFriendRequest(info.Request)) RemoveDataAndRefresh(info);
}

void UIFriendRequestsWindow::RemoveDataAndRefresh(const FriendRequestInfo& info) {
    // Meanwhile the player may have closed the window, or answered twice.
    if (!Ref<UIFriendRequestsWindow>(this) || !GameEntry::UI()->IsUIWindowOpened(WindowId())) return;
    // Matched by ObjectId, so a second answer to the same request finds nothing left to erase.
    std::erase_if(m_CellDataList, [&](const FriendRequestInfo& other) { return other.ObjectId == info.ObjectId; });
    RefreshList();
    if (m_CellDataList.empty()) FinishHandleFriendRequest();
}

void UIFriendRequestsWindow::FinishHandleFriendRequest() {
    // The procedure is told before the window closes.
    if (m_Procedure) m_Procedure->CompleteHandle();
    Close();
}
