#pragma once
#include "app/SingletonBase.h"
#include "engine/scene/Task.h"

enum class NetGameModeEnum : int;

// The players of the online room, and the invitations to it.
class TeamService : public SingletonBase<TeamService> {
public:
    void Init();
    void Update();

    int GetCurTeamPlayerCount() const;
    void ClearTeam();
    // A member's picture, by its address.
    Task<std::string> GetAvatarInTeamByObjectId(std::string objectId);

    // What the relay tells.
    void OnReceivePlayerEnterTeam();
    void OnReceivePlayerLeaveTeam();
    void OnReceiveLeaveTeam(const std::string& reason);

    // Who invites, by id and name, then the room, its password, the mode, and perhaps the version.
    void OnReceiveInviteToTeam(const std::vector<std::string>& parameters);
    void ToJoinTeam(const std::string& lobbyID, const std::string& lobbyPassword, NetGameModeEnum gameMode);
};
