#pragma once
#include <curl/curl.h>

#include <mutex>
#include <thread>

#include "engine/web/WebCarrier.h"

// Runs all requests on one thread of its own.
class WebWorker : public WebCarrier {
public:
    WebWorker();
    // Ends what is still under way, but gives what is being sent a moment to arrive.
    ~WebWorker() override;

    void Send(WebRequest* request) override;
    void Abort(WebRequest* request) override;

private:
    // Of the main thread.
    void Order(std::function<void()> order);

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
