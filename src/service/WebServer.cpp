#include "service/WebServer.h"

#include <event2/buffer.h>
#include <event2/event.h>
#include <event2/http.h>
#include <event2/keyvalq_struct.h>
#include <event2/thread.h>
#include <sys/resource.h>

#include <csignal>

static constexpr int kIdleSeconds = 90, kHeaderBytes = 8192;

// Every player keeps two connections.
static void AllowManyConnections() {
    rlimit limit{};
    getrlimit(RLIMIT_NOFILE, &limit);
    limit.rlim_cur = limit.rlim_max;
    setrlimit(RLIMIT_NOFILE, &limit);
    std::signal(SIGPIPE, SIG_IGN);
}

WebServer::WebServer(int port, size_t largestBody, Handler handler, std::function<void()> afterRound)
    : m_handler(std::move(handler)), m_afterRound(std::move(afterRound)) {
    AllowManyConnections();
    evthread_use_pthreads();
    m_base = event_base_new();
    m_http = evhttp_new(m_base);
    evhttp_set_allowed_methods(m_http, EVHTTP_REQ_GET | EVHTTP_REQ_POST);
    evhttp_set_max_headers_size(m_http, kHeaderBytes);
    evhttp_set_max_body_size(m_http, static_cast<ssize_t>(largestBody));
    evhttp_set_timeout(m_http, kIdleSeconds);
    evhttp_set_gencb(m_http, HandleRequest, this);
    const auto doNothing = [](int, short, void*) {};
    m_clock = event_new(m_base, -1, EV_PERSIST, doNothing, nullptr);
    m_wake = event_new(m_base, -1, 0, doNothing, nullptr);
    const timeval second{1, 0};
    event_add(m_clock, &second);

    evhttp_bound_socket* bound = evhttp_bind_socket_with_handle(m_http, "0.0.0.0", static_cast<uint16_t>(port));
    if (!bound) return;
    sockaddr_in address{};
    socklen_t size = sizeof address;
    getsockname(evhttp_bound_socket_get_fd(bound), reinterpret_cast<sockaddr*>(&address), &size);
    m_port = ntohs(address.sin_port);
}

WebServer::~WebServer() {
    m_callOf.clear();
    m_calls.clear();
    evhttp_free(m_http);
    event_free(m_clock);
    event_free(m_wake);
    event_base_free(m_base);
}

void WebServer::Run() {
    while (!m_isStopping) {
        event_base_loop(m_base, EVLOOP_ONCE);
        DoPosted();
        m_afterRound();
    }
}

void WebServer::Stop() {
    Post([this] { m_isStopping = true; });
}

void WebServer::Post(std::function<void()> work) {
    {
        std::lock_guard lock(m_mutex);
        m_posted.push_back(std::move(work));
    }
    event_active(m_wake, 0, 0);
}

void WebServer::DoPosted() {
    std::vector<std::function<void()>> posted;
    {
        std::lock_guard lock(m_mutex);
        posted.swap(m_posted);
    }
    for (const auto& work : posted) work();
}

// --- Requests ---

void WebServer::HandleRequest(evhttp_request* request, void* server) { static_cast<WebServer*>(server)->Take(request); }

void WebServer::HandleClose(evhttp_connection* connection, void* server) {
    auto* self = static_cast<WebServer*>(server);
    const auto found = self->m_callOf.find(connection);
    if (found == self->m_callOf.end()) return;
    self->m_calls.erase(found->second);
    self->m_callOf.erase(found);
}

static std::string HeaderOf(evhttp_request* request, const char* name) {
    const char* value = evhttp_find_header(evhttp_request_get_input_headers(request), name);
    return value ? value : "";
}

// A proxy on this machine says for whom it asks.
static std::string AddressOf(evhttp_request* request) {
    char* address = nullptr;
    uint16_t port = 0;
    evhttp_connection_get_peer(evhttp_request_get_connection(request), &address, &port);
    const std::string peer = address ? address : "";
    if (peer != "127.0.0.1") return peer;
    const std::string forwarded = HeaderOf(request, "X-Forwarded-For");
    const size_t last = forwarded.find_last_of(", ");
    if (forwarded.empty()) return peer;
    return last == std::string::npos ? forwarded : forwarded.substr(last + 1);
}

void WebServer::Take(evhttp_request* request) {
    static constexpr std::string_view kBearer = "Bearer ";
    evhttp_connection* connection = evhttp_request_get_connection(request);
    WebCall call;
    call.number = ++m_lastCall;
    const char* path = evhttp_uri_get_path(evhttp_request_get_evhttp_uri(request));
    call.path = path ? path : "";
    call.address = AddressOf(request);
    const std::string authorization = HeaderOf(request, "Authorization");
    if (authorization.starts_with(kBearer)) call.token = authorization.substr(kBearer.size());
    evbuffer* body = evhttp_request_get_input_buffer(request);
    call.body.resize(evbuffer_get_length(body));
    evbuffer_copyout(body, call.body.data(), call.body.size());

    m_calls[call.number] = request;
    m_callOf[connection] = call.number;
    evhttp_connection_set_closecb(connection, HandleClose, this);
    m_handler(call);
}

void WebServer::Answer(uint64_t call, int status, const std::string& body, const char* type) {
    const auto found = m_calls.find(call);
    if (found == m_calls.end()) return;
    evhttp_request* request = found->second;
    m_calls.erase(found);
    m_callOf.erase(evhttp_request_get_connection(request));
    evhttp_add_header(evhttp_request_get_output_headers(request), "Content-Type", type);
    evbuffer* buffer = evbuffer_new();
    evbuffer_add(buffer, body.data(), body.size());
    evhttp_send_reply(request, status, nullptr, buffer);
    evbuffer_free(buffer);
}
