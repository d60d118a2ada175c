#pragma once
#include "core/SingletonBase.h"
#include "engine/core/Dictionary.h"
#include "engine/scene/Task.h"
#include "online/SDKInstantMessages.h"

enum class IMMessageId : int {
    InviteToTeam = 1001,
    AcceptInviteToTeam = 1002,
    DeclineInviteToTeam = 1003,
    LeaveTeam = 1004,
    BroadcastMyDetailToTeam = 1011
};

// Texts and invitations from player to player. An invitation and its like is a text with a mark, a number of four
// digits and parameters with | between them; all else is chat.
class IMService : public SingletonBase<IMService> {
public:
    Event<void(const std::vector<std::string>& parameters)> OnReceiveInviteToTeam;
    Event<void(const std::string& nickName)> OnReceiveAcceptInviteToTeam;
    // The version is empty where his game is too old to tell it.
    Event<void(const std::string& nickName, const std::string& version)> OnReceiveDeclineInviteToTeam;
    Event<void()> OnReceiveBroadcastMyDetailDataToTeam;
    Event<void(const SDKImMessage& message)> OnCommonMessge;

    // Does nothing before the player is known.
    void IMLogin();
    void SendCustomProtoMessage(const std::string& targetClientId, IMMessageId messageId,
                                const std::vector<std::string>& parameters = {});
    // Checked before it is sent.
    Task<> SendCommonMessage(std::string targetClientId, std::string content);

    static std::string PackCustomMessage(IMMessageId messageId, const std::vector<std::string>& parameters);
    void OnReceiveMessage(const SDKImMessage& message);

private:
    Task<> Send(std::string targetClientId, std::string text);
    Task<Ref<SDKImConversation>> GetConversation(std::string targetClientId);
    void HandleCustomProto(std::string_view text, const SDKImMessage& message);

    // Nobody else answers an invitation. Takes him off the list.
    bool WasInvited(const std::string& player);

    Ref<SDKImClient> m_SelfClient;
    std::vector<std::string> m_invited;                                  // who hasn't answered yet
    Dictionary<std::string, Ref<SDKImConversation>> m_ConversationDict;  // by both players' ids
};
