#pragma once
#include <cstdint>
#include <functional>
#include <mutex>
#include <string>
#include <unordered_map>
#include <vector>

struct event;
struct event_base;
struct evhttp;
struct evhttp_connection;
struct evhttp_request;

struct WebCall {
    uint64_t number = 0;  // no two have the same
    std::string path;
    std::string body;
    std::string token;    // of "Authorization: Bearer"
    std::string address;  // whence it came
};

// Takes requests by HTTP, and answers them when their answers are there.
class WebServer {
public:
    using Handler = std::function<void(const WebCall& call)>;

    // 0 for any free port. The second one is called after each round of requests, and every second without any.
    WebServer(int port, size_t largestBody, Handler handler, std::function<void()> afterRound);
    ~WebServer();
    WebServer(const WebServer&) = delete;

    bool IsOpen() const { return m_port != 0; }
    int Port() const { return m_port; }

    // Until Stop is called.
    void Run();
    // Does nothing when the caller has hung up.
    void Answer(uint64_t call, int status, const std::string& body, const char* type = "application/json");

    // These two from any thread.
    void Stop();
    void Post(std::function<void()> work);

private:
    static void HandleRequest(evhttp_request* request, void* server);
    static void HandleClose(evhttp_connection* connection, void* server);
    void Take(evhttp_request* request);
    void DoPosted();

    Handler m_handler;
    std::function<void()> m_afterRound;
    event_base* m_base = nullptr;
    evhttp* m_http = nullptr;
    event* m_clock = nullptr;
    event* m_wake = nullptr;
    int m_port = 0;
    uint64_t m_lastCall = 0;
    std::unordered_map<uint64_t, evhttp_request*> m_calls;
    std::unordered_map<evhttp_connection*, uint64_t> m_callOf;

    std::mutex m_mutex;
    std::vector<std::function<void()>> m_posted;
    bool m_isStopping = false;
};
