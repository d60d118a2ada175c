#pragma once
#include "core/SingletonBase.h"
#include "engine/core/Dictionary.h"
#include "engine/scene/Task.h"

enum class NetGameModeEnum : int;
struct BOPlayerDetailData;
struct SDKImMessage;

// The players of the online room, and the invitations to it.
class TeamService : public SingletonBase<TeamService> {
public:
    Event<void(const std::string& content)> OnCommonMessgeGet;  // a line of somebody else's chat

    // Listens to the instant messages.
    void Init();
    // Every five seconds the others are told to read this player's profile anew.
    void Update();

    bool IsInTeam(std::string_view objectId) const;
    int GetCurTeamPlayerCount() const { return static_cast<int>(m_CurrentTeamObjectIdList.size()); }
    void ClearTeam() { m_CurrentTeamObjectIdList.clear(); }
    // A member's profile as the backend has it now; null where it is not known.
    Task<Ref<BOPlayerDetailData>> GetPlayerDetailDataInTeam(std::string objectId);
    // A member's picture, by its address.
    Task<std::string> GetAvatarInTeamByObjectId(std::string objectId);

    // What the relay tells.
    void UpdateCurrentTeam();
    void OnReceiveLeaveTeam(const std::string& reason);

    // A line of this player, and a note, in everybody's chat.
    void BroadcastMyMessageToTeam(const std::string& content);
    void BroadcastSystemMessageToTeam(const std::string& content);

    // Who invites, by id and name, then the room, its password, the mode, and perhaps the version.
    void OnReceiveInviteToTeam(const std::vector<std::string>& parameters);
    bool ToJoinTeam(const std::string& lobbyID, const std::string& lobbyPassword, NetGameModeEnum gameMode);

private:
    // An invitation as it arrived.
    struct InviteData {
        std::string selfPlayerName;
        std::string senderId;
        std::string senderName;
        std::string lobbyId;
        std::string lobbyPwd;
        int gameMode = 0;
        int netVersion = 0;
    };

    Task<> UpdateTargetPlayer(std::string objectId);
    std::vector<std::string> OtherMembers() const;
    void BroadcastMyDetailDataToTeam() const;
    void OnReceiveBroadcastDetailToTeam();
    void OnCommonMessge(const SDKImMessage& message);
    static Task<> MessageCheckAndSendSelf(std::string content, Color color);

    void OpenInvitePanel(const InviteData& invitation);
    void Agree(const InviteData& invitation);
    void Decline(const InviteData& invitation);
    static void SendDecline(const InviteData& invitation);
    void CheckCacheInviteData();
    void RejectCacheAllInvite();
    void OnReceiveAcceptInviteToTeam(const std::string& nickName);
    void OnReceiveDeclineInviteToTeam(const std::string& nickName, const std::string& version);

    std::vector<std::string> m_CurrentTeamObjectIdList;
    Dictionary<std::string, Ref<BOPlayerDetailData>> m_CurTeamPlayerDetailDataDict;
    std::vector<InviteData> inviteDataList;  // that wait for the one that is asked about, the oldest first
    bool m_isInvited = false;                // and hasn't answered yet
    float m_BroadcastTimer = 0;
    std::optional<float> m_lastDetails;  // when somebody last told of his
    bool m_isListening = false;
};
