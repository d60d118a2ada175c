#include "online/TeamService.h"

#include "app/GameEntry.h"
#include "app/LoadingPanelManager.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "net/ClientNetPortal.h"
#include "online/RoomService.h"
#include "run/GameManager.h"

void TeamService::Init() { NotBuiltYet(); }
void TeamService::Update() { NotBuiltYet(); }
Task<std::string> TeamService::GetAvatarInTeamByObjectId(std::string objectId) { return NotBuiltYet(); }
void TeamService::OnReceiveInviteToTeam(const std::vector<std::string>& parameters) { NotBuiltYet(); }
void TeamService::ToJoinTeam(const std::string& lobbyID, const std::string& lobbyPassword, NetGameModeEnum gameMode) {
    NotBuiltYet();
}

// --- Who belongs to it ---

void TeamService::UpdateCurrentTeam() {
    ClearTeam();
    for (const std::string& id : RoomService::Instnace()->GetCurrentRoomPlayerIdList())
        if (!IsInTeam(id)) m_CurrentTeamObjectIdList.push_back(id);
}

bool TeamService::IsInTeam(std::string_view objectId) const {
    return std::find(m_CurrentTeamObjectIdList.begin(), m_CurrentTeamObjectIdList.end(), objectId) !=
           m_CurrentTeamObjectIdList.end();
}

static void StopReconnecting() {
    ClientNetPortal* portal = ClientNetPortal::Instance();
    if (!portal) return;
    portal->AbortReconnect();
    portal->needReconnectFlag = false;
}

void TeamService::OnReceiveLeaveTeam(const std::string& reason) {
    static constexpr const char* kKickedOut = "#T_BE_KICK_OUT_TIPS";
    Log::Message("收到被踢出队伍消息！  reason:{0}", reason);
    StopReconnecting();
    UIComponent* ui = GameEntry::UI();
    if (LoadingPanelManager* panel = LoadingPanelManager::Instance(); panel && panel->IsLoading())
        panel->HideLoadingPanel();
    if (ui) ui->ShowUIRoot();
    auto textOf = [ui](const std::string& key) { return UIExtension::GetLocalString(ui, key); };
    UIExtension::OpenCommonConfirmWindow(
        ui, textOf("#T_TIPS"), textOf(reason.starts_with('#') ? reason : kKickedOut),
        [] {
            StopReconnecting();
            GameManager::LeaveToModeSelect(true, true, false);
        },
        nullptr, textOf("#T_CONFIRM"));
}

void TeamService::BroadcastSystemMessageToTeam(const std::string& content) { NotBuiltYet(); }
