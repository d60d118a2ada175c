#pragma once
#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/net/Budget.h"

struct WebCall {
    uint64_t number = 0;  // no two have the same
    std::string path;
    std::string body;
    std::string token;       // of "Authorization: Bearer"
    std::string address;     // whence it came
    size_t length = 0;       // of the body
    bool isDropped = false;  // it wasn't allowed to come
};

// What callers may take from the machine. Those of one address share theirs; a proxy on this machine says for whom it
// asks.
struct WebLimits {
    size_t connections = 60000;
    int connectionsOfAddress = 300;
    Allowance newConnections{600, 50};   // of an address
    size_t waitingOfAddress = 32 << 20;  // bytes of requests and answers that aren't through yet
    size_t waiting = size_t{512} << 20;
    size_t dropped = 16 << 20;   // of a body that may not come, until its end is heard
    bool isBehindProxy = false;  // whom nobody can pass by
};

// Takes requests by HTTP, and answers them when their answers are there.
class WebServer {
public:
    // The first question comes before anything of a request's body is kept: whether it may be so long. The last
    // function is called after each round of requests, and every second without any.
    struct Handlers {
        std::function<bool(const WebCall& call)> mayCome;
        std::function<void(const WebCall& call)> handle;
        std::function<void()> afterRound;
    };

    // 0 for any free port.
    WebServer(int port, Handlers handlers, const WebLimits& limits = {});
    ~WebServer();
    WebServer(const WebServer&) = delete;

    bool IsOpen() const { return m_port != 0; }
    int Port() const { return m_port; }

    // Until Stop is called.
    void Run();
    // In place of it where programs keep step: once a frame.
    void RunInStep();
    // Does nothing when the caller has hung up. Who asks too often is answered late, and asks less often for it.
    void Answer(uint64_t call, int status, const std::string& body, const char* type = "application/json");
    void AnswerLate(uint64_t call, std::string body);

    // These two from any thread.
    void Stop();
    void Post(std::function<void()> work);

private:
    struct Connection;
    struct Address {
        int connections = 0;
        size_t waiting = 0;
    };

    void Accept();
    bool IsWelcome(const std::string& address);
    void Handle(int socket, uint32_t events);
    void Receive(Connection& connection);
    void ReadRequests(Connection& connection);
    bool ReadHead(Connection& connection);
    bool ReadBody(Connection& connection);
    void Refuse(Connection& connection, int status);
    void Send(Connection& connection);
    void Watch(Connection& connection);
    void Close(Connection& connection);
    void Count(Connection& connection);
    void CountFor(Connection& connection, const std::string& address);
    void Forget(const std::string& address);
    void CloseTheSlow();
    void EndRound();
    void DoPosted();

    Handlers m_handlers;
    WebLimits m_limits;
    int m_events = -1, m_listener = -1, m_wake = -1;
    int m_port = 0;
    uint64_t m_lastCall = 0;
    double m_now = 0, m_lastLook = 0;

    std::vector<std::unique_ptr<Connection>> m_connections;  // by their sockets
    size_t m_count = 0;
    size_t m_waiting = 0;
    std::unordered_map<std::string, Address> m_addresses;
    Budgets<std::string> m_newConnections;
    std::unordered_map<uint64_t, Connection*> m_calls;
    std::unordered_map<uint64_t, uint32_t> m_callsInStep;  // and the ports for their answers
    std::vector<int> m_ready;                              // who may have said more before he had his answer
    bool m_hadLong = false;                                // a long request in this round, which is enough
    struct LateAnswer {
        double time;
        uint64_t call;
        std::string body;
    };
    std::deque<LateAnswer> m_late;  // the next one first

    std::mutex m_mutex;
    std::vector<std::function<void()>> m_posted;
    bool m_isStopping = false;
};
