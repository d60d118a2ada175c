/*
 * Takes the games' web calls, finds the function for each and sends back its answer as JSON.
 * MayCome decides on long bodies before they arrive; Handle then checks the session and the
 * budgets, and Dispatch runs the work. The changes of one round share a transaction. Answers
 * gather in m_answers until AfterRound has committed it, so nobody is told of a success that is
 * lost. Slow work goes to the password worker and comes back through m_server.Post, so that the
 * parts and the database are used from the server's loop.
 */
#include "service/OnlineService.h"

#include <sodium.h>

#include "cloud/ChallengeWeek.h"
#include "engine/core/JsonRecords.h"
#include "engine/core/Limits.h"
#include "engine/core/Log.h"

// --- The functions ---

template <class Answer>
static std::string Write(Answer answer) {
    // Set for whatever a method returns, so a part can report a failure only by throwing.
    answer.code = kServiceSuccess;
    return WriteJson(answer);
}

static std::string WriteRefusal(int code, const std::string& reason) {
    return WriteJson(DefaultResponse{code, reason});
}

// Why the work that has just thrown wasn't done.
static std::string WriteFault() {
    try {
        // Throws the current exception again to sort it by type, so this may only be called from
        // within a catch block. Types not named here pass on to the caller.
        throw;
    } catch (const Refusal& refusal) {
        return WriteRefusal(refusal.code, refusal.reason);
    } catch (const LimitError&) {
        return WriteRefusal(kTooLarge.code, kTooLarge.reason);
    } catch (const DataError&) {
        return WriteRefusal(kMalformed.code, kMalformed.reason);
    } catch (const DatabaseError& error) {
        // The details go to the log, and the player gets only a general text.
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

// A LimitError or DataError from here reaches the player as kTooLarge or kMalformed, by way of
// WriteFault.
template <class Request>
static Request ReadRequest(const std::string& body) {
    Request request;
    ReadJson(body, request);
    Limits::Check(FieldTypeOf<Request>, &request);
    return request;
}

template <class Part, class Answer, class Request>
void OnlineService::Add(const char* name, Part* part, Answer (Part::*method)(const Caller&, const Request&),
                        Access access) {
    // Wraps the typed method so that all functions share one signature: body in, JSON out. The
    // part is kept as a pointer and has to live as long as the table.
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
    // The games ask by these names, so a changed one cuts off those that are already installed.
    // Logins, Listen and Logout aren't in the table, as Dispatch handles them itself.
    Add("GetInitData2", &m_profiles, &Profiles::GetInitData);
    Add("GetUserData2", &m_profiles, &Profiles::GetUserData);
    Add("GetOneUser2", &m_profiles, &Profiles::GetOneUser);
    Add("CheckDevice2", &m_profiles, &Profiles::CheckDevice);
    Add("Operation2", &m_profiles, &Profiles::Operation);
    Add("GetUserstate2", &m_profiles, &Profiles::GetState);
    Add("UpdateUserstate2", &m_profiles, &Profiles::UpdateState);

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

    // With Access::Anybody a function also runs without a session, and its Caller then has an
    // empty id.
    Add("Announcements", &m_notices, &Notices::Announcements, Access::Anybody);
    Add("CheckText", &m_notices, &Notices::CheckText);
    Add("GetOneChallenge", &m_notices, &Notices::Challenge, Access::Anybody);
    Add("GetConfig", &m_notices, &Notices::Config, Access::Anybody);
    Add("GetNetVersion2", &m_notices, &Notices::NetVersion, Access::Anybody);
}

// --- The file ---

static const std::string& Prepared(const std::string& path) {
    // Called while m_data is being made, so that this comes before the file is opened. Only a
    // negative result is a failure; 1 means that it was done before.
    if (sodium_init() < 0) throw DatabaseError{"There are no random numbers."};
    return path;
}

// Files of earlier versions lack it.
static void AddWhatIsNew(Database& data) {
    // SQLite can't add a column only if it is missing, so the columns are looked up first. New
    // files get these columns here too, since MakeTables creates the tables without them.
    if (!data.Find("SELECT 1 FROM pragma_table_info('saves') WHERE name = 'home'").Next())
        data.Change("ALTER TABLE saves ADD COLUMN home BLOB");
    if (!data.Find("SELECT 1 FROM pragma_table_info('accounts') WHERE name = 'levelWeek'").Next()) {
        data.Change("ALTER TABLE accounts ADD COLUMN levelWeek INTEGER DEFAULT 0");
        // Accounts that exist already get the running week; later ones start with the default of
        // 0. In a new file there are none to change.
        data.Change("UPDATE accounts SET levelWeek = ?", ChallengeWeek::At(ServiceTools::Now()).number);
    }
    if (!data.Find("SELECT 1 FROM pragma_table_info('requests') WHERE name = 'declined'").Next())
        data.Change("ALTER TABLE requests ADD COLUMN declined INTEGER DEFAULT 0");  // when
    // How much was stored from each address; a save costs some bytes besides.
    data.Change("CREATE TABLE IF NOT EXISTS homes (home BLOB PRIMARY KEY, bytes INTEGER) WITHOUT ROWID");
    // The two triggers mirror each other: a save of 10000 bytes adds 14096 to its home and takes
    // the same off when it goes. Both must use the same surcharge. An UPDATE of home or content
    // would pass them by. Saves from before the column have no home, match no row and count for
    // nobody.
    data.Change(
        "CREATE TRIGGER IF NOT EXISTS saveKept AFTER INSERT ON saves BEGIN "
        "INSERT OR IGNORE INTO homes VALUES (new.home, 0); "
        "UPDATE homes SET bytes = bytes + length(new.content) + 4096 WHERE home = new.home; END");
    data.Change(
        "CREATE TRIGGER IF NOT EXISTS saveDropped AFTER DELETE ON saves BEGIN "
        "UPDATE homes SET bytes = bytes - length(old.content) - 4096 WHERE home = old.home; "
        "DELETE FROM homes WHERE home = old.home AND bytes <= 0; END");
}

static void MakeTables(Database& data) {
    // One transaction for everything, so a fault halfway leaves the file as it was.
    data.Begin();
    // An existing table stays as it is, whatever is written here, so a new column also needs a
    // step in AddWhatIsNew. UNIQUE lets many rows have NULL, so accounts without a name or a guest
    // key don't get in each other's way.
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
    // One request at most from one player to another, but each may ask the other.
    data.Change(
        "CREATE TABLE IF NOT EXISTS requests (id INTEGER PRIMARY KEY AUTOINCREMENT, sender TEXT, receiver TEXT, "
        "UNIQUE (receiver, sender))");
    data.Change(
        "CREATE TABLE IF NOT EXISTS presence (account TEXT, key TEXT, value TEXT, PRIMARY KEY (account, key)) "
        "WITHOUT ROWID");
    // AUTOINCREMENT never gives a number twice, even after the highest rows are deleted. The
    // mailbox needs that: a used number would count as already received.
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
    // The same order as in Leaderboards::Ranking, so the best can be read off without sorting.
    data.Change("CREATE INDEX IF NOT EXISTS scoresByMerit ON scores (week, board, merit DESC, account)");
    data.Change(
        "CREATE TABLE IF NOT EXISTS statistics (week INTEGER, name TEXT, account TEXT, value REAL, "
        "PRIMARY KEY (week, name, account)) WITHOUT ROWID");
    data.Change("CREATE TABLE IF NOT EXISTS announcements (id INTEGER PRIMARY KEY, text TEXT, created INTEGER)");
    data.Change("CREATE TABLE IF NOT EXISTS crossover (expires INTEGER)");  // at most one row
    data.Change("CREATE TABLE IF NOT EXISTS rejected (word TEXT PRIMARY KEY) WITHOUT ROWID");
    AddWhatIsNew(data);
    data.Commit();
}

OnlineService::OnlineService(int port, const std::string& databasePath, const ServiceLimits& limits)
    : m_data(Prepared(databasePath)),
      m_mailbox(m_data, m_accounts, limits.mail),
      m_saves(m_data, databasePath, limits.storage),
      m_requests(limits.requests),
      m_addresses(limits.requestsOfAddress),
      m_logins(limits.logins),
      m_longBytes(limits.longBytes),
      m_server(port,
               {.mayCome = [this](const WebCall& call) { return MayCome(call); },
                .handle = [this](const WebCall& call) { Handle(call); },
                .afterRound = [this] { AfterRound(); }},
               limits.web),
      m_disk(databasePath) {
    // In a new file the tables exist only from here on, so the constructors of the members above
    // can't query them.
    MakeTables(m_data);
    AddFunctions();
}

void OnlineService::Announce(const std::string& text) { m_notices.Announce(text); }
void OnlineService::InviteSheep(int days) { m_notices.InviteSheep(days); }
void OnlineService::Reject(const std::string& word) { m_notices.Reject(word); }

std::string OnlineService::IdOf(const std::string& player) {
    Rows row =
        m_data.Find("SELECT id FROM accounts WHERE id = ?1 OR name = ?1 OR nickname = ?1 ORDER BY id != ?1", player);
    return row.Next() ? row.Text(0) : "";
}

bool OnlineService::Forget(const std::string& player) {
    const std::string id = IdOf(player);
    if (!id.empty()) m_accounts.Delete({id, ""});
    return !id.empty();
}

OnlineService::NewPassword OnlineService::SetPassword(const std::string& player, const std::string& password) {
    if (!Accounts::IsPassword(password)) return NewPassword::Unfit;
    // Hashed right here, so the caller waits for it, unlike in Register. An empty hash means that
    // it failed.
    const std::string hash = PasswordWorker::HashOf(password);
    if (hash.empty()) throw DatabaseError{"There isn't the memory for a password."};
    return m_accounts.SetPassword(IdOf(player), hash) ? NewPassword::Set : NewPassword::NoAccount;
}

// --- Requests ---

static std::string NameOf(const WebCall& call) { return call.path.substr(call.path.rfind('/') + 1); }

// Only who is known here may send much.
bool OnlineService::MayCome(const WebCall& call) {
    constexpr size_t kSmall = 64 * 1024, kWrittenOut = 2 * CloudSaves::kLargest;
    // Small bodies pass without a look at the database.
    if (call.length <= kSmall) return true;
    if (NameOf(call) != "CreateSave" || call.length > kWrittenOut) return false;
    bool isKnown = false;
    // If the file fails, isKnown stays false and the body is turned away.
    Survive([&] { isKnown = !m_accounts.AccountOf(call.token).empty(); });
    // The bytes are charged to the address, and only when the session is good.
    return isKnown && m_longBytes.Take(call.address, static_cast<double>(call.length));
}

// Of a body that wasn't allowed to come.
static Refusal ReasonOf(const WebCall& call, const Caller& caller) {
    // Repeats the checks of MayCome in the same order to find out which one failed; a change to
    // one needs the same in the other. What is left over is the budget for long bodies.
    if (NameOf(call) != "CreateSave" || call.length > 2 * CloudSaves::kLargest) return kTooLarge;
    return caller.id.empty() ? kEnded : kBusy;
}

void OnlineService::Handle(const WebCall& call) {
    // Saves are fetched by their path alone, without a session, and the answer is the content
    // itself instead of JSON.
    if (call.path.starts_with("/save/")) return SendSave(call);
    const std::string name = NameOf(call);
    try {
        // Opens the round's transaction unless an earlier call has done so. AfterRound commits it.
        BeginChanges();
        const Caller caller{m_accounts.AccountOf(call.token), call.address};
        if (!MayAsk(caller, call, name))
            return m_server.AnswerLate(call.number, WriteRefusal(kBusy.code, kBusy.reason));
        // Only after MayAsk, so that a dropped body costs something too.
        if (call.isDropped) throw ReasonOf(call, caller);
        Dispatch(call, caller, name);
    } catch (...) {
        Answer(call.number, WriteFault());
    }
}

void OnlineService::SendSave(const WebCall& call) {
    constexpr int kBusyStatus = 503;
    constexpr double kCost = 3;  // it may be long
    // The length isn't known before the save is read, so a fixed price is paid first.
    if (!m_requests.Take(call.address, kCost)) return m_server.Answer(call.number, kBusyStatus, "");
    // If reading throws, nothing has been answered yet, so the answer below is the only one.
    const bool isRead = Survive([&] {
        const std::optional<std::string> content = m_saves.ContentAt(call.path);
        m_server.Answer(call.number, content ? 200 : 404, content.value_or(""), "application/octet-stream");
    });
    if (!isRead) m_server.Answer(call.number, kBusyStatus, "");
}

static bool IsLogin(const std::string& name) { return name == "Register" || name == "Login" || name == "GuestLogin"; }

// Long requests and answers count for several.
static double CostOf(const std::string& text) {
    constexpr double kBytes = 200000;
    return static_cast<double>(text.size()) / kBytes;
}

// Without a session the address pays, so strangers behind one address share a budget.
static const std::string& PayerOf(const Caller& caller) { return caller.id.empty() ? caller.address : caller.id; }

bool OnlineService::MayAsk(const Caller& caller, const WebCall& call, const std::string& name) {
    // Each request costs at least 1: a body of 500000 bytes makes it 1 + 2.5 = 3.5.
    const double cost = 1 + CostOf(call.body);
    // Taken from every request and not given back if the next budget refuses. Logins then pay from
    // their own budget, the others from that of the player.
    if (!m_addresses.Take(call.address, cost)) return false;
    if (IsLogin(name)) {
        const bool isAllowed = m_logins.Take(call.address);
        if (!isAllowed) m_refusedLogins.TellTooMany(call.address);
        return isAllowed;
    }
    return m_requests.Take(PayerOf(caller), cost);
}

static constexpr size_t kLong = 500000;  // bytes, which take some milliseconds to read

void OnlineService::Dispatch(const WebCall& call, const Caller& caller, const std::string& name) {
    // The four ways in come first, as they have to work without a session.
    if (name == "Register") return Register(call);
    if (name == "Login") return LogIn(call);
    if (name == "Resume") return Do(call.number, [&] { return Enter(m_accounts.Resume(call.token)); });
    if (name == "GuestLogin")
        return Do(call.number, [&] { return Enter(m_accounts.LogInGuest(ReadRequest<GuestRequest>(call.body))); });
    const auto found = m_functions.find(name);
    // Unknown names count as being for players, so without a session the answer to them is kEnded
    // and not kUnknown. This also covers Listen and Logout.
    const bool isForPlayers = found == m_functions.end() || found->second.access == Access::Players;
    if (isForPlayers && caller.id.empty()) throw kEnded;
    if (!caller.id.empty()) m_presence.Note(caller.id);
    if (name == "CreateSave" && call.length > kLong) return KeepLongSave(call, caller);
    if (name == "Listen") return Listen(call, caller.id);
    if (name == "Logout") {
        // Logging out with an older session must not make a player seem gone who is playing with a
        // newer one.
        if (m_presence.IsLatest(caller.id, call.token)) m_presence.Leave(caller.id);
        m_accounts.LogOut(call.token);
        return Answer(call.number, Write(DefaultResponse()));
    }
    if (found == m_functions.end()) throw kUnknown;
    Do(call.number, [&] {
        std::string answer = found->second.run(caller, call.body);
        // The length of the answer is known only after the work, so it is charged afterwards. If
        // the work throws, this is left out.
        m_requests.Spend(PayerOf(caller), CostOf(answer));
        m_addresses.Spend(caller.address, CostOf(answer));
        return answer;
    });
}

void OnlineService::Do(uint64_t call, const std::function<std::string()>& work) {
    try {
        // Needed here too: work that comes back through Post hasn't passed through Handle, and a
        // round may have been committed since.
        BeginChanges();
        // Undoing to the mark takes back only what this work changed. The other requests of the
        // round keep their changes in the same transaction.
        m_data.Mark();
        std::string answer = work();
        m_data.KeepSinceMark();
        Answer(call, std::move(answer));
    } catch (...) {
        Answer(call, WriteFault());
        m_data.UndoToMark();
    }
}

// --- Logins ---

std::string OnlineService::Enter(const SessionResponse& session) {
    // Registering, logging in, resuming and guests all end here. The new token becomes the latest,
    // which Listen and Logout ask for.
    m_presence.Begin(session.user.ObjectId, session.token);
    return Write(session);
}

void OnlineService::Register(const WebCall& call) {
    const auto request = ReadRequest<AccountRequest>(call.body);
    // Checked before hashing, so that a name that can't be had costs no slow work. Other requests
    // run before Create does, so the finding may be outdated by then.
    m_accounts.CheckNew(request);
    // Runs when the worker is done, long after this method has returned, so it holds copies and
    // not the call itself. It touches nothing of the service before Post has brought it back to
    // the server's loop.
    const auto finish = [this, call = call.number, request](const std::string& hash) {
        m_server.Post([=, this] {
            Do(call, [&] {
                if (hash.empty()) throw kBusy;
                return Enter(m_accounts.Create(request, hash));
            });
        });
    };
    // The worker takes no more. Handle catches this and answers.
    if (!m_passwords.Hash(request.password, finish)) throw kBusy;
}

void OnlineService::LogIn(const WebCall& call) {
    const auto request = ReadRequest<AccountRequest>(call.body);
    const Accounts::Owner owner = m_accounts.OwnerOf(request.name);
    const auto finish = [this, call = call.number, address = call.address, id = owner.id](bool isRight) {
        m_server.Post([=, this] {
            // Told before the answer and outside Do, so it isn't part of what a failure undoes.
            if (!isRight) m_refusedLogins.TellWrong(address);
            Do(call, [&] {
                if (!isRight) throw Refusal{kServiceNotAllowed, "#T_ACCOUNT_WRONG"};
                return Enter(m_accounts.LogIn(id));
            });
        });
    };
    if (!m_passwords.Compare(request.password, owner.passwordHash, finish)) throw kBusy;
}

// So does reading a long save.
void OnlineService::KeepLongSave(const WebCall& call, const Caller& caller) {
    // Copies the whole call, as the worker reads the body after this method has returned.
    const auto read = [this, call, caller] {
        // Shared, so that copying the function on its way back doesn't copy the save.
        auto request = std::make_shared<CreateSaveRequest>();
        std::string fault;
        try {
            *request = ReadRequest<CreateSaveRequest>(call.body);
        } catch (...) {
            // An exception can't pass through Post, so it becomes the finished answer here, and
            // the work below is skipped.
            fault = WriteFault();
        }
        m_server.Post([this, number = call.number, caller, request, fault] {
            if (!fault.empty()) return Answer(number, fault);
            Do(number, [&] { return Write(m_saves.Create(caller, *request)); });
        });
    };
    if (!m_passwords.Add(read)) throw kBusy;
}

// --- News ---

static constexpr int64_t kListening = 25 * 1000;

void OnlineService::Listen(const WebCall& call, const std::string& id) {
    // A session that a newer login has replaced gets no news, or it would confirm and take them
    // away from the game that is in use.
    if (!m_presence.IsLatest(id, call.token)) throw kElsewhere;
    const auto request = ReadRequest<ListenRequest>(call.body);
    const ListenResponse news = m_mailbox.Collect(id, request.after);
    // One request waits per account. The older one gets an empty answer, but only once the new one
    // has been read without a fault.
    if (const auto older = m_listeners.find(id); older != m_listeners.end()) {
        Answer(older->second.call, Write(ListenResponse()));
        m_listeners.erase(older);
    }
    if (!news.news.empty()) return Answer(call.number, Write(news));
    // Kept open until TellListeners has news for it or TidyUp finds its time over.
    m_listeners[id] = {call.number, request.after, ServiceTools::Elapsed() + kListening};
}

void OnlineService::TellListeners() {
    for (const std::string& receiver : m_mailbox.TakeReceivers()) {
        const auto listener = m_listeners.find(receiver);
        // Nobody is waiting, but nothing is lost: the news stay in the table, and his next Listen
        // collects them.
        if (listener == m_listeners.end()) continue;
        m_server.Answer(listener->second.call, 200, Write(m_mailbox.Collect(receiver, listener->second.after)));
        m_listeners.erase(listener);
    }
}

// --- Between the requests ---

void OnlineService::AfterRound() {
    // Commit comes first, so that the listeners' news are read after the round's transaction has
    // ended.
    Commit();
    Survive([this] { TellListeners(); });
    const int64_t now = ServiceTools::Elapsed();
    if (now - m_lastTidied < 1000) return;
    m_lastTidied = now;
    TidyUp();
}

void OnlineService::BeginChanges() {
    if (!m_isChanging) m_data.Begin();
    // Set only after Begin has worked; if that throws, the next call tries again.
    m_isChanging = true;
}

// Who has changed something hears of it once that is safe; all others needn't wait for the disk.
void OnlineService::Commit() {
    const bool isKept = Survive([this] {
        // The flag is cleared before committing, so that after a fault the next round begins a new
        // transaction.
        if (std::exchange(m_isChanging, false)) m_data.Commit();
    });
    const int64_t changes = m_data.CountChanges();
    // Compares the running total with that of the last commit, and keeps it even when no answers
    // wait, so these changes don't hold up a later round that only reads.
    const bool isChanged = std::exchange(m_keptChanges, changes) != changes;
    if (m_answers.empty()) return;
    // After a failed commit all answers of the round become faults, even those that only read.
    if (!isKept || !isChanged) return Send(std::exchange(m_answers, {}), isKept);
    // The answers leave m_answers here, so the next rounds gather their own while the disk is
    // still writing. Post brings the result back to the server's loop.
    m_disk.After([this, answers = std::exchange(m_answers, {})](bool isSafe) {
        m_server.Post([this, answers, isSafe] { Send(answers, isSafe); });
    });
}

void OnlineService::Send(const std::vector<PendingAnswer>& answers, bool areKept) {
    // The web status is 200 for faults as well; the code in the JSON tells them apart.
    for (const PendingAnswer& answer : answers)
        m_server.Answer(answer.call, 200, areKept ? answer.text : WriteRefusal(kServiceFault, "#T_SERVICE_SILENT"));
}

void OnlineService::TidyUp() {
    const int64_t now = ServiceTools::Elapsed();
    std::erase_if(m_listeners, [&](const auto& entry) {
        if (entry.second.until > now) return false;
        // An empty answer ends the wait without news. It goes straight to the server, as it
        // depends on no change.
        m_server.Answer(entry.second.call, 200, Write(ListenResponse()));
        return true;
    });
    m_presence.ForgetTheGone();
    for (Budgets<std::string>* budgets : {&m_requests, &m_addresses, &m_logins, &m_longBytes})
        budgets->ForgetTheQuiet();
    m_refusedLogins.ForgetTheQuiet();
    // The round's transaction is already committed, so tidying opens its own, and the Commit below
    // ends it. A fault skips the steps after it until a later tidying.
    Survive([this] {
        BeginChanges();
        m_mailbox.DropOldNews();
        m_accounts.DropOldSessions();
        m_accounts.DropUnusedGuests();
        m_leaderboards.DropOldWeeks();
    });
    Commit();
}
