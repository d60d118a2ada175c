/*
 * Lists the story rooms that can be joined and starts the ways into one: from a row, at random, by
 * creating one, or on this device. The window asks the room service for rooms on opening, on a
 * refresh or search, after a failed connection and every few seconds; the answer goes to the
 * panel, which hands it to the rows. A row's click comes back to the window, which queries the
 * room before it joins. Service callbacks test their window first, as they may arrive after it has
 * gone.
 */
#include "online/UIStoryRoomListWindow.h"

#include "app/GameEntry.h"
#include "app/ModeCommands.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "app/UINetStateItem.h"
#include "app/UINetworkIcon.h"
#include "core/WaitingSign.h"
#include "engine/gfx/Sprite.h"
#include "engine/math/Random.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Selection.h"
#include "net/ConnectResult.h"
#include "net/EventComponent.h"
#include "net/Events.h"
#include "net/GameCommonService.h"
#include "net/NetSetting.h"
#include "net/NetUtil.h"
#include "net/NewLobbyPortal.h"
#include "online/RoomService.h"
#include "online/UIJoinRoomWindow.h"
#include "run/CommonUtil.h"
#include "text/StringTableManager.h"

CLASS(UIStoryRoomListCellView, UICellViewBase, m_TextType, m_LockGo, hostIcon, m_TextHostName, memberIcon,
      m_MemberItemGo, m_TextMemberName, m_TextDesc, m_TextState, m_BtnJoin, m_NetStateItem);
CLASS(UIStoryRoomListPanel, UIElementBase, row, m_Scroller);
CLASS(UIStoryRoomListWindow, UIWindowBase, m_TextTitles, m_BtnRefresh, m_BtnRandomJoin, m_BtnCreate, m_BtnOnThisDevice,
      m_BtnClose, m_TextBtnRefresh, m_TextBtnRandomJoin, m_TextBtnCreate, m_TextBtnOnThisDevice, m_InputSearch,
      m_ListPanel, emptyText, m_TextEmpty);

static std::string Text(const char* key, const char* fallback = "") { return UIExtension::TextOf(key, fallback); }

// --- A row ---

void UIStoryRoomListCellView::OnStart() {
    UICellViewBase::OnStart();
    m_BtnJoin->OnClick.Add<&UIStoryRoomListCellView::OnBtnJoinClick>(this);
}

// The row knows the room but not how to join it. A reference into its own data is passed on, which
// lasts only until SetData replaces that data.
void UIStoryRoomListCellView::OnBtnJoinClick() { m_Window->TryJoinRoom(m_CellData.RoomId); }

// A row can be given another room, so the switches in RefreshUI are set both ways, not only turned
// on.
void UIStoryRoomListCellView::SetData(const UIStoryRoomListCellData& cellData) {
    m_CellData = cellData;
    RefreshUI();
}

void UIStoryRoomListCellView::RefreshUI() {
    // The label for public rooms is optional in the layout, unlike the lock.
    if (m_TextType) {
        m_TextType->SetText(UIStoryRoomListWindow::RoomStringPublic);
        m_TextType->gameObject()->SetActive(!m_CellData.IsLocked);
    }
    m_LockGo->SetActive(m_CellData.IsLocked);
    if (!m_CellData.HostSdkId.empty()) StartRoutine(SetIcon(hostIcon, m_CellData.HostSdkId));
    if (!m_CellData.MemberSdkId.empty()) StartRoutine(SetIcon(memberIcon, m_CellData.MemberSdkId));
    m_TextHostName->SetText(m_CellData.HostName);
    m_TextMemberName->SetText(m_CellData.MemberName);
    m_TextDesc->SetText(m_CellData.RoomDesc);
    m_NetStateItem->SetInfo(m_CellData.Lag);
    // Only a waiting room with exactly one player can be joined, and ForceCloseBtn can still hide
    // the button.
    const bool isAlone = !m_CellData.InBattle && m_CellData.PlayerCount == 1;
    m_BtnJoin->gameObject()->SetActive(isAlone && !m_CellData.ForceCloseBtn);
    m_BtnJoin->gameObject()->GetComponentInChildren<Label>(true)->SetText(Text("#T_ROOM_TIPS_3"));
    // In a battle the member's id decides; before it the count does. A waiting room with two
    // players shows the member even when the id is empty.
    m_MemberItemGo->SetActive(m_CellData.InBattle ? !m_CellData.MemberSdkId.empty() : !isAlone);
    m_TextState->SetText(m_CellData.InBattle ? UIStoryRoomListWindow::RoomStringInGame
                                             : UIStoryRoomListWindow::RoomStringReady);
}

// Both parameters are copies, because the routine goes on after the caller has returned and the
// row's data may have changed by then.
Routine UIStoryRoomListCellView::SetIcon(Ref<UINetworkIcon> icon, std::string id) {
    static constexpr int kSuccess = 100;
    // Without a backend nobody can be asked for an avatar, so the icon gets an empty address at
    // once.
    if (!NetSetting::HasBackend()) {
        icon->LoadImageByWeb("");
        co_return;
    }
    co_await GameCommonService::CallFun<PlayerDataResponse>(
        "GetOneUser2", PlayerDataRequestInfo{id},
        [icon](const PlayerDataResponse& answer) {
            // The icon may be gone when the answer comes. Any code but kSuccess is treated like a
            // player without an avatar.
            if (icon) icon->LoadImageByWeb(answer.code == kSuccess ? answer.GetEncodeAvatar() : "");
        },
        [](const FailedResponse& failure) { Log::Error("拉取玩家信息失败:{0}", failure.msg); });
}

// --- The list ---

void UIStoryRoomListPanel::OnAwake() {
    UIElementBase::OnAwake();
    // The panel supplies the rows itself, through GetCellView.
    m_Scroller->SetDelegate(this);
}

void UIStoryRoomListPanel::SetRoomListData(const std::vector<UIStoryRoomListCellData>& list, bool isKeepPosition) {
    // Read before the reload, which is told where to put the list afterwards. Without
    // isKeepPosition it starts at 0.
    const float before = isKeepPosition ? m_Scroller->PositionFactor().y : 0;
    m_CellDataList = list;
    m_Scroller->ReloadData(before);
}

ScrollCell* UIStoryRoomListPanel::GetCellView(ScrollList* list, int dataIndex, int) {
    UIStoryRoomListCellView* view = list->TakeCell(row.Get());
    view->gameObject()->SetActive(true);
    view->SetWindow(m_Window.Get());
    // The index is valid because SetRoomListData reloads the scroller each time it replaces the
    // list.
    view->SetData(m_CellDataList[static_cast<size_t>(dataIndex)]);
    return view;
}

// --- The window ---

// It opens for the first time before it starts.
void UIStoryRoomListWindow::OnAwake() {
    UIWindowBase::OnAwake();
    // OfferWays swaps these two sprites between the buttons, so they are taken before it first
    // runs; later the buttons may already have traded them.
    m_gold = m_BtnCreate->GetComponent<Image>()->sprite;
    m_plain = m_BtnOnThisDevice->GetComponent<Image>()->sprite;
}

void UIStoryRoomListWindow::OnStart() {
    UIWindowBase::OnStart();
    m_BtnRefresh->OnClick.Add<&UIStoryRoomListWindow::OnBtnRefreshClick>(this);
    m_BtnRandomJoin->OnClick.Add<&UIStoryRoomListWindow::OnBtnRandomJoinClick>(this);
    m_BtnCreate->OnClick.Add<&UIStoryRoomListWindow::OnBtnCreateClick>(this);
    m_BtnOnThisDevice->OnClick.Add<&UIStoryRoomListWindow::OnBtnOnThisDeviceClick>(this);
    m_BtnClose->OnClick.Add<&UIWindowBase::Close>(this);
    // The search runs when the player has finished the text, not at each letter.
    m_InputSearch->OnEndEdit.Add<&UIStoryRoomListWindow::OnInputSearchChange>(this);
}

// Two who look for each other would else both open one, and wait in it.
static std::string WhyThereAreNoRooms() {
    // The order matters: without a network or an answering service, nothing can be said about
    // hosts or versions. The more basic cause therefore wins.
    if (!CommonUtil::IsConnectedInternet()) return Text("#T_NETWORK_TIPS");
    if (NewLobbyPortal::Instance()->IsSilent()) return Text("#T_SERVICE_SILENT");
    const std::string& host = RoomService::Instnace()->NextHost();
    if (!host.empty()) return Format(fmt::runtime(Text("#T_ROOM_COMES")), NetUtil::WithoutTags(host));
    return Text(RoomService::Instnace()->DoesOtherVersionWait() ? "#T_ROOMLIST_OTHER_VERSION" : "#T_ROOMLIST_EMPTY");
}

void UIStoryRoomListWindow::OnOpen(const UIWindowData& data) {
    UIWindowBase::OnOpen(data);
    m_InputSearch->SetText("");
    m_QueryName.clear();
    ShowTexts();
    // Whoever can't be answered doesn't wait for it: two can share this device.
    const bool mayBeAnswered = CommonUtil::IsConnectedInternet() && !NewLobbyPortal::Instance()->IsSilent();
    // Empties the list at once, so rooms from the last time aren't shown while the new answer is
    // on its way.
    ShowRooms({}, mayBeAnswered ? Text("#T_LOOKING_FOR_PLAYERS") : WhyThereAreNoRooms());
    // Rooms are looked for in both cases; the second just passes no sign to wait under.
    mayBeAnswered ? RefreshRoomList(false) : LookForRooms(false);
    GameEntry::Event()->Subscribe<&UIStoryRoomListWindow::OnClientConnectedFinished>(ClientConnectFinishedEvent::EvtId,
                                                                                     this);
}

// Without a network there is one way left to play together.
void UIStoryRoomListWindow::OfferWays() {
    // Runs with every look for rooms, so the buttons follow a network that comes or goes while the
    // window is open.
    const bool isOnline = CommonUtil::IsConnectedInternet();
    for (Button* button : {m_BtnRefresh.Get(), m_BtnRandomJoin.Get(), m_BtnCreate.Get()})
        button->SetInteractable(isOnline);
    m_BtnCreate->GetComponent<Image>()->SetSprite(isOnline ? m_gold : m_plain);
    m_BtnOnThisDevice->GetComponent<Image>()->SetSprite(isOnline ? m_plain : m_gold);
}

// Who waits for a friend's room sees it without asking.
void UIStoryRoomListWindow::OnUpdate() {
    constexpr double kPause = 3;
    // Counted from the start of the last look, whoever caused it: after one at 10.0, nothing
    // happens at 12.9 and the next comes at 13.0. A refresh by hand thus delays this one too.
    if (Time::SecondsSinceStart() - m_lastLook < kPause) return;
    LookForRooms(true);
}

void UIStoryRoomListWindow::OnClose() {
    UIWindowBase::OnClose();
    GameEntry::Event()->Unsubscribe<&UIStoryRoomListWindow::OnClientConnectedFinished>(
        ClientConnectFinishedEvent::EvtId, this);
}

void UIStoryRoomListWindow::OnFocus() {
    // Offline the refresh button is disabled, so the focus goes to the one way that still works.
    Selection::Select(CommonUtil::IsConnectedInternet() ? m_BtnRefresh : m_BtnOnThisDevice);
}

void UIStoryRoomListWindow::ShowTexts() {
    static constexpr const char* kTitles[] = {"#T_ROOM",   "#T_DESCRIPTION", "#T_CREATOR",
                                              "#T_MEMBER", "#T_STATE",       "#T_NET"};
    // Has to precede the first ShowRooms, as GetCellView passes this window on to the rows, which
    // need it for a click.
    m_ListPanel->SetWindow(this);
    // Stops at the shorter of the two, so a layout with fewer or more title labels does no harm.
    for (size_t i = 0; i < std::min(m_TextTitles.size(), std::size(kTitles)); ++i)
        m_TextTitles[i]->SetText(Text(kTitles[i]));
    m_InputSearch->placeholder->GetComponent<Label>()->SetText(Text("#T_SEARCH_PLACEHOLDER"));
    m_TextBtnRefresh->SetText(Text("#T_REFRESH"));
    m_TextBtnRandomJoin->SetText(Text("#T_RANDOM_JOIN"));
    m_TextBtnCreate->SetText(Text("#T_CREATE_ROOM"));
    m_TextBtnOnThisDevice->SetText(Text("#T_ON_THIS_DEVICE"));
    const bool isEnglish =
        StringTableManager::CurrentLanguage() == StringTableManager::TombrelSupportedLanguages::ENGLISH;
    // The rows read these three shared strings when they are drawn, so they are set before any
    // list is shown. Languages other than English have the Chinese words as fallback.
    RoomStringPublic = Text("#T_PUBLICTEXT", isEnglish ? "Public" : "公开");
    RoomStringInGame = Text("#T_IN_BATTLE", isEnglish ? "In-game" : "游戏中");
    RoomStringReady = Text("#T_IN_READY", isEnglish ? "Ready" : "准备中");
}

// --- Looking for rooms ---

void UIStoryRoomListWindow::RefreshRoomList(bool isKeepPosition) {
    // The function does nothing itself; it carries the sign, which lives as long as the request
    // holds on to it.
    LookForRooms(isKeepPosition, [waiting = WaitingSign::Leavable()] {});
}

void UIStoryRoomListWindow::LookForRooms(bool isKeepPosition, std::function<void()> done) {
    static constexpr int kMost = 50;
    // Set when asking, not when answered, so a slow answer doesn't make OnUpdate ask again in each
    // frame.
    m_lastLook = Time::SecondsSinceStart();
    OfferWays();
    Ref<UIStoryRoomListWindow> self = this;
    RoomService::Instnace()->RequestStoryRoomListData(
        m_QueryName, 0, kMost, [self, isKeepPosition, done](const std::vector<UIStoryRoomListCellData>& rooms) {
            // Called before self is tested, so whoever waits is told even if the window has gone.
            if (done) done();
            if (!self) return;
            // The reason is worked out now and not when asking, since the network or the waiting
            // hosts may have changed in between.
            self->ShowRooms(rooms, WhyThereAreNoRooms(), isKeepPosition);
        });
}

void UIStoryRoomListWindow::ShowRooms(const std::vector<UIStoryRoomListCellData>& rooms, const std::string& whyNone,
                                      bool isKeepPosition) {
    // Set even when there are rooms; the text is simply hidden then.
    m_TextEmpty->SetText(whyNone);
    emptyText->SetActive(rooms.empty());
    m_ListPanel->SetRoomListData(rooms, isKeepPosition);
}

void UIStoryRoomListWindow::OnBtnRefreshClick() {
    m_InputSearch->SetText("");
    // Called by hand because clearing the field from code doesn't count as the player ending an
    // edit.
    OnInputSearchChange("");
}

void UIStoryRoomListWindow::OnInputSearchChange(const std::string& searchString) {
    if (!gameObject()->IsActive()) return;  // the window was closed while he wrote
    m_QueryName = searchString;
    RefreshRoomList(false);
}

void UIStoryRoomListWindow::OnClientConnectedFinished(Object*, EventBase* event) {
    // Only a failure matters here: the room may have filled or closed, so the list is fetched
    // again, at the same position.
    if (static_cast<ClientConnectFinishedEvent*>(event)->ConnectResult == ConnectResult::Success) return;
    ForgetClick();
    RefreshRoomList(true);
}

// --- Joining one ---

bool UIStoryRoomListWindow::AcceptClick() {
    const double now = Time::SecondsSinceStart();
    // A refused click leaves lastClickTime alone, so clicking on and on doesn't lengthen the
    // pause. It counts from the last accepted one.
    if (now - lastClickTime < kBetweenClicks) return false;
    lastClickTime = now;
    return true;
}

void UIStoryRoomListWindow::Refuse(const char* why) {
    ForgetClick();
    UIExtension::ShowTextOf(why);
}

void UIStoryRoomListWindow::TryJoinRoom(const std::string& roomId) {
    if (!AcceptClick()) return;
    Ref<UIStoryRoomListWindow> self = this;
    // The row's data may be out of date, so the service is asked again whether the room can be
    // joined and needs a password. The id is captured as a copy, since the row can be given
    // another room before the answer.
    RoomService::Instnace()->QueryRoom(
        roomId, [self, roomId, waiting = WaitingSign()](bool canJoin, bool needPassword) {
            if (!self) return;
            if (!canJoin)
                self->Refuse("#T_UI_ROOM_CANT_JOIN");
            else
                needPassword ? self->SendJoinRoomWithPassword(roomId) : self->SendJoinRoom(roomId, "");
        });
}

void UIStoryRoomListWindow::SendJoinRoomWithPassword(const std::string& roomId) {
    // Confirming the password passes through AcceptClick again, so the click that led here must
    // not count against it.
    ForgetClick();
    Ref<UIJoinRoomWindowData> data = New<UIJoinRoomWindowData>();
    Ref<UIStoryRoomListWindow> self = this;
    // Nothing is sent until the player confirms, and by then this window may be gone.
    data->ConfirmAction = [self, roomId](const std::string& password) {
        if (self && self->AcceptClick()) self->SendJoinRoom(roomId, password);
    };
    GameEntry::UI()->OpenWindow(UIWindowId::JoinRoom, {data.Get()});
}

void UIStoryRoomListWindow::OnBtnRandomJoinClick() {
    static constexpr int kMost = 20;
    if (!AcceptClick()) return;
    Ref<UIStoryRoomListWindow> self = this;
    RoomService::Instnace()->QuickQueryStoryRoomListData(
        "", 0, kMost, [self, waiting = WaitingSign()](const std::vector<UIStoryRoomListCellData>& rooms) {
            if (!self) return;
            if (rooms.empty()) return self->Refuse("#T_RANDOM_JOIN_FAIL_TIPS");
            Log::Message("快速查询到的可用房间个数：{0}", rooms.size());
            // The upper end has to be exclusive: 5 rooms give an index from 0 to 4. The empty list
            // was turned away above, so there is one to choose.
            const int chosen = Random::Range(0, static_cast<int>(rooms.size()));
            self->SendJoinRoom(rooms[static_cast<size_t>(chosen)].RoomId, "");
        });
}

void UIStoryRoomListWindow::SendJoinRoom(const std::string& roomId, const std::string& password) {
    Log::Message("发送加入房间请求：{0}", roomId);
    // This callback brings no outcome and only keeps the sign alive. A failed connection is
    // reported to OnClientConnectedFinished.
    RoomService::Instnace()->JoinRoom(roomId, password, [waiting = WaitingSign()] {}, false);
}

void UIStoryRoomListWindow::OnBtnCreateClick() { GameEntry::UI()->OpenWindow(UIWindowId::StoryRoomInfo, {1}); }

// Needs no network, which is why OfferWays never disables its button.
void UIStoryRoomListWindow::OnBtnOnThisDeviceClick() { CmdPlayOnThisDevice().Execute(); }
