/*
 * Shows the player's friends as a scrolling list and keeps it current. Opening the window, or a
 * change of the friends while it is open, fetches the list again; the answer replaces the window's
 * data, and the scroller then asks for its rows through GetCellView. A row keeps a copy of its
 * friend's data, fills its look from it and opens his card with it when clicked.
 */
#include "online/UIMyFriendWindow.h"

#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "app/UINetworkIcon.h"
#include "core/WaitingSign.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/Label.h"
#include "net/EventComponent.h"
#include "net/Events.h"
#include "online/FriendCells.h"
#include "online/FriendService.h"
#include "online/SDKEntry.h"
#include "online/UIPlayerInfoShow.h"

CLASS(UIMyFriendCellView, UICellViewBase, canvasGroup, m_Icon, m_TextName, m_TextOnline, m_TextOffline, m_TextFighting,
      m_OnlineGo, m_OfflineGo, m_FightGo);
CLASS(UIMyFriendWindow, UILevelWindowBase, m_TextTitle, m_TextClose, textSearch, textEmpty, m_BtnClose, searchBtn,
      m_ItemPrefab, m_Scroller);

using UIExtension::TextOf;

// --- A row ---

void UIMyFriendCellView::OnStart() {
    UICellViewBase::OnStart();
    GetComponent<Button>()->OnClick.Add<&UIMyFriendCellView::OnClick>(this);
}

void UIMyFriendCellView::AwakeUI() {
    m_TextName->SetText("");
    m_TextOnline->SetText(TextOf("#T_ONLINE"));
    m_TextOffline->SetText(TextOf("#T_OFFLINE"));
    m_TextFighting->SetText(TextOf("#T_IN_BATTLE"));
}

void UIMyFriendCellView::SetData(const UIMyFriendCellData& data) {
    // A copy, because a click can come after the window has replaced its list.
    m_Data = data;
    UpdateUI();
}

void UIMyFriendCellView::UpdateUI() {
    m_TextName->SetText(m_Data.Name);
    canvasGroup->SetAlpha(FriendAlpha(m_Data.IsOnline));
    ShowFriendState(m_Data.State, m_OfflineGo, m_OnlineGo, m_FightGo);
    m_Icon->LoadImageByWeb(m_Data.IconAvatar);
}

void UIMyFriendCellView::OnClick() {
    UIPlayerInfoShow::OpenFor(PlayerInfoShowWindowType::Friend, m_Data.ObjectId, m_Data.IconAvatar, m_Data.IsOnline,
                              m_Data.State);
}

// --- The window ---

void UIMyFriendWindow::OnAwake() {
    UILevelWindowBase::OnAwake();
    m_Scroller->SetDelegate(this);
    m_ItemPrefab->Hide();
    // Subscribed for the life of the object and not just while it is open, which is why
    // OnNeedRefresh has to ask.
    GameEntry::Event()->Subscribe<&UIMyFriendWindow::OnNeedRefresh>(FriendListChangeEvent::EvtId, this);
}

void UIMyFriendWindow::WhenDestroyed() {
    // When the game shuts down, the event component may be gone before this window.
    if (EventComponent* events = GameEntry::Event())
        events->Unsubscribe<&UIMyFriendWindow::OnNeedRefresh>(FriendListChangeEvent::EvtId, this);
    UILevelWindowBase::WhenDestroyed();
}

void UIMyFriendWindow::OnStart() {
    UILevelWindowBase::OnStart();
    m_BtnClose->OnClick.Add<&UIWindowBase::Close>(this);
    searchBtn->OnClick.Add<&UIMyFriendWindow::SearchBtn_OnClick>(this);
}

void UIMyFriendWindow::OnOpen(const UIWindowData& data) {
    UILevelWindowBase::OnOpen(data);
    OnOpenUI();
    // Not awaited: the window is open at once and fills when the answer arrives.
    RefreshFriendList();
}

void UIMyFriendWindow::OnOpenUI() {
    m_TextTitle->SetText(TextOf("#T_MY_FRIEND"));
    m_TextClose->SetText(TextOf("#T_CLOSE"));
    textSearch->SetText(TextOf("#T_FIND_FRIEND"));
    textEmpty->SetText("");
}

// Whoever opens it later sees the change then.
void UIMyFriendWindow::OnNeedRefresh(Object*, EventBase*) {
    if (GameEntry::UI()->IsUIWindowOpened(WindowId())) RefreshFriendList();
}

Task<> UIMyFriendWindow::RefreshFriendList() {
    // Tells after the wait whether the window still exists; no member may be touched before that
    // test.
    const Ref<UIMyFriendWindow> self = this;
    const WaitingSign waiting;
    std::vector<UIMyFriendCellData> friends = co_await FriendService::Instnace()->FetchMyFriendList();
    if (!self) co_return;
    m_CellDataList = std::move(friends);
    // Comes after the new data is in place, since the scroller reads it back through
    // GetNumberOfCells and GetCellView.
    m_Scroller->ReloadData(0);
    if (!m_CellDataList.empty())
        textEmpty->SetText("");
    else
        textEmpty->SetText(SDKEntry::HasService() ? TextOf("#T_NO_FRIENDS") : SDKEntry::NoServiceText());
}

ScrollCell* UIMyFriendWindow::GetCellView(ScrollList* list, int dataIndex, int) {
    UIMyFriendCellView* view = list->TakeCell(m_ItemPrefab.Get());
    // Has to come before SetData: enabling a row runs AwakeUI, which writes the name field as well
    // and would wipe out the friend's name.
    view->Show();
    // The index must lie between 0 and the number of cells less one; it is not checked here.
    view->SetData(m_CellDataList[static_cast<size_t>(dataIndex)]);
    return view;
}

void UIMyFriendWindow::SearchBtn_OnClick() { GameEntry::UI()->OpenWindow(UIWindowId::SearchPlayer); }
