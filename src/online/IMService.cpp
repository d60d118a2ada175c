/*
 * Sends chat texts between players and carries team commands inside the same kind of text. A
 * command is a fixed header, an id of four digits and parameters divided by bars; the receiver
 * knows it by the header, takes it apart and acts on its id. IMLogin has to come first, because
 * sending needs its client. Invited players are remembered, so that an answer counts only from one
 * of them and only once, however often he was invited.
 */
#include "online/IMService.h"

#include <charconv>

#include "net/NetUtil.h"
#include "net/PlayerService.h"
#include "online/SDKEntry.h"
#include "online/TeamService.h"
#include "online/TextCheckService.h"

static constexpr std::string_view kCustomProtoHeader = "[corvane]";
// PackCustomMessage doesn't pad, so the ids have to have exactly four digits. A shorter or longer
// one would be misread or refused by the receiver.
static constexpr size_t kIdLength = 4;
static constexpr char kLiterally = '\\';  // before a letter that would end a parameter

void IMService::IMLogin() {
    const std::string self = PlayerService::SelfPlayerObjectId();
    if (self.empty()) return;
    m_SelfClient = New<SDKImClient>();
    m_SelfClient->ClientId = self;
    SDKEntry::IMClientRegisterCallbackOnInvited(m_SelfClient, [](SDKImConversation*, const std::string&) {});
    // Registered before the login, so that a message that arrives right after it finds its
    // handler. The handler uses this service, which therefore has to outlive the client.
    SDKEntry::IMClientRegisterCallbackOnMessage(
        m_SelfClient, [this](SDKImConversation*, const SDKImMessage& message) { OnReceiveMessage(message); });
    SDKEntry::IMLogin(m_SelfClient);
}

// --- Sending ---

Task<Ref<SDKImConversation>> IMService::GetConversation(std::string targetClientId) {
    // The own id comes first, so after a login with another account the conversations of the
    // former one aren't used.
    const std::string name = m_SelfClient->ClientId + "&" + targetClientId;
    if (const Ref<SDKImConversation>* known = m_ConversationDict.Find(name)) co_return *known;
    const std::vector<std::string> members = {m_SelfClient->ClientId, targetClientId};
    Ref<SDKImConversation> created = co_await SDKEntry::IMCreateConversation(m_SelfClient, members, "", true);
    // Meanwhile another text may have begun the same one.
    if (const Ref<SDKImConversation>* known = m_ConversationDict.Find(name)) co_return *known;
    // A failed attempt isn't kept, so the next text tries again.
    if (created) m_ConversationDict[name] = created;
    co_return created;
}

// What is sent before the login, or without the service, is lost.
Task<> IMService::Send(std::string targetClientId, std::string text) {
    // Has to come before GetConversation, which uses the client without a test.
    if (!m_SelfClient) co_return;
    Ref<SDKImConversation> conversation = co_await GetConversation(targetClientId);
    if (conversation) co_await SDKEntry::IMSendMessage(conversation, SDKImMessage{text});
}

void IMService::SendCustomProtoMessage(const std::string& targetClientId, IMMessageId messageId,
                                       const std::vector<std::string>& parameters) {
    // Noted before the text leaves, so that even a quick answer finds its invitation.
    if (messageId == IMMessageId::InviteToTeam) m_invited.push_back(targetClientId);
    Send(targetClientId, PackCustomMessage(messageId, parameters));
}

Task<> IMService::SendCommonMessage(std::string targetClientId, std::string content) {
    // What goes out is the text that the check returns, not the one that was typed.
    const std::string checked =
        co_await TextCheckService::Instnace()->TextCheckQuery(content, TextCheckSceneType::Chat);
    co_await Send(targetClientId, checked);
}

std::string IMService::PackCustomMessage(IMMessageId messageId, const std::vector<std::string>& parameters) {
    std::string text = std::string(kCustomProtoHeader) + std::to_string(static_cast<int>(messageId));
    for (size_t i = 0; i < parameters.size(); ++i) {
        if (i > 0) text += '|';
        for (const char c : parameters[i]) {
            // The parameters a|b and c become a\|b|c. The backslash is marked too, or one at the
            // end of a parameter would swallow the bar that follows.
            if (c == '|' || c == kLiterally) text += kLiterally;
            text += c;
        }
    }
    return text;
}

static std::vector<std::string> ParametersIn(std::string_view text) {
    // Begins with one empty parameter, so the result is never empty and HandleCustomProto may read
    // the first one without a test.
    std::vector<std::string> parameters(1);
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '|') {
            parameters.emplace_back();
            continue;
        }
        // The marked character is taken as it is, so a bar after a backslash doesn't divide. A
        // single backslash at the very end stands for itself.
        if (text[i] == kLiterally && i + 1 < text.size()) ++i;
        parameters.back() += text[i];
    }
    return parameters;
}

// --- Receiving ---

bool IMService::WasInvited(const std::string& player) { return std::erase(m_invited, player) > 0; }

void IMService::OnReceiveMessage(const SDKImMessage& message) {
    if (message.Text.starts_with(kCustomProtoHeader))
        HandleCustomProto(std::string_view(message.Text).substr(kCustomProtoHeader.size()), message);
    else
        OnCommonMessge({NetUtil::WithoutTags(message.Text), message.From});
}

void IMService::HandleCustomProto(std::string_view text, const SDKImMessage& message) {
    int id = 0;
    const std::string_view digits = text.substr(0, kIdLength);
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), id);
    // Reading stops at the first character that isn't a digit, so 12a4 would give 12; the end has
    // to lie after the fourth. This also makes the cut below valid, which would throw on a shorter
    // text.
    if (digits.size() < kIdLength || error != std::errc() || end != digits.data() + kIdLength)
        return Log::Error("自定义协议信息无法解析消息id!请检查");
    std::vector<std::string> parameters = ParametersIn(text.substr(kIdLength));
    switch (static_cast<IMMessageId>(id)) {
        case IMMessageId::InviteToTeam:
            // Nobody invites in a friend's name.
            if (parameters[0] != message.From) return;
            // The name that the service gives for the sender replaces the one in the text, which
            // stays only when there is none.
            if (parameters.size() > 1 && !message.FromName.empty()) parameters[1] = message.FromName;
            return OnReceiveInviteToTeam(parameters);
        case IMMessageId::AcceptInviteToTeam:
            if (WasInvited(message.From)) OnReceiveAcceptInviteToTeam(NetUtil::WithoutTags(message.FromName));
            return;
        case IMMessageId::DeclineInviteToTeam:
            // The second parameter is optional, and an empty text is passed on in its place.
            if (WasInvited(message.From))
                OnReceiveDeclineInviteToTeam(NetUtil::WithoutTags(message.FromName),
                                             parameters.size() > 1 ? parameters[1] : "");
            return;
        case IMMessageId::BroadcastMyDetailToTeam:
            // Membership is judged by the sender that the service names; the parameters aren't
            // used for this id.
            if (TeamService::Instnace()->IsInTeam(message.From)) OnReceiveBroadcastMyDetailDataToTeam();
            return;
        // An id that isn't handled is dropped without a log entry, unlike one that can't be read.
        default: return;
    }
}
