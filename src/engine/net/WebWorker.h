#pragma once
#include <curl/curl.h>

#include <mutex>
#include <thread>

#include "engine/net/WebRequest.h"

// What goes over to the worker and comes back; only one of the two threads uses it at a time.
struct WebRequest::Transfer {
    std::string address;
    std::map<std::string, std::string> headers;
    std::string body;
    bool isPost = false;
    int patience = 10;  // seconds

    CURL* handle = nullptr;
    curl_slist* headerLines = nullptr;

    WebResult result = WebResult::InProgress;
    std::string answer;
    int statusCode = 0;
    std::string error;
    char errorText[CURL_ERROR_SIZE] = "";
};

// Runs all requests on one thread of its own.
class WebWorker {
public:
    WebWorker();
    // Ends what is still under way, but gives what is being sent a moment to arrive.
    ~WebWorker();

    void Send(WebRequest* request);
    void Abort(WebRequest* request);

private:
    using Transfer = WebRequest::Transfer;

    // Of the main thread.
    void Order(std::function<void()> order);
    void Finish(const Transfer* transfer);
    std::vector<Ref<WebRequest>> m_sent;

    // Of the worker's thread.
    void Run();
    void Advance();
    void FinishPosts();
    void FollowOrders();
    void Begin(Transfer* transfer);
    void End(Transfer* transfer, CURLcode code);
    std::vector<Transfer*> m_running;
    bool m_isStopping = false;

    std::mutex m_mutex;
    std::vector<std::function<void()>> m_orders;
    CURLM* m_multi;
    std::thread m_thread;
};
