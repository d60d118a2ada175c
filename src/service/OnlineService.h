#pragma once
#include <map>
#include <optional>

#include "service/Accounts.h"
#include "service/CloudSaves.h"
#include "service/Database.h"
#include "service/Friendships.h"
#include "service/Leaderboards.h"
#include "service/Mailbox.h"
#include "service/Notices.h"
#include "service/PasswordWorker.h"
#include "service/Presence.h"
#include "service/Profiles.h"
#include "service/RateLimiter.h"
#include "service/WebServer.h"

// How often anybody may ask: a player, and an address that logs in.
struct ServiceLimits {
    double requestsAtOnce = 100, requestsPerSecond = 20;
    double loginsAtOnce = 10, loginsPerSecond = 0.2;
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

    // The owner's own words, also while the service runs.
    void Announce(const std::string& text);
    void Reject(const std::string& word);
    void InviteSheep(int days);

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

    void Handle(const WebCall& call);
    void Dispatch(const WebCall& call, const std::string& name);
    void SendSave(const WebCall& call);
    void Register(const WebCall& call);
    void LogIn(const WebCall& call);
    void Listen(const WebCall& call, const std::string& id);
    void CheckRate(const WebCall& call, const std::string& name);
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
    Mailbox m_mailbox{m_data, m_accounts};
    Friendships m_friendships{m_data, m_accounts, m_mailbox, m_presence};
    CloudSaves m_saves{m_data};
    Leaderboards m_leaderboards{m_data};
    Notices m_notices{m_data};
    RateLimiter m_requests, m_logins;

    struct NamedFunction {
        Function run;
        Access access;
    };
    std::map<std::string, NamedFunction> m_functions;

    struct PendingAnswer {
        uint64_t call;
        std::string text;
    };
    std::vector<PendingAnswer> m_answers;  // until what they say is on the disk
    bool m_isChanging = false;             // a transaction is open

    struct Listener {
        uint64_t call;
        int64_t after;  // the last news that have arrived
        int64_t until;
    };
    std::unordered_map<std::string, Listener> m_listeners;  // by account
    int64_t m_lastTidied = 0;

    WebServer m_server;
    PasswordWorker m_passwords;  // goes before the server that it calls back
};
