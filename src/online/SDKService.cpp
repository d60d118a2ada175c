/*
 * Provides accounts, announcements, cloud saves, friends, messages and rankings by calling named
 * functions of the online service. Every request goes through Ask, which turns silence into an
 * ordinary answer; Demand and IsGranted build on it for callers that need an exception or a
 * message on the screen. A login passes through Accept, which stores the session and raises
 * m_login. The long-running loops, Listen and AwaitService, compare their own number with m_login
 * after each wait and stop when it has moved on. End undoes a login and tells those who registered
 * for the status.
 */
#include "online/SDKService.h"

#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "core/WaitingSign.h"
#include "engine/content/Files.h"
#include "net/GameCommonService.h"
#include "net/NetSetting.h"
#include "net/TcbUtil.h"
#include "online/AccountWindow.h"
#include "online/SDKInstantMessages.h"
#include "online/ServiceLogins.h"

namespace {
// Answers carry their outcome in code, and 0 is left over when nothing came back.
constexpr int kSuccess = 100, kPlaysElsewhere = 409;

// Never reports a failed call by throwing on its own account: the answer is prepared as silence,
// with kSilent as its message, and replaced only when a real one arrives. The callback writes to a
// local variable by reference, which holds because the coroutine waits for the call before it
// returns.
template <class Answer, class Request = std::string>
Task<Answer> Ask(std::string function, Request request = {}) {
    Answer answer;
    answer.msg = SDKService::kSilent;
    co_await GameCommonService::CallFun<Answer>(
        function, request, [&answer](const Answer& received) { answer = received; },
        [](const FailedResponse& failure) { Log::Warning("The online service: {0}", failure.msg); });
    co_return answer;
}

// For what can't go on without the answer.
template <class Answer, class Request = std::string>
Task<Answer> Demand(std::string function, Request request = {}) {
    Answer answer = co_await Ask<Answer>(function, std::move(request));
    // This test comes first, so that callers can tell what is worth trying again from a plain
    // refusal. ServiceSilent is itself a runtime_error, so a handler for it has to stand before
    // one for the base class.
    if (answer.code == 0 || answer.code == kSessionEnded || IsForLater(answer.code)) throw ServiceSilent(answer.msg);
    if (answer.code != kSuccess) throw std::runtime_error(answer.msg);
    co_return answer;
}

std::string TextOf(const std::string& key) { return UIExtension::TextOf(key, key); }

// For what a player does with a button: a message tells him when it was refused.
template <class Request>
Task<bool> IsGranted(std::string function, Request request) {
    const DefaultResponse answer = co_await Ask<DefaultResponse>(function, std::move(request));
    // Silence counts as a refusal too: the player then reads the text for kSilent, and the caller
    // gets false.
    if (answer.code != kSuccess) UIExtension::OpenFlyTextWindow(GameEntry::UI(), TextOf(answer.msg));
    co_return answer.code == kSuccess;
}
template <typename Request>
Task<> Order(std::string function, Request request) {
    // The refusal was already shown by IsGranted, so the result can be dropped.
    co_await IsGranted(std::move(function), std::move(request));
}
}  // namespace

// --- The account ---

void SDKService::Init(std::function<void(bool isReady, const std::string& message)> callback) {
    // There is nothing to prepare, so the service is reported ready before Init returns.
    if (callback) callback(true, "");
}

void SDKService::AddUserStatusChangeCallback(
    std::function<void(SDKUserStatus status, const std::string& message)> callback) {
    // Callbacks add up, and one that is added twice is told twice.
    m_onStatus.push_back(std::move(callback));
}

void SDKService::AutoLogin(SDKLoginSuccessCallback successCallback, SDKLoginFailCallback failCallback) {
    // The task is left to run by itself; its outcome comes only through the callbacks.
    Resume(std::move(successCallback), std::move(failCallback));
}

// It doesn't answer, or can't write.
static bool IsGone(const SessionResponse& session) { return session.code == 0 || IsForLater(session.code); }

// Tries the saved login. An empty reason stands for success throughout, as in Accept. Without a
// saved token nothing is asked and the login fails at once; with one, a service that is gone still
// lets a known player in, while a real refusal goes to failCallback.
Task<> SDKService::Resume(SDKLoginSuccessCallback successCallback, SDKLoginFailCallback failCallback) {
    const ServiceLogin login = ServiceLogins::Load();
    // Has to be set before the question, since the "Resume" request itself says nothing about who
    // asks.
    GameCommonService::Session = login.token;
    std::string reason = "nobody has logged in here";
    if (!login.token.empty()) {
        const SessionResponse answer = co_await Ask<SessionResponse>("Resume");
        // Without a known player there is nobody to play as, so the silence then ends up as the
        // reason of a failure.
        if (IsGone(answer) && !login.player.ObjectId.empty()) {
            PlayWithoutService(login);
            reason.clear();
        } else {
            reason = Accept(answer);
        }
    }
    SDKLoginFailResponse failure{{0, reason}};
    // The pointer leads to m_player, which the next login overwrites; a callback should copy what
    // it needs for longer.
    if (reason.empty() && successCallback) successCallback(&m_player);
    if (!reason.empty() && failCallback) failCallback(&failure);
}

void SDKService::Login(SDKLoginType type, SDKLoginSuccessCallback successCallback, SDKLoginFailCallback failCallback) {
    if (type == SDKLoginType::Default) return AutoLogin(std::move(successCallback), std::move(failCallback));
    // Without the service a guest plays as on a device that has none; his first account takes along what he achieves.
    auto finish = [self = Ref(this), successCallback, failCallback](const std::string& reason) {
        SDKLoginFailResponse failure{{0, reason}};
        // Accept hasn't run in this case, so m_player is untouched and the callback gets null
        // instead. AwaitService isn't started either: IsAway stays set until a later login is
        // accepted or End clears it.
        if (reason == kSilent && successCallback) {
            GameCommonService::IsAway = true;
            return successCallback(nullptr);
        }
        if (reason.empty() && successCallback) successCallback(&self->m_player);
        if (!reason.empty() && failCallback) failCallback(&failure);
    };
    // Only Guest is told apart here. Every other type, be it Steam or Phone, leads to the same
    // account window.
    if (type == SDKLoginType::Guest)
        TellOutcome(LoginAsGuest(), finish);
    else
        AskWhoPlays(finish);
}

Task<> SDKService::TellOutcome(Task<std::string> login, std::function<void(const std::string& reason)> finish) {
    finish(co_await login);
}

// In place of the sign that the player waits for somebody else.
void SDKService::AskWhoPlays(std::function<void(const std::string& reason)> finish) {
    Ref<AccountWindowData> question = New<AccountWindowData>();
    question->Service = this;
    // The break is held by the closure, so it lasts as long as the window's data keeps Finish. The
    // captured finish in turn holds a Ref to this service, which stays alive while the player
    // thinks.
    question->Finish = [finish, pause = WaitingBreak()](const std::string& reason) { finish(reason); };
    GameEntry::UI()->OpenWindow(UIWindowId::Account, {question.Get()});
}

Task<std::string> SDKService::Register(AccountRequest account) { return Begin("Register", std::move(account)); }
Task<std::string> SDKService::LoginWithPassword(AccountRequest account) { return Begin("Login", std::move(account)); }

// Registering and logging in differ only in the function's name; both return an empty text on
// success, or else the reason.
Task<std::string> SDKService::Begin(std::string function, AccountRequest account) {
    co_return Accept(co_await Ask<SessionResponse>(function, std::move(account)));
}

Task<std::string> SDKService::LoginAsGuest() {
    co_return Accept(co_await Ask<SessionResponse>("GuestLogin", GuestRequest{ServiceLogins::GuestKey()}));
}

// The one place where a session becomes the current login. A refused one returns its message
// before anything is changed, so whoever was logged in stays so.
std::string SDKService::Accept(const SessionResponse& session) {
    if (session.code != kSuccess) return session.msg;
    // Ends the loops of the former login: each sees a number other than its own after its next
    // wait.
    ++m_login;
    // Lets FriendsOnline start a new loop for this player, and lets the first announcements count
    // as not asked for.
    m_isListening = m_wereNewsShown = false;
    GameCommonService::Session = session.token;
    ServiceLogin login = ServiceLogins::Load();
    // Must run before player and isVisitor are overwritten. If guest g1 registers as a1, guest
    // becomes g1 and player a1; when a2 logs in later, the saved login is no visitor and guest
    // remains g1. A new guest session replaces it with its own id.
    if (login.isVisitor) login.guest = login.player.ObjectId;
    if (session.isVisitor) login.guest = session.user.ObjectId;
    login.token = session.token;
    login.player = session.user;
    login.isVisitor = session.isVisitor;
    ServiceLogins::Save(login);
    GameCommonService::IsAway = false;
    m_hasAccount = !session.isVisitor;
    m_player = {session.user, session.user, session.isVisitor};
    return {};
}

// Whoever was logged in here last has his saves here, too.
void SDKService::PlayWithoutService(const ServiceLogin& login) {
    // Nothing is asked here: the player comes from the saved login, and the token that Resume has
    // set stays in place for AwaitService.
    GameCommonService::IsAway = true;
    m_hasAccount = !login.isVisitor;
    m_player = {login.player, login.player, login.isVisitor};
    // The raised number is handed over, so this loop belongs to the new state and an earlier one
    // stops.
    AwaitService(++m_login);
}

// When it wants him to log in anew, that can wait until the next start.
Task<> SDKService::AwaitService(int login) {
    static constexpr float kPause = 20;
    // Starts with code 0, which counts as gone, so the loop is entered and pauses before its first
    // question; Resume has only just asked.
    SessionResponse answer;
    while (IsGone(answer)) {
        co_await UnscaledSeconds(kPause);
        // The player may have logged out or in during the pause. If this loop began with 3 and
        // m_login is 4 by now, it has nothing left to do.
        if (login != m_login) co_return;
        answer = co_await Ask<SessionResponse>("Resume");
        // Checked again, because the question takes time as well. Otherwise a late answer would
        // put the former player's session over the new one.
        if (login != m_login) co_return;
    }
    if (Accept(answer).empty()) Tell(SDKUserStatus::Returned, "the service is back");
}

void SDKService::Logout() {
    // Stands before End, which clears the session that the request needs. The answer isn't
    // awaited: the player is logged out here whatever the service says.
    if (!GameCommonService::Session.empty() && !GameCommonService::IsAway) Ask<DefaultResponse>("Logout");
    End("logged out");
}

// Shared by logging out, deleting the account and a session that the service has ended. The state
// is cleared first and the callbacks come last, so they may begin a new login at once.
void SDKService::End(const std::string& message) {
    ++m_login;
    m_isListening = false;
    // These two are static and would otherwise outlast the login and hold for the next player.
    TcbUtil::Wir_GetInitData_Result = TcbUtil::IsOwed = false;
    GameCommonService::Session.clear();
    GameCommonService::IsAway = false;
    ServiceLogin login = ServiceLogins::Load();
    // Only the token goes. The saved player and guest remain, so Accept can still find the guest's
    // id at the next login, while Resume stops at the empty token.
    login.token.clear();
    ServiceLogins::Save(login);
    Tell(SDKUserStatus::LoggedOut, message);
}

void SDKService::Tell(SDKUserStatus status, const std::string& message) const {
    // Goes through a copy, since a callback may register another one and m_onStatus would then
    // move under the loop. The new one is told from the next time on.
    for (const auto& tell : std::vector(m_onStatus)) tell(status, message);
}

void SDKService::UserCenter() {
    const SDKUser& user = m_player.UserData;
    const std::string name = m_hasAccount ? user.nickname : TextOf("#T_ACCOUNT_GUEST");
    // The pattern is looked up while the game runs, so it needs fmt::runtime; the compiler can't
    // check its placeholders against the one argument.
    const std::string text = name + "\n\n" + Format(fmt::runtime(TextOf("#T_ACCOUNT_NUMBER")), user.ObjectId);
    UIExtension::OpenCommonConfirmWindow(GameEntry::UI(), TextOf("#T_ACCOUNT_MINE"), text, [] {}, {});
}

void SDKService::OpenUnregister() {
    UIExtension::OpenCommonConfirmWindow(
        GameEntry::UI(), TextOf("#T_ACCOUNT_DELETE"), TextOf("#T_ACCOUNT_DELETE_ASK"),
        [self = Ref(this)] { self->DeleteAccount(); }, [] {});
}

Task<> SDKService::DeleteAccount() {
    const DefaultResponse answer = co_await Ask<DefaultResponse>("DeleteAccount");
    // The local login ends only after the service has agreed. Otherwise the player stays logged in
    // and reads why.
    if (answer.code == kSuccess) co_return End("deleted");
    UIExtension::OpenFlyTextWindow(GameEntry::UI(), TextOf(answer.msg));
}

Task<std::optional<SDKUser>> SDKService::ChangeNickName(std::string nickName) {
    // A failure comes as an exception from Demand, not as an empty optional.
    co_return (co_await Demand<UserResponse>("ChangeNickName", NickNameRequest{nickName})).user;
}

// Nobody here knows how old a player is.
void SDKService::AntiAddictionInit(std::function<void()> successCallback,
                                   std::function<void(const SDKAntiAddictionInitFailResponse*)>) {
    // Runs before SDKEntry goes on to AntiAddictionStartup. The second callback has no name
    // because failure can't occur here.
    if (successCallback) successCallback();
}

// --- Announcements ---

void SDKService::BillboardOpen(std::function<void(const SDKBillboardOpenResponse*)> callback) {
    ShowAnnouncements(std::move(callback));
}

// One after the other.
static void ShowNews(std::vector<std::string> news) {
    if (news.empty()) return;
    // Copied out before the erase, as the rest of the list moves into the handler in the same call
    // that shows this text. With three texts the first handler holds two, the next one, and the
    // last an empty list that ends the chain.
    const std::string first = news.front();
    news.erase(news.begin());
    UIExtension::OpenCommonConfirmWindow(GameEntry::UI(), TextOf("#T_ANNOUNCEMENTS"), first,
                                         [news = std::move(news)] { ShowNews(news); }, {});
}

// The first time comes by itself with the login, all others because the player asks.
Task<> SDKService::ShowAnnouncements(std::function<void(const SDKBillboardOpenResponse*)> callback) {
    // Gives the old value and sets the new one in one step, before the wait: false for the first
    // call after a login, true for later ones.
    const bool isAsked = std::exchange(m_wereNewsShown, true);
    AnnouncementsResponse answer = co_await Ask<AnnouncementsResponse>("Announcements");
    SDKBillboardOpenResponse result{answer.code == kSuccess, {answer.code, {}}};
    if (!result.IsSuccess) result.Error.errorDescription = TextOf(answer.msg);
    ShowNews(answer.list);
    // An empty list is mentioned only to a player who asked and got a real answer. A failure is
    // left to the callback, which finds its text in Error.
    if (answer.list.empty() && isAsked && result.IsSuccess)
        UIExtension::OpenFlyTextWindow(GameEntry::UI(), TextOf("#T_NO_ANNOUNCEMENTS"));
    // Called without waiting for the windows to be closed; result is local and gone after the
    // call.
    if (callback) callback(&result);
}

// --- Files in the cloud ---

Task<> SDKService::CreateGameSave(std::string name, std::string summary, std::string localFilePath) {
    CreateSaveRequest request{name, summary, {}};
    // A file that can't be read throws before anything is sent, and as a plain runtime_error, not
    // as ServiceSilent.
    if (FileResult result = Files::Read(localFilePath, request.content); !result)
        throw std::runtime_error(result.Reason());
    co_await Demand<DefaultResponse>("CreateSave", std::move(request));
}

Task<std::vector<SDKGameSaveData>> SDKService::GetGameSaveDataForAll() {
    SavesResponse answer = co_await Demand<SavesResponse>("Saves");
    std::vector<SDKGameSaveData> saves;
    for (SDKGameSave& save : answer.list) {
        // The service gives a path only, and the host is put before it. DeleteGameSave cuts the
        // same length off again, so both have to change together.
        save.FileAddress = NetSetting::FunctionHost() + save.FileAddress;
        saves.push_back({std::move(save)});
    }
    co_return saves;
}

Task<std::optional<SDKGameSaveData>> SDKService::GetGameSaveData(std::string name) {
    // Fetches the whole list and takes the first save of that name, in the service's order.
    // Nothing found gives an empty optional, whereas a silent service throws.
    for (SDKGameSaveData& save : co_await GetGameSaveDataForAll())
        if (save.GameSave.Name == name) co_return std::move(save);
    co_return std::nullopt;
}

Task<> SDKService::DeleteGameSave(SDKGameSaveData gameSaveData) {
    // Cuts by length without comparing: with a host of 20 characters the path begins at index 20.
    // The address must therefore come from GetGameSaveDataForAll under the same host.
    const std::string path = gameSaveData.GameSave.FileAddress.substr(NetSetting::FunctionHost().size());
    co_await Demand<DefaultResponse>("DeleteSave", DeleteSaveRequest{path});
}

// --- Friends ---

Task<std::optional<SDKFriendsQueryFriendListResponse>> SDKService::AskForFriends(std::string function,
                                                                                 SearchRequest request) {
    FriendsResponse answer = co_await Ask<FriendsResponse>(function, request);
    // An empty optional means that no list was given; a player without friends gets a list with no
    // entries.
    if (answer.code != kSuccess) co_return std::nullopt;
    co_return SDKFriendsQueryFriendListResponse{std::move(answer.list)};
}

Task<std::optional<SDKFriendsQueryFriendListResponse>> SDKService::FriendsQueryFriendList() {
    return AskForFriends("Friends", {});
}

Task<std::optional<SDKFriendsQueryFriendListResponse>> SDKService::FriendsSearchUserByNickName(std::string nickName) {
    return AskForFriends("SearchByNickName", {nickName});
}

Task<std::optional<SDKFriendQueryFriendResponse>> SDKService::FriendsSearchUserByObjectId(std::string objectId) {
    auto found = co_await AskForFriends("SearchByObjectId", {objectId});
    // Three outcomes stay apart: no answer gives an empty optional, nobody found gives a response
    // without FriendInfo, and otherwise the first entry is taken.
    if (!found) co_return std::nullopt;
    SDKFriendQueryFriendResponse answer;
    if (!found->List.empty()) answer.FriendInfo = found->List[0];
    co_return answer;
}

Task<> SDKService::FriendsAddFriendByObjectId(std::string objectId) {
    // Throws when refused, so the caller has to show the reason, unlike FriendsDeleteFriend, where
    // Order shows it.
    co_await Demand<DefaultResponse>("AddFriend", SearchRequest{objectId});
}

Task<> SDKService::FriendsDeleteFriend(std::string objectId) { return Order("DeleteFriend", SearchRequest{objectId}); }

Task<std::optional<SDKFriendQueryRequestListResponse>> SDKService::FriendsQueryFriendRequestList() {
    FriendRequestsResponse answer = co_await Ask<FriendRequestsResponse>("FriendRequests");
    if (answer.code != kSuccess) co_return std::nullopt;
    co_return SDKFriendQueryRequestListResponse{std::move(answer.list)};
}

Task<bool> SDKService::FriendsAcceptFriendRequest(SDKFriendsFriendshipRequest request) {
    // Accepting and declining are one function of the service; only the flag differs. The id is
    // that of the request, not of the person who sent it.
    return IsGranted("AnswerFriendRequest", FriendAnswerRequest{request.Request.ObjectId, true});
}
Task<bool> SDKService::FriendsDeclineFriendRequest(SDKFriendsFriendshipRequest request) {
    return IsGranted("AnswerFriendRequest", FriendAnswerRequest{request.Request.ObjectId, false});
}

Task<bool> SDKService::FriendsIsFriend(std::string objectId) {
    const auto friends = co_await FriendsQueryFriendList();
    // Unknown counts as no. Each call fetches the full list, so it is costly to ask for many ids
    // in a row.
    if (!friends) co_return false;
    co_return std::ranges::any_of(friends->List,
                                  [&](const SDKFriendInfo& info) { return info.User.ObjectId == objectId; });
}

Task<> SDKService::FriendsSetRichPresence(std::string key, std::string value) {
    return Order("SetRichPresence", RichPresenceRequest{key, value});
}

// --- News ---

void SDKService::FriendsOnline() {
    // However often this is called, only one loop runs for a login.
    if (!std::exchange(m_isListening, true)) Listen(m_login);
}

Task<> SDKService::IMLogin(Ref<SDKImClient>) {
    // Messages arrive in the same loop as news about friends, so either call starts both.
    FriendsOnline();
    co_return;
}

// Others see the player online as long as this goes on.
Task<> SDKService::Listen(int login) {
    static constexpr float kPause = 3;
    ListenRequest request;
    // A successful round is followed by the next at once; only a failed one pauses, for 3 seconds.
    while (login == m_login) {
        ListenResponse answer = co_await Ask<ListenResponse>("Listen", request);
        // Stands before the codes are looked at, so that a late answer to the former login can't
        // end the new one.
        if (login != m_login) co_return;
        if (answer.code == kSessionEnded) co_return End(answer.msg);
        if (answer.code == kPlaysElsewhere) {
            // The player stays logged in and only the listening stops. Clearing the flag lets a
            // later FriendsOnline start it again.
            m_isListening = false;
            co_return;
        }
        if (answer.code != kSuccess) co_await UnscaledSeconds(kPause);
        for (const ServiceNews& news : answer.news) {
            // Tells the service how far the news has been received: after numbers 5, 6 and 7 the
            // next request says 7.
            request.after = news.number;
            HandleNews(news);
        }
    }
}

void SDKService::HandleNews(const ServiceNews& news) {
    const SDKFriendRequest request{news.text, news.from};
    const auto tell = [&](const auto& handler) {
        // Handlers that were left unset are skipped, and their news is dropped.
        if (handler) handler(request);
    };
    switch (news.kind) {
        case ServiceNewsKind::Message: {
            // Made anew for each message, with no name and just the two members. A receiver should
            // tell conversations apart by members, not by pointer, and take a Ref to keep one.
            Ref<SDKImConversation> conversation = New<SDKImConversation>();
            conversation->Members = {news.from.ObjectId, m_player.UserData.ObjectId};
            if (m_onMessage) m_onMessage(conversation, SDKImMessage{news.text, news.from.ObjectId, news.from.nickname});
            break;
        }
        case ServiceNewsKind::FriendRequest: return tell(m_friends.OnNewRequestComing);
        case ServiceNewsKind::RequestAccepted: return tell(m_friends.OnRequestAccepted);
        case ServiceNewsKind::RequestDeclined: return tell(m_friends.OnRequestDeclined);
    }
}

Task<Ref<SDKImConversation>> SDKService::IMCreateConversation(Ref<SDKImClient>, std::vector<std::string> members,
                                                              std::string conversationName, bool) {
    // Exists only on this device: no request is sent, and the client and the wish for a unique one
    // are ignored.
    Ref<SDKImConversation> conversation = New<SDKImConversation>();
    conversation->Name = conversationName;
    conversation->Members = std::move(members);
    co_return conversation;
}

Task<SDKImMessage> SDKService::IMSendMessage(Ref<SDKImConversation> conversation, SDKImMessage message) {
    // Each member but the player gets a request of his own, one after the other: with A, B and the
    // player there are two. Ask doesn't throw when one fails, so the rest still go out, and the
    // message comes back unchanged either way.
    for (const std::string& member : conversation->Members)
        if (member != m_player.UserData.ObjectId)
            co_await Ask<DefaultResponse>("SendMessage", MessageRequest{member, message.Text});
    co_return message;
}

void SDKService::IMClientRegisterCallbackOnMessage(
    SDKImClient*, std::function<void(SDKImConversation*, const SDKImMessage&)> onReceiveMessage) {
    // There is one handler for all clients, and a new one replaces the last.
    m_onMessage = std::move(onReceiveMessage);
}

// --- Leaderboards and the check of texts ---

Task<> SDKService::UpdateScore(std::string key, double value) {
    co_await Demand<DefaultResponse>("UpdateScore", ScoreRequest{key, value});
}

Task<std::vector<SDKRankingEntry>> SDKService::GetSelfRanking(std::string key) {
    // Throws without an answer, so an empty list really means that there is no entry.
    co_return (co_await Demand<RankingResponse>("SelfRanking", RankingRequest{key, 1, {}})).list;
}

Task<std::vector<SDKRankingEntry>> SDKService::GetRanking(std::string key, int count,
                                                          std::vector<std::string> includeStatistics) {
    co_return (co_await Demand<RankingResponse>("Ranking", RankingRequest{key, count, includeStatistics})).list;
}

Task<std::optional<SDKTextCheckResponse>> SDKService::TextCheckInfoSceneQuery(std::string text, std::string) {
    TextCheckAnswer answer = co_await Ask<TextCheckAnswer>("CheckText", TextCheckRequest{text});
    const bool hasResult = answer.code == kSuccess;
    // Without a successful check the text comes back as it was, and HasResult is false; the caller
    // has to look at it before he trusts the filtered text.
    co_return SDKTextCheckResponse{hasResult, {"", "", "", hasResult ? answer.filtered_text : text}};
}

Task<std::optional<SDKTextCheckResponse>> SDKService::TextCheckChatSceneQuery(std::string text, std::string userId) {
    // Both scenes get the same check, and the user's id isn't used in either.
    return TextCheckInfoSceneQuery(std::move(text), std::move(userId));
}
