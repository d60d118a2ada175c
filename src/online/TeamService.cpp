/*
 * Keeps track of who is in the online room, and handles their profiles, invitations and chat.
 * Relay events rebuild or clear the list of ids, while instant messages reach the handlers that
 * Init adds. Profiles are cached by id and fetched from the backend through UpdateTargetPlayer.
 * Invitations are asked about one at a time: m_isInvited marks an open question, later ones wait
 * in inviteDataList, and each answer either opens the next or declines all that wait.
 */
#include "online/TeamService.h"

#include <charconv>

#include "app/CommandComponent.h"
#include "app/GameEntry.h"
#include "app/ModeCommands.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "core/Listen.h"
#include "engine/input/InputScript.h"
#include "net/BOPlayerDetailData.h"
#include "net/ClientNetPortal.h"
#include "net/EventComponent.h"
#include "net/Events.h"
#include "net/GameCommonService.h"
#include "net/NetSetting.h"
#include "net/NetUtil.h"
#include "net/PeerVersion.h"
#include "net/PlayerService.h"
#include "net/RelayService.h"
#include "online/ChatMessgeService.h"
#include "online/FriendService.h"
#include "online/IMService.h"
#include "online/RoomService.h"
#include "online/TextCheckService.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/LoadingPanelManager.h"

LISTEN(RelayService::OnPlayersChanged, [] { TeamService::Instnace()->UpdateCurrentTeam(); });
LISTEN(RelayService::OnRemoved, [](const std::string& reason) { TeamService::Instnace()->OnReceiveLeaveTeam(reason); });
LISTEN(RelayService::OnLeft, [] { TeamService::Instnace()->ClearTeam(); });

using UIExtension::ShowTextOf;
using UIExtension::TextOf;
static void ShowText(const std::string& text) { UIExtension::OpenFlyTextWindow(GameEntry::UI(), text); }

void TeamService::Init() {
    // A second round of Add would have every message handled twice.
    if (std::exchange(m_isListening, true)) return;  // the shell has begun anew
    IMService* messages = IMService::Instnace();
    messages->OnReceiveInviteToTeam.Add<&TeamService::OnReceiveInviteToTeam>(this);
    messages->OnReceiveAcceptInviteToTeam.Add<&TeamService::OnReceiveAcceptInviteToTeam>(this);
    messages->OnReceiveDeclineInviteToTeam.Add<&TeamService::OnReceiveDeclineInviteToTeam>(this);
    messages->OnReceiveBroadcastMyDetailDataToTeam.Add<&TeamService::OnReceiveBroadcastDetailToTeam>(this);
    messages->OnCommonMessge.Add<&TeamService::OnCommonMessge>(this);
}

// --- Who belongs to it ---

void TeamService::UpdateCurrentTeam() {
    // The list is built anew from the room, but ClearTeam empties only the ids. Profiles already
    // fetched stay in the dictionary and can be used again.
    ClearTeam();
    for (const std::string& id : RoomService::Instnace()->GetCurrentRoomPlayerIdList())
        if (!IsInTeam(id)) m_CurrentTeamObjectIdList.push_back(id);
    // This player's own profile is at hand, so it goes in without a query, unless one is there
    // already.
    BOPlayerDetailData* self = PlayerService::Instnace()->GetSelfPlayerDetailData();
    if (self && !m_CurrentTeamObjectIdList.empty() && !m_CurTeamPlayerDetailDataDict.Find(self->ObjectId))
        m_CurTeamPlayerDetailDataDict[self->ObjectId] = self;
}

bool TeamService::IsInTeam(std::string_view objectId) const {
    return std::find(m_CurrentTeamObjectIdList.begin(), m_CurrentTeamObjectIdList.end(), objectId) !=
           m_CurrentTeamObjectIdList.end();
}

std::vector<std::string> TeamService::OtherMembers() const {
    // Works on a copy, so the member list itself keeps this player.
    std::vector<std::string> others = m_CurrentTeamObjectIdList;
    std::erase(others, PlayerService::SelfPlayerObjectId());
    return others;
}

// --- Their profiles ---

void TeamService::Update() {
    static constexpr float kBroadcastInterval = 5;
    m_BroadcastTimer += Time::DeltaTime();
    if (m_BroadcastTimer < kBroadcastInterval) return;
    // Starts again from zero, so what went beyond the five seconds is dropped and the interval is
    // never shorter. The timer also runs without a team; the method called next decides whether
    // there is anybody to tell.
    m_BroadcastTimer = 0;
    BroadcastMyDetailDataToTeam();
}

void TeamService::BroadcastMyDetailDataToTeam() const {
    const DataCenterComponent* data = GameEntry::DataCenter();
    // The message carries no profile. It only tells the others that it is time to read this one
    // again, so with fewer than two members there is nothing to send.
    if (!data || data->NetGameMode() == NetGameModeEnum::SingleStory || GetCurTeamPlayerCount() < 2) return;
    for (const std::string& id : OtherMembers())
        IMService::Instnace()->SendCustomProtoMessage(id, IMMessageId::BroadcastMyDetailToTeam);
}

// Each time, his profile is asked for anew.
void TeamService::OnReceiveBroadcastDetailToTeam() {
    constexpr float kBetween = 3;
    const float now = Time::UnscaledTime();
    // Several members send at their own times, and this joins those that come close together.
    // After one at 10 s, another at 12 s is dropped and one at 13.5 s goes through, since dropped
    // ones don't move the time. If the clock has gone back, the message passes as well.
    if (m_lastDetails && now >= *m_lastDetails && now - *m_lastDetails < kBetween) return;
    m_lastDetails = now;
    if (EventComponent* events = GameEntry::Event()) events->Fire(this, New<TeamPlayersDetailUpdateEvent>());
}

// Takes the id by value, because the caller's string may be gone by the time the answer arrives. A
// failed query leaves the profile known so far in place.
Task<> TeamService::UpdateTargetPlayer(std::string objectId) {
    static constexpr int kSuccess = 100;
    if (!NetSetting::HasBackend()) co_return;
    co_await GameCommonService::CallFun<GetUserDataResponse>(
        "GetUserData2", GetUserDataRequsetInfo{objectId},
        [this](const GetUserDataResponse& answer) {
            if (answer.code != kSuccess) return;
            Ref<BOPlayerDetailData> profile = New<BOPlayerDetailData>();
            profile->Convert(answer.userData);
            // Stored under the id in the answer, not the one that was asked for.
            m_CurTeamPlayerDetailDataDict[profile->ObjectId] = profile;
        },
        [objectId](const FailedResponse&) { Log::Warning("GetUserData:玩家{0}数据更新失败", objectId); });
}

Task<Ref<BOPlayerDetailData>> TeamService::GetPlayerDetailDataInTeam(std::string objectId) {
    if (objectId.empty()) co_return nullptr;
    // Asks the backend each time. If that fails or there is no backend, the lookup below still
    // gives the profile known from before, and null only if there is none.
    co_await UpdateTargetPlayer(objectId);
    const Ref<BOPlayerDetailData>* profile = m_CurTeamPlayerDetailDataDict.Find(objectId);
    co_return profile ? *profile : nullptr;
}

Task<std::string> TeamService::GetAvatarInTeamByObjectId(std::string objectId) {
    if (objectId.empty()) co_return "";
    // A known profile is enough here and saves the query, so the picture can be as old as that
    // profile.
    if (const Ref<BOPlayerDetailData>* known = m_CurTeamPlayerDetailDataDict.Find(objectId))
        co_return (*known)->IconUrl;
    const Ref<BOPlayerDetailData> profile = co_await GetPlayerDetailDataInTeam(objectId);
    co_return profile ? profile->IconUrl : "";
}

// --- Removed from it ---

static void StopReconnecting() {
    ClientNetPortal* portal = ClientNetPortal::Instance();
    if (!portal) return;
    portal->AbortReconnect();
    portal->needReconnectFlag = false;
}

void TeamService::OnReceiveLeaveTeam(const std::string& reason) {
    static constexpr const char* kKickedOut = "#T_BE_KICK_OUT_TIPS";
    Log::Message("收到被踢出队伍消息！  reason:{0}", reason);
    if (GameManager::HasInstance()) GameManager::Instance()->ClearNetRoomLeave();
    // Comes first, so that no attempt to get back into the room runs on behind the message.
    StopReconnecting();
    UIComponent* ui = GameEntry::UI();
    // Loading panel and hidden UI are put right before the message is shown, for the removal can
    // come in the middle of loading.
    if (LoadingPanelManager* panel = LoadingPanelManager::Instance(); panel && panel->IsLoading())
        panel->HideLoadingPanel();
    if (ui) ui->ShowUIRoot();
    auto textOf = [ui](const std::string& key) { return UIExtension::GetLocalString(ui, key); };
    // A reason that begins with # is taken as a text key; any other, such as "timeout", is
    // replaced by the usual text for being removed. The mode selection follows only once the
    // message is answered.
    UIExtension::TellLastWord(textOf("#T_TIPS"), textOf(reason.starts_with('#') ? reason : kKickedOut), [] {
        // Once more, as the flag may have been set again while the message stood open.
        StopReconnecting();
        GameManager::LeaveToModeSelect(true, true, false);
    });
}

// --- Invitations ---

static std::optional<int> NumberIn(const std::string& text) {
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text has to be the number: "12" gives 12, while "12a", an empty text or a number
    // too large for an int gives none.
    if (text.empty() || error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return number;
}

void TeamService::OnReceiveInviteToTeam(const std::vector<std::string>& parameters) {
    if (parameters.size() < 5) return;
    const std::optional<int> mode = NumberIn(parameters[4]);
    // The sixth parameter may be absent and then counts as version 0, which Agree compares like
    // any other. If it is there but is no number, the whole invitation is dropped.
    const std::optional<int> version = parameters.size() > 5 ? NumberIn(parameters[5]) : 0;
    if (!mode || !version) return;
    const InviteData invitation = {PlayerService::SelfPlayerNickName(),
                                   parameters[0],
                                   parameters[1],
                                   parameters[2],
                                   parameters[3],
                                   *mode,
                                   *version};
    // The log shows the password only as stars, one for each char.
    Log::Message("收到组队邀请~ senderId={0} senderName={1} lobbyPwd={2} netVersion={3}", invitation.senderId,
                 invitation.senderName, std::string(invitation.lobbyPwd.size(), '*'), invitation.netVersion);
    if (m_isInvited)
        inviteDataList.push_back(invitation);
    else
        OpenInvitePanel(invitation);
}

void TeamService::OpenInvitePanel(const InviteData& invitation) {
    InputScript::NoteState("invited");
    const char* key = invitation.lobbyPwd.empty() ? "#T_BE_INVITED_TIPS1" : "#T_BE_INVITED_TIPS2";
    // Set before the question is put, so that whatever arrives from now on joins the queue instead
    // of opening a second one.
    m_isInvited = true;
    // Name and password come from another player, so their tags are taken out before they are
    // shown. The answers hold their own copy of the invitation, because the one passed in may end
    // long before the player decides.
    UIExtension::AskWhenCalm(
        TextOf("#T_TEAM_INVITE"),
        Format(fmt::runtime(TextOf(key)), NetUtil::WithoutTags(invitation.senderName),
               NetUtil::WithoutTags(invitation.lobbyPwd)),
        [this, invitation] { Agree(invitation); }, [this, invitation] { Decline(invitation); }, TextOf("#T_BTN_OK"),
        TextOf("#T_REFUSE"), true);
}

// With the version, for whoever invites somebody of another one shall know why he can't come.
void TeamService::SendDecline(const InviteData& invitation) {
    // Name first, then version, in the order in which OnReceiveDeclineInviteToTeam takes them.
    IMService::Instnace()->SendCustomProtoMessage(invitation.senderId, IMMessageId::DeclineInviteToTeam,
                                                  {invitation.selfPlayerName, std::to_string(PeerVersion::Own())});
}

static void ShowOtherVersion() {
    constexpr float kUsualTween = 0.3f, kTimeToRead = 5;
    UIExtension::OpenFlyTextWindow(GameEntry::UI(), TextOf("#T_NEW_FLY_TIPS_52"), {}, kUsualTween, kTimeToRead);
}

void TeamService::Agree(const InviteData& invitation) {
    // Must come before CheckCacheInviteData, which may open the next question and set the flag
    // again. Cleared afterwards, it would hide that question, and a further invitation would open
    // on top of it.
    m_isInvited = false;
    static constexpr int kFullRoom = 2;
    const bool isAlone = GameEntry::DataCenter()->NetGameMode() == NetGameModeEnum::SingleStory;
    // In single story mode the room's count isn't looked at. Otherwise two players fill it, and
    // the invitation is declined although the player has agreed.
    if (!isAlone && RelayService::Instnace()->GetCurrentRoomPlayerCount() >= kFullRoom) {
        ShowTextOf("#T_NEW_FLY_TIPS_12");
        Log::Message("自动拒绝{0}组队邀请！", invitation.senderName);
        SendDecline(invitation);
        return CheckCacheInviteData();
    }
    // The invitation's version must equal this player's own; a higher one is refused just as a
    // lower one is.
    if (invitation.netVersion != PeerVersion::Own()) {
        Log::Message("与好友的联机版本号不一致，无法加入对方房间");
        ShowOtherVersion();
        SendDecline(invitation);
        return CheckCacheInviteData();
    }
    Log::Message("我同意{0}组队邀请！", invitation.senderName);
    // The sender hears of acceptance only if the join command went out; a player who isn't free
    // declines instead.
    if (ToJoinTeam(invitation.lobbyId, invitation.lobbyPwd, static_cast<NetGameModeEnum>(invitation.gameMode)))
        IMService::Instnace()->SendCustomProtoMessage(invitation.senderId, IMMessageId::AcceptInviteToTeam,
                                                      {invitation.selfPlayerName});
    else
        SendDecline(invitation);
    // Reached in both cases. The other invitations are answered here without a question, so their
    // senders don't wait for nothing.
    RejectCacheAllInvite();
}

void TeamService::Decline(const InviteData& invitation) {
    m_isInvited = false;
    Log::Message("我拒绝{0}组队邀请！", invitation.senderName);
    SendDecline(invitation);
    CheckCacheInviteData();
}

void TeamService::CheckCacheInviteData() {
    if (inviteDataList.empty()) return;
    // A copy, since the erase below would leave a reference pointing at the wrong element or at
    // none.
    const InviteData oldest = inviteDataList.front();
    inviteDataList.erase(inviteDataList.begin());
    OpenInvitePanel(oldest);
}

void TeamService::RejectCacheAllInvite() {
    // The list is emptied before the first message goes out, so the loop runs over a list of its
    // own.
    for (const InviteData& waiting : std::exchange(inviteDataList, {})) SendDecline(waiting);
}

bool TeamService::ToJoinTeam(const std::string& lobbyID, const std::string& lobbyPassword, NetGameModeEnum gameMode) {
    static constexpr int kFree = 1;
    if (FriendService::recordSelfState == kFree) {
        // True says that the command was sent, not that the room has been entered.
        GameEntry::Command()->SendCommand(CmdEnterBeInvite(lobbyID, lobbyPassword, gameMode));
        return true;
    }
    Log::Message("加入队伍失败,玩家在战斗中");
    ShowTextOf("#T_NEW_FLY_TIPS_53");
    return false;
}

void TeamService::OnReceiveAcceptInviteToTeam(const std::string& nickName) {
    ShowText(Format(fmt::runtime(TextOf("#T_WAIT_JOIN_TEAM")), nickName));
}
void TeamService::OnReceiveDeclineInviteToTeam(const std::string& nickName, const std::string& version) {
    // The version decides which text is shown: if it is given and differs from this player's own,
    // that is the reason named, and otherwise a plain refusal. Without a version it is taken as a
    // refusal too.
    if (!version.empty() && version != std::to_string(PeerVersion::Own())) return ShowOtherVersion();
    ShowText(Format(fmt::runtime(TextOf("#T_REFUSE_RESPONSE")), nickName));
}

// --- Chat ---

// Anybody may write to anybody, but only who is here talks here.
void TeamService::OnCommonMessge(const SDKImMessage& message) {
    if (IsInTeam(message.From)) OnCommonMessgeGet(message.Text);
}

static constexpr Color kNote = {0.45f, 0.7f, 1, 1};  // blue that can be read on the dark

void TeamService::BroadcastMyMessageToTeam(const std::string& content) {
    // The receiving side hands on only the text, so the speaker's name has to be part of the line.
    const std::string line = PlayerService::SelfPlayerNickName() + ":" + content;
    for (const std::string& id : OtherMembers()) IMService::Instnace()->SendCommonMessage(id, line);
    MessageCheckAndSendSelf(line, Color::Yellow());
}

void TeamService::BroadcastSystemMessageToTeam(const std::string& content) {
    // The colour travels inside the text here, whereas a player's own line goes to the others
    // without one.
    for (const std::string& id : OtherMembers())
        IMService::Instnace()->SendCommonMessage(id, NetUtil::CoverByColor(content, kNote));
    MessageCheckAndSendSelf(content, kNote);
}

Task<> TeamService::MessageCheckAndSendSelf(std::string content, Color color) {
    // Checked before the colour is added, so the tags are no part of what is checked. The
    // parameters are held by value, as they must outlast the wait.
    const std::string checked =
        co_await TextCheckService::Instnace()->TextCheckQuery(content, TextCheckSceneType::Chat);
    ChatMessgeService::Instnace()->OnCommonMessageGet(NetUtil::CoverByColor(checked, color));
}
