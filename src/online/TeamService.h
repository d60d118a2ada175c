#pragma once
#include "app/SingletonBase.h"
#include "engine/scene/Task.h"

enum class NetGameModeEnum : int;

// The players of the online room, and the invitations to it.
class TeamService : public SingletonBase<TeamService> {
public:
    void Init();
    void Update();

    bool IsInTeam(std::string_view objectId) const;
    int GetCurTeamPlayerCount() const { return static_cast<int>(m_CurrentTeamObjectIdList.size()); }
    void ClearTeam() { m_CurrentTeamObjectIdList.clear(); }
    // A member's picture, by its address.
    Task<std::string> GetAvatarInTeamByObjectId(std::string objectId);

    // What the relay tells.
    void OnReceivePlayerEnterTeam() { UpdateCurrentTeam(); }
    void OnReceivePlayerLeaveTeam() { UpdateCurrentTeam(); }
    void OnReceiveLeaveTeam(const std::string& reason);

    // A note in everybody's chat.
    void BroadcastSystemMessageToTeam(const std::string& content);

    // Who invites, by id and name, then the room, its password, the mode, and perhaps the version.
    void OnReceiveInviteToTeam(const std::vector<std::string>& parameters);
    void ToJoinTeam(const std::string& lobbyID, const std::string& lobbyPassword, NetGameModeEnum gameMode);

private:
    void UpdateCurrentTeam();

    std::vector<std::string> m_CurrentTeamObjectIdList;
};
