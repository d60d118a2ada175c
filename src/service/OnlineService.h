#pragma once
#include <map>
#include <optional>

#include "service/Accounts.h"
#include "service/CloudSaves.h"
#include "service/Database.h"
#include "service/DiskSync.h"
#include "service/Friendships.h"
#include "service/Leaderboards.h"
#include "service/Mailbox.h"
#include "service/Notices.h"
#include "service/PasswordWorker.h"
#include "service/Presence.h"
#include "service/Profiles.h"
#include "service/RefusedLogins.h"
#include "service/WebServer.h"

// What anybody may ask for. A game needs a small part of it.
struct ServiceLimits {
    Allowance requests{100, 20};  // of a player, or of an address without a login
    Allowance requestsOfAddress{4000, 400};
    Allowance logins{10, 0.2};       // of an address
    Allowance longBytes{10e6, 3e5};  // of requests that are long, also of an address
    Mailbox::MailLimits mail;
    StorageLimits storage;
    WebLimits web;
};

// Answers what the games ask by HTTP: each function by its name, the last part of the address. What was answered is on
// the disk: all requests of a moment are one transaction, and hear of it once that is written.
class OnlineService {
public:
    // Throws DatabaseError when the file can't be used.
    OnlineService(int port, const std::string& databasePath, const ServiceLimits& limits = {});

    bool IsOpen() const { return m_server.IsOpen(); }
    int Port() const { return m_server.Port(); }
    // Until Stop is called, by any thread.
    void Run() { m_server.Run(); }
    void Stop() { m_server.Stop(); }
    void RunInStep() { m_server.RunInStep(); }  // once a frame

    // The owner's own words, also while the service runs.
    void Announce(const std::string& text);
    void Reject(const std::string& word);
    void InviteSheep(int days);
    // By a player's number or name: the account, and all that is kept of it. False when there is none.
    bool Forget(const std::string& player);
    // Of who has an account; he has to log in anew everywhere.
    enum class NewPassword { Set, NoAccount, Unfit };
    NewPassword SetPassword(const std::string& player, const std::string& password);

private:
    // The answer, in JSON.
    using Function = std::function<std::string(const Caller& caller, const std::string& body)>;
    enum class Access { Anybody, Players };

    void AddFunctions();
    template <class Part, class Answer, class Request>
    void Add(const char* name, Part* part, Answer (Part::*method)(const Caller&, const Request&),
             Access access = Access::Players);
    template <class Part, class Answer>
    void Add(const char* name, Part* part, Answer (Part::*method)(const Caller&), Access access = Access::Players);

    bool MayCome(const WebCall& call);
    void Handle(const WebCall& call);
    bool MayAsk(const Caller& caller, const WebCall& call, const std::string& name);
    void Dispatch(const WebCall& call, const Caller& caller, const std::string& name);
    void SendSave(const WebCall& call);
    // Somebody has logged in. Of his devices, only the last one where he did hears the news.
    std::string Enter(const SessionResponse& session);
    std::string IdOf(const std::string& player);  // by his number or name; empty for nobody
    void Register(const WebCall& call);
    void LogIn(const WebCall& call);
    void KeepLongSave(const WebCall& call, const Caller& caller);
    void Listen(const WebCall& call, const std::string& id);
    // Answers with what the work gives, or why it was refused; what a refused one has changed is taken back.
    void Do(uint64_t call, const std::function<std::string()>& work);
    void Answer(uint64_t call, std::string answer) { m_answers.push_back({call, std::move(answer)}); }

    void AfterRound();
    void BeginChanges();
    void Commit();
    void TellListeners();
    void TidyUp();

    Database m_data;
    Accounts m_accounts{m_data};
    Presence m_presence;
    Profiles m_profiles{m_data, m_accounts, m_presence};
    Mailbox m_mailbox;
    Friendships m_friendships{m_data, m_accounts, m_mailbox, m_presence};
    CloudSaves m_saves;
    Leaderboards m_leaderboards{m_data};
    Notices m_notices{m_data};
    Budgets<std::string> m_requests, m_addresses, m_logins, m_longBytes;
    RefusedLogins m_refusedLogins;

    struct NamedFunction {
        Function run;
        Access access;
    };
    std::map<std::string, NamedFunction> m_functions;

    struct PendingAnswer {
        uint64_t call;
        std::string text;
    };
    void Send(const std::vector<PendingAnswer>& answers, bool areKept);
    std::vector<PendingAnswer> m_answers;  // until what they say is on the disk
    int64_t m_keptChanges = 0;
    bool m_isChanging = false;  // a transaction is open

    struct Listener {
        uint64_t call;
        int64_t after;  // the last news that have arrived
        int64_t until;
    };
    std::unordered_map<std::string, Listener> m_listeners;  // by account
    int64_t m_lastTidied = 0;

    WebServer m_server;
    PasswordWorker m_passwords;  // these go before the server that they call back
    DiskSync m_disk;
};
