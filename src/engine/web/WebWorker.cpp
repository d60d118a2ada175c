/*
 * Runs HTTP transfers through one libcurl multi handle on a single thread. The main thread queues
 * closures under the mutex and wakes the poll; the worker swaps the queue out and runs them, so
 * m_running and the easy handles are touched on its thread alone. A transfer goes through Begin,
 * then Advance until libcurl reports it done, then End, which posts the finish back to the frame
 * loop.
 */
#include "engine/web/WebWorker.h"

#include "engine/scene/FrameLoop.h"

namespace {
// libcurl passes an element size of 1, so the second number alone is the count of bytes. Returning
// another count would end the transfer with CURLE_WRITE_ERROR.
size_t AppendBytes(char* data, size_t, size_t size, void* answer) {
    static_cast<std::string*>(answer)->append(data, size);
    return size;
}

// An error status is still CURLE_OK to libcurl, so the status decides there: 404 becomes
// ProtocolError, 204 Success.
WebResult ResultOf(CURLcode code, int statusCode) {
    switch (code) {
        case CURLE_OK: return statusCode >= 400 ? WebResult::ProtocolError : WebResult::Success;
        case CURLE_BAD_CONTENT_ENCODING:
        case CURLE_WRITE_ERROR: return WebResult::DataProcessingError;
        default: return WebResult::ConnectionError;
    }
}
}  // namespace

WebWorker::WebWorker() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    m_multi = curl_multi_init();
    // Started last, since Run uses the multi handle at once.
    m_thread = std::thread([this] { Run(); });
}

WebWorker::~WebWorker() {
    // Set by an order, on the worker's thread, so the flag needs no lock. Orders queued earlier
    // are followed first.
    Order([this] { m_isStopping = true; });
    m_thread.join();
    curl_multi_cleanup(m_multi);
}

void WebWorker::Send(WebRequest* request) {
    Order([this, transfer = Keep(request)] { Begin(transfer); });
}

void WebWorker::Abort(WebRequest* request) {
    Order([this, transfer = Of(request)] {
        // The transfer may have ended before this order is followed. Then it is no longer in
        // m_running, and its handle is already freed.
        if (std::ranges::count(m_running, transfer)) End(transfer, CURLE_ABORTED_BY_CALLBACK);
    });
}

void WebWorker::Order(std::function<void()> order) {
    {
        std::lock_guard lock(m_mutex);
        m_orders.push_back(std::move(order));
    }
    // Cuts short the poll in Run. A wakeup that comes just before the poll makes that poll return
    // at once, so no order waits out the 60 seconds.
    curl_multi_wakeup(m_multi);
}

void WebWorker::Run() {
    while (!m_isStopping) {
        FollowOrders();
        Advance();
        // Asked again because FollowOrders may just have run the stop order, and a poll here would
        // hold up the join in the destructor.
        if (!m_isStopping) curl_multi_poll(m_multi, nullptr, 0, 60000, nullptr);
    }
    FinishPosts();
    while (!m_running.empty()) End(m_running.back(), CURLE_ABORTED_BY_CALLBACK);
}

void WebWorker::Advance() {
    int count = 0;
    curl_multi_perform(m_multi, &count);
    while (CURLMsg* message = curl_multi_info_read(m_multi, &count)) {
        Transfer* transfer = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
        // End frees the handle, after which the message is invalid; the result is copied into the
        // argument before that.
        if (message->msg == CURLMSG_DONE) End(transfer, message->data.result);
    }
}

// A player who quits on the victory page still wants his score.
void WebWorker::FinishPosts() {
    using Clock = std::chrono::steady_clock;
    constexpr std::chrono::seconds kPatience(2);
    const Clock::time_point end = Clock::now() + kPatience;
    while (std::ranges::any_of(m_running, &Transfer::isPost) && Clock::now() < end) {
        // Short polls, so that the time limit is looked at every 50 ms or sooner.
        curl_multi_poll(m_multi, nullptr, 0, 50, nullptr);
        Advance();
    }
}

void WebWorker::FollowOrders() {
    std::vector<std::function<void()>> orders;
    {
        std::lock_guard lock(m_mutex);
        orders.swap(m_orders);
    }
    // Followed outside the lock, so the main thread can queue more without waiting for them.
    for (auto& order : orders) order();
}

void WebWorker::Begin(Transfer* transfer) {
    constexpr long kLongestGreeting = 8, kLongest = 300;  // seconds
    for (const auto& [name, value] : transfer->headers)
        transfer->headerLines = curl_slist_append(transfer->headerLines, (name + ": " + value).c_str());
    CURL* handle = transfer->handle = curl_easy_init();
    curl_easy_setopt(handle, CURLOPT_PRIVATE, transfer);
    curl_easy_setopt(handle, CURLOPT_URL, transfer->address.c_str());
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(handle, CURLOPT_MAXREDIRS, 32L);
    curl_easy_setopt(handle, CURLOPT_ACCEPT_ENCODING, "");
    curl_easy_setopt(handle, CURLOPT_HTTPHEADER, transfer->headerLines);
    curl_easy_setopt(handle, CURLOPT_ERRORBUFFER, transfer->errorText);
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, &AppendBytes);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, &transfer->answer);
    curl_easy_setopt(handle, CURLOPT_CONNECTTIMEOUT, kLongestGreeting);
    // Less than 1 byte a second for the whole patience ends the transfer. An answer that keeps
    // flowing is bounded by kLongest instead.
    curl_easy_setopt(handle, CURLOPT_LOW_SPEED_LIMIT, 1L);
    curl_easy_setopt(handle, CURLOPT_LOW_SPEED_TIME, static_cast<long>(transfer->patience));
    curl_easy_setopt(handle, CURLOPT_TIMEOUT, kLongest);
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);  // no waiting for slow name servers
    if (transfer->isPost) {
        // libcurl reads the body in place, so the transfer must keep it unchanged until End. The
        // separate size lets it hold zero bytes.
        curl_easy_setopt(handle, CURLOPT_POSTFIELDS, transfer->body.data());
        curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(transfer->body.size()));
    }
    m_running.push_back(transfer);
    curl_multi_add_handle(m_multi, handle);
}

void WebWorker::End(Transfer* transfer, CURLcode code) {
    long statusCode = 0;
    // The status has to be read before the cleanup, and the handle must leave the multi handle
    // before it is freed. The header lines go last, as the handle refers to them.
    curl_easy_getinfo(transfer->handle, CURLINFO_RESPONSE_CODE, &statusCode);
    curl_multi_remove_handle(m_multi, transfer->handle);
    curl_easy_cleanup(transfer->handle);
    curl_slist_free_all(transfer->headerLines);
    std::erase(m_running, transfer);

    transfer->statusCode = static_cast<int>(statusCode);
    transfer->result = ResultOf(code, transfer->statusCode);
    if (transfer->result == WebResult::ProtocolError)
        transfer->error = Format("the server answered with status {0}", statusCode);
    else if (code != CURLE_OK)
        transfer->error = transfer->errorText[0] ? transfer->errorText : curl_easy_strerror(code);
    // While stopping, nothing is posted: the closure holds this worker, which is about to be gone.
    if (!m_isStopping) FrameLoop::Post([this, transfer] { Finish(transfer); });
}
