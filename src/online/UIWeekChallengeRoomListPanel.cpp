/*
 * Shows the open rooms of the weekly challenge and lets the player search, join or create one.
 * LookForRooms fetches all rooms into m_RoomDatas, FilterRooms picks those that match the search,
 * and the scroller controller shows them as rows. A click on a row travels back the other way: the
 * row passes the room's id to the controller, the controller to the panel, and SendJoinRoom sends
 * the request. While the panel is open, EachFrame repeats the look every few seconds and keeps the
 * scroll position.
 */
#include "online/UIWeekChallengeRoomListPanel.h"

#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "app/UINetStateItem.h"
#include "core/WaitingSign.h"
#include "engine/math/Random.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Label.h"
#include "modes/week/WeekChallengeService.h"
#include "net/PlayerService.h"
#include "online/RoomService.h"
#include "online/UIWeekRoomInfoWindow.h"

CLASS(UIWeekChallengeRoomCellView, UICellViewBase, m_TextType, m_LockGo, m_TextDesc, m_CreaterItem, m_MemberItem,
      m_TextState, m_TextKey, m_FallShortGo, m_TextFallShort, m_NetStateItem, m_BtnJoin);
CLASS(UIWeekChallengeRoomScrollerController, UIElementBase, m_Scroller, row, m_CellSize);
CLASS(UIWeekChallengeRoomListPanel, UIElementBase, m_TextTitles, m_InputSearch, m_BtnRefresh, m_BtnRandomJoin,
      m_BtnCreate, m_TextBtnRefresh, m_TextBtnRandomJoin, m_TextBtnCreate, m_ScrollerController);

using UIExtension::ShowTextOf;
using UIExtension::TextOf;

// A level equal to the room's is enough: a player at 6 may enter a room of 6 but not one of 7.
static bool IsTooHigh(const UIWeekChallengeRoomCellData& room) {
    return room.RankLv > PlayerService::Instnace()->GetSelfPlayerWeekChallengeLevel();
}
// Decides both whether a row offers its button and which rooms the random choice may take, so the
// two always agree.
static bool CanJoin(const UIWeekChallengeRoomCellData& room) {
    return !room.IsLocked && !room.InBattle && !room.IsFull && !IsTooHigh(room);
}

// --- A row ---

void UIWeekChallengeRoomCellView::OnStart() {
    m_BtnJoin->OnClick.Add<&UIWeekChallengeRoomCellView::OnBtnJoinClick>(this);
}

void UIWeekChallengeRoomCellView::SetData(const UIWeekChallengeRoomCellData& data) {
    // Kept as a copy, because a later click still needs the room's id when the controller may
    // already hold a newer list.
    m_Data = data;
    RefreshUI();
}

void UIWeekChallengeRoomCellView::RefreshUI() {
    m_TextType->SetText(TextOf("#T_PUBLICTEXT"));
    m_TextType->gameObject()->SetActive(!m_Data.IsLocked);
    m_LockGo->SetActive(m_Data.IsLocked);
    m_TextDesc->SetText(m_Data.RoomDesc);
    m_CreaterItem->SetText(m_Data.HostName);
    m_MemberItem->SetText(m_Data.MemberName);
    const bool canJoin = CanJoin(m_Data);
    m_BtnJoin->gameObject()->SetActive(canJoin);
    // The button and the member's name take turns: a room that can be joined shows the button, any
    // other shows the name.
    m_MemberItem->gameObject()->SetActive(!canJoin);
    m_TextState->SetText(TextOf(m_Data.InBattle ? "#T_IN_BATTLE" : "#T_IN_READY"));
    m_TextKey->SetText(std::to_string(m_Data.RankLv));
    m_FallShortGo->SetActive(IsTooHigh(m_Data));
    m_TextFallShort->SetText(TextOf("#T_FALL_SHORT"));
    m_NetStateItem->SetInfo(m_Data.Lag);
}

void UIWeekChallengeRoomCellView::OnBtnJoinClick() { ExecuteCallback(JOIN_ROOM_ACTION, m_Data.RoomId); }

// --- The list ---

void UIWeekChallengeRoomScrollerController::RefreshData(std::vector<UIWeekChallengeRoomCellData> datas,
                                                        bool isKeepPosition) {
    // Has to be read before the reload, which sets the position anew; 0 is used when the list
    // should not keep its place.
    const float before = isKeepPosition ? m_Scroller->PositionFactor().y : 0;
    m_DataList = std::move(datas);
    m_Scroller->SetDelegate(this);
    m_Scroller->ReloadData(before);
}

ScrollCell* UIWeekChallengeRoomScrollerController::GetCellView(ScrollList* list, int dataIndex, int) {
    UIWeekChallengeRoomCellView* view = list->TakeCell(row.Get());
    view->Show();
    view->BindCallback(UIWeekChallengeRoomCellView::JOIN_ROOM_ACTION,
                       std::function<void(std::string)>(
                           [this](const std::string& roomId) { ExecuteCallback(JOIN_ROOM_ACTION, roomId); }));
    view->SetData(m_DataList[static_cast<size_t>(dataIndex)]);
    return view;
}

// --- Coming and going ---

void UIWeekChallengeRoomListPanel::OnOpen() {
    m_InputSearch->SetText("");
    ShowTexts();
    RefreshList();
    m_BtnRefresh->OnClick.Add<&UIWeekChallengeRoomListPanel::OnBtnRefreshClick>(this);
    m_BtnRandomJoin->OnClick.Add<&UIWeekChallengeRoomListPanel::OnBtnRandomJoinClick>(this);
    m_BtnCreate->OnClick.Add<&UIWeekChallengeRoomListPanel::OnBtnCreateClick>(this);
    m_InputSearch->OnValueChanged.Add<&UIWeekChallengeRoomListPanel::OnInputSearchChange>(this);
    // SendJoinRoom is static, so this callback does not depend on the panel.
    m_ScrollerController->BindCallback(UIWeekChallengeRoomScrollerController::JOIN_ROOM_ACTION,
                                       std::function<void(std::string)>(SendJoinRoom));
}

// Who waits for a friend's room sees it without asking.
void UIWeekChallengeRoomListPanel::EachFrame() {
    constexpr double kPause = 3;
    // Counted from the start of the last look of either kind, so a click on refresh also puts off
    // the next one. After a look at second 10 the next comes in the first frame at 13 or later.
    if (Time::SecondsSinceStart() - m_lastLook >= kPause) LookForRooms(true);
}

void UIWeekChallengeRoomListPanel::OnClose() {
    // OnOpen adds these handlers each time, so without their removal a second opening would make
    // one click count twice.
    m_BtnRefresh->OnClick.Remove<&UIWeekChallengeRoomListPanel::OnBtnRefreshClick>(this);
    m_BtnRandomJoin->OnClick.Remove<&UIWeekChallengeRoomListPanel::OnBtnRandomJoinClick>(this);
    m_BtnCreate->OnClick.Remove<&UIWeekChallengeRoomListPanel::OnBtnCreateClick>(this);
    m_InputSearch->OnValueChanged.Remove<&UIWeekChallengeRoomListPanel::OnInputSearchChange>(this);
}

void UIWeekChallengeRoomListPanel::ShowTexts() {
    static constexpr const char* kTitles[] = {"#T_ROOM",   "#T_DESCRIPTION", "#T_CREATOR",
                                              "#T_MEMBER", "#T_STATE",       "#T_NET"};
    for (size_t i = 0; i < std::min(m_TextTitles.size(), std::size(kTitles)); ++i)
        m_TextTitles[i]->SetText(TextOf(kTitles[i]));
    m_TextBtnCreate->SetText(TextOf("#T_CREATE_ROOM"));
    m_TextBtnRefresh->SetText(TextOf("#T_REFRESH"));
    m_TextBtnRandomJoin->SetText(TextOf("#T_RANDOM_JOIN"));
    m_InputSearch->placeholder->GetComponent<Label>()->SetText(TextOf("#T_SEARCH_PLACEHOLDER"));
}

// --- Looking for rooms ---

void UIWeekChallengeRoomListPanel::RefreshList() {
    // The WaitingSign lives inside the callback and lasts as long as that does. The looks from
    // EachFrame pass no callback, so they show neither sign nor message.
    LookForRooms(false, [waiting = WaitingSign()](bool hasFoundAny) {
        if (!hasFoundAny) ShowTextOf("#T_FIND_FAIL_TIPS");
    });
}

void UIWeekChallengeRoomListPanel::LookForRooms(bool isKeepPosition, std::function<void(bool)> done) {
    // Set when the request goes out, not when it is answered; otherwise EachFrame would send
    // another in every frame until then.
    m_lastLook = Time::SecondsSinceStart();
    Ref<UIWeekChallengeRoomListPanel> self = this;
    RoomService::Instnace()->RequestWeekChallengeRoomListData(
        "", [self, isKeepPosition, done](const std::vector<UIWeekChallengeRoomCellData>& rooms) {
            // Comes before the test of self, so the one who asked gets the result even when the
            // panel is gone.
            if (done) done(!rooms.empty());
            if (!self) return;
            self->m_RoomDatas = rooms;
            // Filters with the text that is in the box now, so a look in the background does not
            // undo a search.
            self->FilterRooms(self->m_InputSearch->text, isKeepPosition);
        });
}

void UIWeekChallengeRoomListPanel::FilterRooms(const std::string& filterString, bool isKeepPosition) {
    std::vector<UIWeekChallengeRoomCellData> shown;
    std::ranges::copy_if(m_RoomDatas, std::back_inserter(shown), [&](const UIWeekChallengeRoomCellData& room) {
        // An empty text is found in every string, so it lets through all rooms with players. The
        // comparison heeds upper and lower case.
        return room.PlayerCount > 0 && (room.HostName.find(filterString) != std::string::npos ||
                                        room.RoomDesc.find(filterString) != std::string::npos);
    });
    m_ScrollerController->RefreshData(std::move(shown), isKeepPosition);
}

void UIWeekChallengeRoomListPanel::OnInputSearchChange(const std::string& searchString) {
    // Works on the rooms of the last answer and sends no request.
    if (!searchString.empty()) FilterRooms(searchString);
}

void UIWeekChallengeRoomListPanel::OnBtnRefreshClick() {
    // Must be empty before the answer comes, which is filtered by this text.
    m_InputSearch->SetText("");
    RefreshList();
}

// --- Joining one, or opening one ---

std::string UIWeekChallengeRoomListPanel::GetRandomRoomId() const {
    std::vector<std::string> open;
    // Goes through all rooms of the last answer, not just those that the search has left in view.
    for (const UIWeekChallengeRoomCellData& room : m_RoomDatas)
        if (CanJoin(room)) open.push_back(room.RoomId);
    // The upper bound has to be exclusive, as the size is one past the last index: three open
    // rooms need 0, 1 or 2.
    return open.empty() ? "" : open[static_cast<size_t>(Random::Range(0, static_cast<int>(open.size())))];
}

void UIWeekChallengeRoomListPanel::RandomJoinRoom() {
    const std::string roomId = GetRandomRoomId();
    // An empty id stands for no room to join, so no request is sent.
    roomId.empty() ? ShowTextOf("#T_JOIN_FAIL_TIPS") : SendJoinRoom(roomId);
}

void UIWeekChallengeRoomListPanel::SendJoinRoom(const std::string& roomId) {
    Log::Message("发送加入房间请求：{0}", roomId);
    RoomService::Instnace()->JoinRoom(roomId, "", [waiting = WaitingSign()] {}, false);
}

void UIWeekChallengeRoomListPanel::OnBtnCreateClick() {
    Ref<UIWeekRoomInfoWindowData> data = New<UIWeekRoomInfoWindowData>();
    // The new window is given the player's own level and the words of the current week, and need
    // not ask for them.
    data->MyLv = PlayerService::Instnace()->GetSelfPlayerWeekChallengeLevel();
    data->WordIdList = WeekChallengeService::Instnace()->GetCurWeekWordList();
    GameEntry::UI()->OpenWindow(UIWindowId::WeekRoomInfo, {data.Get()});
}
