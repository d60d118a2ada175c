#include "service/OnlineService.h"

#include <sodium.h>

#include "engine/content/JsonRecords.h"

// --- The functions ---

template <class Answer>
static std::string Write(Answer answer) {
    answer.code = kServiceSuccess;
    return WriteJson(answer);
}

static std::string WriteRefusal(int code, const std::string& reason) {
    return WriteJson(DefaultResponse{code, reason});
}

// Why the work that has just thrown wasn't done.
static std::string WriteFault() {
    try {
        throw;
    } catch (const Refusal& refusal) {
        return WriteRefusal(refusal.code, refusal.reason);
    } catch (const DataError&) {
        return WriteRefusal(kMalformed.code, kMalformed.reason);
    } catch (const DatabaseError& error) {
        Log::Warning("{0}", error.text);
        return WriteRefusal(kServiceFault, "#T_SERVICE_SILENT");
    }
}

// A fault of the file costs what is under way, and never the service. False when there was one.
template <class Work>
static bool Survive(Work work) {
    try {
        work();
        return true;
    } catch (const DatabaseError& error) {
        Log::Warning("{0}", error.text);
        return false;
    }
}

template <class Request>
static Request ReadRequest(const std::string& body) {
    Request request;
    ReadJson(body, request);
    return request;
}

template <class Part, class Answer, class Request>
void OnlineService::Add(const char* name, Part* part, Answer (Part::*method)(const Caller&, const Request&),
                        Access access) {
    m_functions[name] = {[part, method](const Caller& caller, const std::string& body) {
                             return Write((part->*method)(caller, ReadRequest<Request>(body)));
                         },
                         access};
}

template <class Part, class Answer>
void OnlineService::Add(const char* name, Part* part, Answer (Part::*method)(const Caller&), Access access) {
    m_functions[name] = {
        [part, method](const Caller& caller, const std::string&) { return Write((part->*method)(caller)); }, access};
}

void OnlineService::AddFunctions() {
    Add("GetInitData2", &m_profiles, &Profiles::GetInitData);
    Add("GetUserData2", &m_profiles, &Profiles::GetUserData);
    Add("GetOneUser2", &m_profiles, &Profiles::GetOneUser);
    Add("CheckDevice2", &m_profiles, &Profiles::CheckDevice);
    Add("Operation2", &m_profiles, &Profiles::Operation);
    Add("GetUserstate2", &m_profiles, &Profiles::GetState);
    Add("UpdateUserstate2", &m_profiles, &Profiles::UpdateState);

    Add("GuestLogin", &m_accounts, &Accounts::LogInGuest, Access::Anybody);
    Add("DeleteAccount", &m_accounts, &Accounts::Delete);
    Add("ChangeNickName", &m_accounts, &Accounts::ChangeNickName);

    Add("SearchByNickName", &m_friendships, &Friendships::SearchByNickName);
    Add("SearchByObjectId", &m_friendships, &Friendships::SearchByObjectId);
    Add("Friends", &m_friendships, &Friendships::List);
    Add("AddFriend", &m_friendships, &Friendships::Add);
    Add("DeleteFriend", &m_friendships, &Friendships::Delete);
    Add("FriendRequests", &m_friendships, &Friendships::Requests);
    Add("AnswerFriendRequest", &m_friendships, &Friendships::AnswerRequest);
    Add("SetRichPresence", &m_friendships, &Friendships::SetRichPresence);
    Add("SendMessage", &m_mailbox, &Mailbox::SendMessage);

    Add("CreateSave", &m_saves, &CloudSaves::Create);
    Add("Saves", &m_saves, &CloudSaves::List);
    Add("DeleteSave", &m_saves, &CloudSaves::Delete);

    Add("UpdateScore", &m_leaderboards, &Leaderboards::Update);
    Add("Ranking", &m_leaderboards, &Leaderboards::Ranking);
    Add("SelfRanking", &m_leaderboards, &Leaderboards::SelfRanking);

    Add("Announcements", &m_notices, &Notices::Announcements, Access::Anybody);
    Add("CheckText", &m_notices, &Notices::CheckText);
    Add("GetOneChallenge", &m_notices, &Notices::Challenge, Access::Anybody);
    Add("GetConfig", &m_notices, &Notices::Config, Access::Anybody);
    Add("GetNetVersion2", &m_notices, &Notices::NetVersion, Access::Anybody);
}

// --- The file ---

static const std::string& Prepared(const std::string& path) {
    if (sodium_init() < 0) throw DatabaseError{"There are no random numbers."};
    return path;
}

static void MakeTables(Database& data) {
    data.Begin();
    data.Change(
        "CREATE TABLE IF NOT EXISTS accounts (id TEXT PRIMARY KEY, name TEXT UNIQUE COLLATE NOCASE, password TEXT, "
        "guestKey BLOB UNIQUE, nickname TEXT COLLATE NOCASE, avatar TEXT DEFAULT '', created INTEGER, "
        "deviceCode TEXT DEFAULT '', lastBatch TEXT DEFAULT '', playTime INTEGER DEFAULT 0, "
        "passCount INTEGER DEFAULT 0, rankKey INTEGER DEFAULT 0, maxRankLevel INTEGER DEFAULT 0, "
        "weekPassLevel INTEGER DEFAULT 0, roles INTEGER DEFAULT 0, skins INTEGER DEFAULT 0, "
        "achievements INTEGER DEFAULT 0, weapons INTEGER DEFAULT 0, items INTEGER DEFAULT 0, "
        "monsters INTEGER DEFAULT 0) WITHOUT ROWID");
    data.Change("CREATE INDEX IF NOT EXISTS accountsByNickname ON accounts (nickname)");
    data.Change(
        "CREATE TABLE IF NOT EXISTS uses (account TEXT, kind INTEGER, item INTEGER, count INTEGER, "
        "PRIMARY KEY (account, kind, item)) WITHOUT ROWID");
    data.Change(
        "CREATE TABLE IF NOT EXISTS sessions (token BLOB PRIMARY KEY, account TEXT, expires INTEGER) WITHOUT ROWID");
    data.Change("CREATE INDEX IF NOT EXISTS sessionsByAccount ON sessions (account)");
    data.Change(
        "CREATE TABLE IF NOT EXISTS friendships (account TEXT, friend TEXT, PRIMARY KEY (account, friend)) "
        "WITHOUT ROWID");
    data.Change(
        "CREATE TABLE IF NOT EXISTS requests (id INTEGER PRIMARY KEY AUTOINCREMENT, sender TEXT, receiver TEXT, "
        "UNIQUE (receiver, sender))");
    data.Change(
        "CREATE TABLE IF NOT EXISTS presence (account TEXT, key TEXT, value TEXT, PRIMARY KEY (account, key)) "
        "WITHOUT ROWID");
    data.Change(
        "CREATE TABLE IF NOT EXISTS news (number INTEGER PRIMARY KEY AUTOINCREMENT, account TEXT, kind INTEGER, "
        "sender TEXT, text TEXT, created INTEGER)");
    data.Change("CREATE INDEX IF NOT EXISTS newsByAccount ON news (account, number)");
    data.Change(
        "CREATE TABLE IF NOT EXISTS saves (id INTEGER PRIMARY KEY AUTOINCREMENT, account TEXT, name TEXT, "
        "summary TEXT, address TEXT UNIQUE, created INTEGER, content BLOB)");
    data.Change("CREATE INDEX IF NOT EXISTS savesByAccount ON saves (account, id)");
    data.Change(
        "CREATE TABLE IF NOT EXISTS scores (week INTEGER, board TEXT, account TEXT, value REAL, merit INTEGER, "
        "PRIMARY KEY (week, board, account)) WITHOUT ROWID");
    data.Change("CREATE INDEX IF NOT EXISTS scoresByMerit ON scores (week, board, merit DESC, account)");
    data.Change(
        "CREATE TABLE IF NOT EXISTS statistics (week INTEGER, name TEXT, account TEXT, value REAL, "
        "PRIMARY KEY (week, name, account)) WITHOUT ROWID");
    data.Change("CREATE TABLE IF NOT EXISTS announcements (id INTEGER PRIMARY KEY, text TEXT, created INTEGER)");
    data.Change("CREATE TABLE IF NOT EXISTS crossover (expires INTEGER)");  // at most one row
    data.Change("CREATE TABLE IF NOT EXISTS rejected (word TEXT PRIMARY KEY) WITHOUT ROWID");
    data.Commit();
}

OnlineService::OnlineService(int port, const std::string& databasePath, const ServiceLimits& limits)
    : m_data(Prepared(databasePath)),
      m_requests(limits.requestsAtOnce, limits.requestsPerSecond),
      m_logins(limits.loginsAtOnce, limits.loginsPerSecond),
      m_server(
          port, 2 * CloudSaves::kLargest, [this](const WebCall& call) { Handle(call); }, [this] { AfterRound(); }) {
    MakeTables(m_data);
    AddFunctions();
}

void OnlineService::Announce(const std::string& text) { m_notices.Announce(text); }
void OnlineService::InviteSheep(int days) { m_notices.InviteSheep(days); }
void OnlineService::Reject(const std::string& word) { m_notices.Reject(word); }

// --- Requests ---

void OnlineService::Handle(const WebCall& call) {
    if (call.path.starts_with("/save/")) return SendSave(call);
    const std::string name = call.path.substr(call.path.rfind('/') + 1);
    try {
        BeginChanges();
        CheckRate(call, name);
        Dispatch(call, name);
    } catch (...) {
        Answer(call.number, WriteFault());
    }
}

void OnlineService::SendSave(const WebCall& call) {
    constexpr int kBusyStatus = 503;
    if (!m_requests.Allows(call.address)) return m_server.Answer(call.number, kBusyStatus, "");
    const bool isRead = Survive([&] {
        const std::optional<std::string> content = m_saves.ContentAt(call.path);
        m_server.Answer(call.number, content ? 200 : 404, content.value_or(""), "application/octet-stream");
    });
    if (!isRead) m_server.Answer(call.number, kBusyStatus, "");
}

static bool IsLogin(const std::string& name) { return name == "Register" || name == "Login" || name == "GuestLogin"; }

void OnlineService::CheckRate(const WebCall& call, const std::string& name) {
    constexpr size_t kSmall = 64 * 1024;
    if (name != "CreateSave" && call.body.size() > kSmall) throw kTooLarge;
    RateLimiter& limiter = IsLogin(name) ? m_logins : m_requests;
    if (!limiter.Allows(call.token.empty() || IsLogin(name) ? call.address : call.token)) throw kBusy;
}

void OnlineService::Dispatch(const WebCall& call, const std::string& name) {
    if (name == "Register") return Register(call);
    if (name == "Login") return LogIn(call);
    if (name == "Resume") return Do(call.number, [&] { return Write(m_accounts.Resume(call.token)); });
    const Caller caller{m_accounts.AccountOf(call.token), call.address};
    const auto found = m_functions.find(name);
    const bool isForPlayers = found == m_functions.end() || found->second.access == Access::Players;
    if (isForPlayers && caller.id.empty()) throw Refusal{kServiceSessionEnded, "#T_SESSION_ENDED"};
    if (!caller.id.empty()) m_presence.Note(caller.id);
    if (name == "Listen") return Listen(call, caller.id);
    if (name == "Logout") {
        m_presence.Leave(caller.id);
        m_accounts.LogOut(call.token);
        return Answer(call.number, Write(DefaultResponse()));
    }
    if (found == m_functions.end()) throw kUnknown;
    Do(call.number, [&] { return found->second.run(caller, call.body); });
}

void OnlineService::Do(uint64_t call, const std::function<std::string()>& work) {
    try {
        BeginChanges();
        m_data.Mark();
        std::string answer = work();
        m_data.KeepSinceMark();
        Answer(call, std::move(answer));
    } catch (...) {
        Answer(call, WriteFault());
        m_data.UndoToMark();
    }
}

// --- Passwords ---

void OnlineService::Register(const WebCall& call) {
    const auto request = ReadRequest<AccountRequest>(call.body);
    m_accounts.CheckNew(request);
    const auto finish = [this, call = call.number, request](const std::string& hash) {
        m_server.Post([=, this] {
            Do(call, [&] {
                if (hash.empty()) throw kBusy;
                return Write(m_accounts.Create(request, hash));
            });
        });
    };
    if (!m_passwords.Hash(request.password, finish)) throw kBusy;
}

void OnlineService::LogIn(const WebCall& call) {
    const auto request = ReadRequest<AccountRequest>(call.body);
    const auto finish = [this, call = call.number, name = request.name](bool isRight) {
        m_server.Post([=, this] {
            Do(call, [&] {
                if (!isRight) throw Refusal{kServiceNotAllowed, "#T_ACCOUNT_WRONG"};
                return Write(m_accounts.LogIn(name));
            });
        });
    };
    if (!m_passwords.Compare(request.password, m_accounts.PasswordHashOf(request.name), finish)) throw kBusy;
}

// --- News ---

static constexpr int64_t kListening = 25 * 1000;

void OnlineService::Listen(const WebCall& call, const std::string& id) {
    const auto request = ReadRequest<ListenRequest>(call.body);
    const ListenResponse news = m_mailbox.Collect(id, request.after);
    if (const auto older = m_listeners.find(id); older != m_listeners.end()) {
        Answer(older->second.call, Write(ListenResponse()));
        m_listeners.erase(older);
    }
    if (!news.news.empty()) return Answer(call.number, Write(news));
    m_listeners[id] = {call.number, request.after, ServiceTools::Now() + kListening};
}

void OnlineService::TellListeners() {
    for (const std::string& receiver : m_mailbox.TakeReceivers()) {
        const auto listener = m_listeners.find(receiver);
        if (listener == m_listeners.end()) continue;
        m_server.Answer(listener->second.call, 200, Write(m_mailbox.Collect(receiver, listener->second.after)));
        m_listeners.erase(listener);
    }
}

// --- Between the requests ---

void OnlineService::AfterRound() {
    Commit();
    Survive([this] { TellListeners(); });
    const int64_t now = ServiceTools::Now();
    if (now - m_lastTidied < 1000) return;
    m_lastTidied = now;
    TidyUp();
}

void OnlineService::BeginChanges() {
    if (!m_isChanging) m_data.Begin();
    m_isChanging = true;
}

void OnlineService::Commit() {
    const bool isKept = Survive([this] {
        if (std::exchange(m_isChanging, false)) m_data.Commit();
    });
    for (const PendingAnswer& answer : std::exchange(m_answers, {}))
        m_server.Answer(answer.call, 200, isKept ? answer.text : WriteRefusal(kServiceFault, "#T_SERVICE_SILENT"));
}

void OnlineService::TidyUp() {
    const int64_t now = ServiceTools::Now();
    std::erase_if(m_listeners, [&](const auto& entry) {
        if (entry.second.until > now) return false;
        m_server.Answer(entry.second.call, 200, Write(ListenResponse()));
        return true;
    });
    m_presence.ForgetTheGone();
    m_requests.ForgetTheQuiet();
    m_logins.ForgetTheQuiet();
    Survive([this] {
        BeginChanges();
        m_mailbox.DropOldNews();
        m_accounts.DropOldSessions();
        m_leaderboards.DropOldWeeks();
    });
    Commit();
}
