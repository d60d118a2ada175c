#include "online/UILobbyRightTopGroup.h"

#include "app/DataCenterComponent.h"
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "net/GameNetPortal.h"
#include "online/FriendService.h"
#include "run/GameManager.h"

CLASS(UILobbyRightTopGroup, UIElementBase, m_BtnFriend, m_BtnRoom, m_BtnLeave, m_TextBtnFriend, m_TextBtnRoom,
      m_TextBtnLeave);

static std::string TextOf(const char* key) { return UIExtension::GetLocalString(GameEntry::UI(), key); }

void UILobbyRightTopGroup::AddListeners() {
    m_BtnFriend->OnClick.Add<&UILobbyRightTopGroup::OnBtnFriendClick>(this);
    m_BtnRoom->OnClick.Add<&UILobbyRightTopGroup::OnBtnRoomClick>(this);
    m_BtnLeave->OnClick.Add<&UILobbyRightTopGroup::OnBtnLeaveClick>(this);
}

void UILobbyRightTopGroup::OpenUI() {
    RefreshText();
    const bool isTogether = GameEntry::DataCenter()->NetGameMode() != NetGameModeEnum::SingleStory;
    m_BtnRoom->gameObject()->SetActive(isTogether);
    m_BtnFriend->gameObject()->SetActive(isTogether && GameEntry::UI()->GetUIWindow(UIWindowId::MyFriend));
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
    const NetGameModeEnum mode = GameEntry::DataCenter()->NetGameMode();
    if (mode == NetGameModeEnum::WeekChallenge) OpenWeekChallengeRoomInfoWindow();
    if (mode == NetGameModeEnum::DoubleStory) OpenStoryRoomInfoWindow();
}

void UILobbyRightTopGroup::OpenStoryRoomInfoWindow() {
    static constexpr int kUpdate = 2;
    GameEntry::UI()->OpenWindow(UIWindowId::StoryRoomInfo, {kUpdate});
}

void UILobbyRightTopGroup::OpenWeekChallengeRoomInfoWindow() { NotBuiltYet(); }

void UILobbyRightTopGroup::OnBtnLeaveClick() {
    UIExtension::OpenCommonConfirmWindow(
        GameEntry::UI(), TextOf("#T_TIPS"), TextOf("#T_LEAVE_LOBBY_TIPS"),
        [] {
            GameManager::LeaveToModeSelect(true, true, false);
            FriendService::Instnace()->UpdateMyDisplayState(1);
        },
        [] { Log::Message("取消离开大厅！"); }, TextOf("#T_CONFIRM"), TextOf("#T_CANCEL"));
}
