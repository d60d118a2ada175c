/*
 * Runs the three buttons over the hub: friends, room and leaving. The room button opens a
 * different window for each online mode, and for the weekly challenge it first gathers the current
 * values of the room. Its visibility is set on opening and then kept up to date in each frame.
 */
#include "online/UILobbyRightTopGroup.h"

#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "modes/week/WeekChallengeService.h"
#include "net/GameNetPortal.h"
#include "net/RoomDataKey.h"
#include "online/FriendService.h"
#include "online/RoomService.h"
#include "online/UIWeekRoomInfoWindow.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"

CLASS(UILobbyRightTopGroup, UIElementBase, m_BtnFriend, m_BtnRoom, m_BtnLeave, m_TextBtnFriend, m_TextBtnRoom,
      m_TextBtnLeave);

using UIExtension::TextOf;

void UILobbyRightTopGroup::AddListeners() {
    m_BtnFriend->OnClick.Add<&UILobbyRightTopGroup::OnBtnFriendClick>(this);
    m_BtnRoom->OnClick.Add<&UILobbyRightTopGroup::OnBtnRoomClick>(this);
    m_BtnLeave->OnClick.Add<&UILobbyRightTopGroup::OnBtnLeaveClick>(this);
}

void UILobbyRightTopGroup::OpenUI() {
    RefreshText();
    // Opening decides only by multiplayer. EachFrame then narrows it to the host, so a guest loses
    // the button with the first frame; outside multiplayer EachFrame leaves it hidden.
    m_BtnRoom->gameObject()->SetActive(GameNetPortal::IsMultiplayerMode());
}

void UILobbyRightTopGroup::EachFrame() {
    if (m_BtnRoom && GameNetPortal::IsMultiplayerMode())
        UIExtension::AutoSetActive(m_BtnRoom->gameObject(), GameNetPortal::IsHostClient());
}

void UILobbyRightTopGroup::RefreshText() {
    m_TextBtnFriend->SetText(TextOf("#T_MY_FRIEND"));
    m_TextBtnLeave->SetText(TextOf("#T_LEAVE_LOBBY"));
    m_TextBtnRoom->SetText(TextOf("#T_ROOM_INFO"));
}

void UILobbyRightTopGroup::OnBtnFriendClick() { GameEntry::UI()->OpenWindow(UIWindowId::MyFriend); }

void UILobbyRightTopGroup::OnBtnRoomClick() {
    // In other modes a click does nothing.
    const NetGameModeEnum mode = GameEntry::DataCenter()->NetGameMode();
    if (mode == NetGameModeEnum::WeekChallenge) OpenWeekChallengeRoomInfoWindow();
    if (mode == NetGameModeEnum::DoubleStory) OpenStoryRoomInfoWindow();
}

void UILobbyRightTopGroup::OpenStoryRoomInfoWindow() {
    static constexpr int kUpdate = 2;
    GameEntry::UI()->OpenWindow(UIWindowId::StoryRoomInfo, {kUpdate});
}

void UILobbyRightTopGroup::OpenWeekChallengeRoomInfoWindow() {
    const RoomService* room = RoomService::Instnace();
    // Room values are kept as text. "4" becomes 4, while an empty text or one that does not start
    // with a number becomes 0.
    const auto number = [room](const char* key) { return std::atoi(room->GetCurrentRoomInfoByKey(key).c_str()); };
    // This Ref keeps the data alive while the bare pointer is passed to OpenWindow below.
    Ref<UIWeekRoomInfoWindowData> data = New<UIWeekRoomInfoWindowData>();
    data->OpenMode = UIWeekRoomInfoWindowData::kUpdate;
    data->MyLv = GameEntry::DataCenter()->CurWeekChallengeDifficultyLevel;
    data->Password = room->GetCurrentRoomPassword();
    data->Desc = room->GetCurrentRoomInfoByKey(RoomDataKey::Desc);
    data->MinLv = number(RoomDataKey::RankLv);
    data->PlayerMode = number(RoomDataKey::MaxPlayers);
    data->WordIdList = WeekChallengeService::Instnace()->GetCurWeekWordList();
    GameEntry::UI()->OpenWindow(UIWindowId::WeekRoomInfo, {data.Get()});
}

void UILobbyRightTopGroup::OnBtnLeaveClick() {
    // The callback covers only the case that the player stays, and just logs it; leaving is up to
    // AskToLeaveHall.
    UIExtension::AskToLeaveHall([] { Log::Message("取消离开大厅！"); });
}
