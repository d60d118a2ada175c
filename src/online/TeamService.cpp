#include "online/TeamService.h"

void TeamService::Init() { NotBuiltYet(); }
void TeamService::Update() { NotBuiltYet(); }
int TeamService::GetCurTeamPlayerCount() const { return NotBuiltYet(); }
void TeamService::ClearTeam() { NotBuiltYet(); }
Task<std::string> TeamService::GetAvatarInTeamByObjectId(std::string objectId) { return NotBuiltYet(); }
void TeamService::OnReceivePlayerEnterTeam() { NotBuiltYet(); }
void TeamService::OnReceivePlayerLeaveTeam() { NotBuiltYet(); }
void TeamService::OnReceiveLeaveTeam(const std::string& reason) { NotBuiltYet(); }
void TeamService::OnReceiveInviteToTeam(const std::vector<std::string>& parameters) { NotBuiltYet(); }
void TeamService::ToJoinTeam(const std::string& lobbyID, const std::string& lobbyPassword, NetGameModeEnum gameMode) {
    NotBuiltYet();
}
