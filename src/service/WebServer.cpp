/*
 * Serves HTTP/1 from one thread. An epoll loop accepts connections, gathers bytes until a request
 * is whole, hands it to the handler under a number, and sends what Answer is given for that
 * number, at once or rounds later. A connection goes from reading a head to reading a body, to
 * waiting, to sending, and back again, with limits on its bytes and its slowness. Sockets index
 * the connections, and whatever sends may also close and destroy one, so ReadRequests looks it up
 * again after such steps. Other threads get in through Post. In step mode letters take the place
 * of sockets.
 */
#include "service/WebServer.h"

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <strings.h>
#include <sys/epoll.h>
#include <sys/eventfd.h>
#include <sys/resource.h>
#include <unistd.h>

#include <algorithm>
#include <charconv>
#include <csignal>
#include <optional>

#include "engine/core/Log.h"
#include "engine/net/WebLetters.h"

// Also what a connection may hold and still be spared when the whole server holds too much.
static constexpr size_t kMostHead = 8192;
static constexpr double kIdleSeconds = 90;
// Whoever sends or takes less in that time is as good as gone.
static constexpr double kPaceSeconds = 15;
// Over kPaceSeconds that makes 1000 bytes a second, in either direction.
static constexpr size_t kPaceBytes = 15000;
static constexpr const char* kThisMachine = "127.0.0.1";

// One line and the request on it. hasHead holds while a body is awaited, isAnswering from the
// whole request until the last byte of its answer is out.
struct WebServer::Connection {
    int socket = -1;
    std::string peer;     // the other end of the line
    std::string address;  // for whom it is
    std::string in, out;
    size_t sent = 0;     // of what is to go out
    // What Count last added to the totals, so that next time it adds just the difference.
    size_t counted = 0;  // of the bytes that wait here
    uint32_t watched = 0;

    WebCall call;  // whose head is read
    bool hasHead = false;
    size_t dropped = 0;  // of a body that may not come
    bool isAnswering = false;
    bool isLast = false;  // nothing more is read after this request

    double since = 0;  // when the pace was last looked at
    size_t moved = 0;  // bytes since then

    // Between two requests, with nothing begun: CloseTheSlow then allows kIdleSeconds instead of
    // kPaceSeconds.
    bool IsIdle() const { return !isAnswering && !hasHead && in.empty() && out.empty(); }
};

// Every player keeps two connections.
static void AllowManyConnections() {
    constexpr rlim_t kWanted = 100000;
    rlimit limit{kWanted, kWanted};
    if (setrlimit(RLIMIT_NOFILE, &limit) != 0) {  // only the machine's owner may have more than he was given
        getrlimit(RLIMIT_NOFILE, &limit);
        // Without that right the soft limit can still rise to the hard one.
        limit.rlim_cur = limit.rlim_max;
        setrlimit(RLIMIT_NOFILE, &limit);
    }
    std::signal(SIGPIPE, SIG_IGN);
}

// When bind or listen fails, m_port stays 0, by which IsOpen tells. In step mode no socket is made
// and the descriptors stay -1.
WebServer::WebServer(int port, Handlers handlers, const WebLimits& limits)
    : m_handlers(std::move(handlers)), m_limits(limits), m_newConnections(limits.newConnections) {
    m_now = Budget::Now();
    if (Step::IsOn()) {
        m_port = port;
        Step::Open(StepLetter::kWebPorts + static_cast<uint32_t>(port));
        return;
    }
    AllowManyConnections();
    m_events = epoll_create1(EPOLL_CLOEXEC);
    m_wake = eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC);
    m_listener = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    const int isOn = 1;
    setsockopt(m_listener, SOL_SOCKET, SO_REUSEADDR, &isOn, sizeof isOn);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(static_cast<uint16_t>(port));
    address.sin_addr.s_addr = htonl(limits.isBehindProxy ? INADDR_LOOPBACK : INADDR_ANY);
    if (bind(m_listener, reinterpret_cast<sockaddr*>(&address), sizeof address) != 0 || listen(m_listener, 4096) != 0)
        return;
    socklen_t size = sizeof address;
    getsockname(m_listener, reinterpret_cast<sockaddr*>(&address), &size);
    m_port = ntohs(address.sin_port);
    // Watched without EPOLLET, so what one round leaves unread is reported again in the next.
    for (const int socket : {m_listener, m_wake}) {
        epoll_event event{.events = EPOLLIN, .data = {.fd = socket}};
        epoll_ctl(m_events, EPOLL_CTL_ADD, socket, &event);
    }
}

WebServer::~WebServer() {
    for (const auto& connection : m_connections)
        if (connection) close(connection->socket);
    for (const int socket : {m_listener, m_wake, m_events}) close(socket);
}

void WebServer::Run() {
    constexpr int kMostEvents = 512;
    epoll_event events[kMostEvents];
    while (!m_isStopping) {
        constexpr double kLongest = 1;
        // Doesn't sleep while m_ready has sockets, else sleeps until the first late answer, a
        // second at most. An answer due in 0.25 seconds gives epoll_wait 250; none gives 1000,
        // which keeps afterRound and CloseTheSlow going in silence.
        const double wait = !m_ready.empty() ? 0 : !m_late.empty() ? m_late.front().time - m_now : kLongest;
        const int count =
            epoll_wait(m_events, events, kMostEvents, static_cast<int>(std::clamp(wait, 0.0, kLongest) * 1000));
        m_now = Budget::Now();
        m_hadLong = false;
        for (int i = 0; i < count; ++i) Handle(events[i].data.fd, events[i].events);
        // ReadRequests may add to m_ready, so the list is taken out first and additions wait for
        // the next round. A socket closed since it was listed has an empty slot.
        for (const int socket : std::exchange(m_ready, {}))
            if (const auto& connection = m_connections[static_cast<size_t>(socket)]) ReadRequests(*connection);
        EndRound();
        if (m_now - m_lastLook >= 1) CloseTheSlow();
    }
}

void WebServer::EndRound() {
    // AnswerLate gives each the same delay, so the queue is in order of time and the first that
    // isn't due ends the loop.
    while (!m_late.empty() && m_late.front().time <= m_now) {
        const LateAnswer answer = std::move(m_late.front());
        m_late.pop_front();
        Answer(answer.call, 200, answer.body);
    }
    DoPosted();
    m_handlers.afterRound();
}

void WebServer::RunInStep() {
    m_now = Budget::Now();
    while (const auto letter = Step::Receive(StepLetter::kWebPorts + static_cast<uint32_t>(m_port))) {
        WebQuestion question = WebLetters::Read(*letter);
        const size_t length = question.body.size();
        WebCall call{++m_lastCall, question.path, std::move(question.body), question.token, kThisMachine,
                     length,       false};
        call.isDropped = length > 0 && !m_handlers.mayCome(call);
        // Noted before handle, which may answer within the call.
        m_callsInStep[call.number] = letter->from;
        m_handlers.handle(call);
    }
    EndRound();
}

void WebServer::Stop() {
    // Posted rather than set here, so that m_isStopping is touched by the thread of Run alone.
    Post([this] { m_isStopping = true; });
}

void WebServer::Post(std::function<void()> work) {
    {
        std::lock_guard lock(m_mutex);
        m_posted.push_back(std::move(work));
    }
    // Ends the wait in Run, which might otherwise last up to a second.
    eventfd_write(m_wake, 1);
}

void WebServer::DoPosted() {
    std::vector<std::function<void()>> posted;
    {
        std::lock_guard lock(m_mutex);
        // The work runs after the lock is released, so it may call Post itself without a deadlock;
        // what it posts is done in the next round.
        posted.swap(m_posted);
    }
    for (const auto& work : posted) work();
}

// --- Connections ---

void WebServer::Handle(int socket, uint32_t events) {
    if (socket == m_listener) return Accept();
    if (socket == m_wake) {
        eventfd_t count = 0;
        // Sets the counter back to zero; left unread, it would make each epoll_wait return at
        // once. The work itself is done in EndRound.
        eventfd_read(m_wake, &count);
        return;
    }
    const auto& found = m_connections[static_cast<size_t>(socket)];
    // An earlier event of the same round may have closed it.
    if (!found) return;
    Connection& connection = *found;
    if (events & EPOLLOUT) return Send(connection);
    // While an answer is awaited, Watch asks for EPOLLRDHUP alone, and epoll adds errors and
    // hang-ups by itself.
    if (connection.isAnswering) return Close(connection);  // he has hung up
    Receive(connection);
}

void WebServer::Accept() {
    constexpr int kAtOnce = 200;
    // Those beyond 200 stay in the listener's queue for the next round, so that a rush doesn't
    // hold up the others for long.
    for (int i = 0; i < kAtOnce; ++i) {
        sockaddr_in from{};
        socklen_t size = sizeof from;
        const int socket = accept4(m_listener, reinterpret_cast<sockaddr*>(&from), &size, SOCK_NONBLOCK | SOCK_CLOEXEC);
        if (socket < 0) return;
        char text[INET_ADDRSTRLEN];
        const std::string address = inet_ntop(AF_INET, &from.sin_addr, text, sizeof text);
        if (!IsWelcome(address)) {
            close(socket);
            continue;
        }
        const int isOn = 1;
        setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &isOn, sizeof isOn);
        // The system gives out the lowest free descriptor, so the vector stays short. It never
        // shrinks, which keeps the index of a closed socket valid.
        if (m_connections.size() <= static_cast<size_t>(socket)) m_connections.resize(static_cast<size_t>(socket) + 1);
        auto& connection = m_connections[static_cast<size_t>(socket)] = std::make_unique<Connection>();
        connection->socket = socket;
        connection->peer = connection->address = address;
        connection->since = m_now;
        ++m_addresses[address].connections;
        ++m_count;
        // Added with no events, since Watch only modifies an entry; watched starts at 0, so its
        // first call sets EPOLLIN.
        epoll_event event{.events = 0, .data = {.fd = socket}};
        epoll_ctl(m_events, EPOLL_CTL_ADD, socket, &event);
        Watch(*connection);
    }
}

bool WebServer::IsWelcome(const std::string& address) {
    if (m_count >= m_limits.connections) return false;
    if (address == kThisMachine) return true;  // a proxy has those of everybody
    const auto known = m_addresses.find(address);
    const bool hasMany = known != m_addresses.end() && known->second.connections >= m_limits.connectionsOfAddress;
    // Take isn't reached when the address has too many connections, so such a refusal uses up none
    // of its allowance.
    return !hasMany && m_newConnections.Take(address);
}

void WebServer::Watch(Connection& connection) {
    // Sending comes first, then waiting for the handler, then reading. What a client sends
    // meanwhile stays in the system's buffers and doesn't pile up here.
    const uint32_t wanted = !connection.out.empty() ? EPOLLOUT : connection.isAnswering ? EPOLLRDHUP : EPOLLIN;
    if (wanted == std::exchange(connection.watched, wanted)) return;
    epoll_event event{.events = wanted, .data = {.fd = connection.socket}};
    epoll_ctl(m_events, EPOLL_CTL_MOD, connection.socket, &event);
}

void WebServer::Close(Connection& connection) {
    // m_calls holds bare pointers, so the entry must go before the connection does; a later Answer
    // then finds nothing.
    if (connection.isAnswering) m_calls.erase(connection.call.number);
    connection.in.clear();
    connection.out.clear();
    // With both buffers empty this takes back all that the connection had counted, so that Forget
    // can drop the address.
    Count(connection);
    --m_addresses[connection.peer].connections;
    --m_count;
    Forget(connection.peer);
    Forget(connection.address);
    close(connection.socket);
    // Destroys the connection: its reference must not be used after Close.
    m_connections[static_cast<size_t>(connection.socket)].reset();
}

void WebServer::CloseTheSlow() {
    m_lastLook = m_now;
    m_newConnections.ForgetTheQuiet();
    for (size_t i = 0; i < m_connections.size(); ++i) {
        if (!m_connections[i]) continue;
        Connection& connection = *m_connections[i];
        const double time = m_now - connection.since;
        // The time that the handler takes isn't held against the client.
        if (connection.isAnswering && connection.out.empty()) continue;
        if (connection.IsIdle()) {
            if (time > kIdleSeconds) Close(connection);
        } else if (time > kPaceSeconds) {
            // At this look 14999 bytes close the connection, even if its request lacks a single
            // byte. 15000 keep it and start a new stretch, so an early burst doesn't make up for
            // later silence.
            if (connection.moved < kPaceBytes) {
                Close(connection);
                continue;
            }
            connection.since = m_now;
            connection.moved = 0;
        }
    }
}

// --- What waits here, and for whom ---

void WebServer::Count(Connection& connection) {
    // An answer counts in full until its last byte is out, since Send doesn't shorten it on the
    // way.
    const size_t now = connection.in.size() + connection.out.size();
    Address& address = m_addresses[connection.address];
    // The sizes are unsigned, so a decrease wraps around and still comes out right: from 500 to
    // 200 the sum goes down by 300.
    address.waiting += now - connection.counted;
    m_waiting += now - connection.counted;
    connection.counted = now;
}

void WebServer::CountFor(Connection& connection, const std::string& address) {
    if (address == connection.address) return;
    // The bytes move to the other address while m_waiting stays the same. The connection itself
    // still counts for its peer.
    m_addresses[connection.address].waiting -= connection.counted;
    Forget(connection.address);
    connection.address = address;
    m_addresses[address].waiting += connection.counted;
}

void WebServer::Forget(const std::string& address) {
    const auto found = m_addresses.find(address);
    // Either number keeps the entry: clients behind a proxy have bytes waiting but no connections
    // of their own.
    if (found != m_addresses.end() && found->second.connections == 0 && found->second.waiting == 0)
        m_addresses.erase(found);
}

// --- Requests ---

void WebServer::Receive(Connection& connection) {
    static char s_piece[256 * 1024];
    const ssize_t size = recv(connection.socket, s_piece, sizeof s_piece, 0);
    if (size < 0 && (errno == EAGAIN || errno == EINTR)) return;
    if (size <= 0) return Close(connection);
    // The pace counts from the first byte of a request. Otherwise one that begins after 60 quiet
    // seconds would already look slow.
    if (connection.IsIdle()) connection.since = m_now;
    connection.moved += static_cast<size_t>(size);
    connection.in.append(s_piece, static_cast<size_t>(size));
    ReadRequests(connection);
}

// One after the other: the next one waits until this one is answered.
void WebServer::ReadRequests(Connection& connection) {
    // Copied, because the connection may be destroyed in the loop: a handler may answer at once,
    // and Send closes after a failure or the last request.
    const int socket = connection.socket;
    while (!connection.isAnswering && !connection.in.empty()) {
        if (!connection.hasHead && !ReadHead(connection)) break;
        if (!m_connections[static_cast<size_t>(socket)]) return;
        // After a refusal that is still going out, isAnswering is set and there is no body to
        // read.
        if (connection.isAnswering || !ReadBody(connection)) break;
        if (!m_connections[static_cast<size_t>(socket)]) return;
    }
    if (!m_connections[static_cast<size_t>(socket)]) return;
    Count(connection);
    const Address& address = m_addresses[connection.address];
    // The total spares connections that hold no more than kMostHead, so small requests still get
    // through when large ones fill the server.
    const bool isTooMuch =
        address.waiting > m_limits.waitingOfAddress || (m_waiting > m_limits.waiting && connection.counted > kMostHead);
    if (isTooMuch) return Close(connection);
    Watch(connection);
}

static std::string_view Trimmed(std::string_view text) {
    while (!text.empty() && (text.front() == ' ' || text.front() == '\t')) text.remove_prefix(1);
    while (!text.empty() && (text.back() == ' ' || text.back() == '\t' || text.back() == '\r')) text.remove_suffix(1);
    return text;
}

namespace {
// The first lines of a request, as far as they matter here.
struct Head {
    std::string method, path, token;
    std::string forwarded;  // the last line of them counts, since callers may write some themselves
    std::optional<size_t> length;
    bool isLast = false;
    bool waitsForWord = false;  // before it sends the body

    // 0, or the status of the refusal.
    int Read(std::string_view text) {
        size_t end = text.find('\n');
        if (const int fault = ReadFirstLine(Trimmed(text.substr(0, end)))) return fault;
        while (end != std::string_view::npos) {
            text.remove_prefix(end + 1);
            end = text.find('\n');
            const std::string_view line = Trimmed(text.substr(0, end));
            const size_t colon = line.find(':');
            if (line.empty()) continue;
            if (colon == std::string_view::npos) return 400;
            if (const int fault = ReadField(std::string(line.substr(0, colon)), Trimmed(line.substr(colon + 1))))
                return fault;
        }
        return 0;
    }

private:
    int ReadFirstLine(std::string_view line) {
        // The path lies between the first space and the last: "GET /a?b=1 HTTP/1.1" gives GET and
        // /a.
        const size_t first = line.find(' '), last = line.rfind(' ');
        if (first == std::string_view::npos || first == last || !line.substr(last + 1).starts_with("HTTP/1."))
            return 400;
        method = line.substr(0, first);
        path = Trimmed(line.substr(first + 1, last - first - 1));
        path.resize(std::min(path.size(), path.find_first_of("?#")));
        isLast = line.ends_with("1.0");
        return method == "GET" || method == "POST" ? 0 : 405;
    }

    int ReadField(const std::string& name, std::string_view value) {
        static constexpr std::string_view kBearer = "Bearer ";
        const auto isCalled = [&](const char* known) { return strcasecmp(name.c_str(), known) == 0; };
        if (isCalled("Content-Length")) {
            size_t number = 0;
            // The length decides where the next request begins, so "12a", a minus sign or an
            // overflow gives 400, as does a second length that differs from the first. The same
            // one twice passes.
            const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), number);
            if (error != std::errc() || end != value.data() + value.size() || length.value_or(number) != number)
                return 400;
            length = number;
        } else if (isCalled("Transfer-Encoding")) {
            // Bodies in chunks aren't read here; 411 asks for a length.
            return 411;
        } else if (isCalled("Authorization")) {
            if (value.starts_with(kBearer)) token = value.substr(kBearer.size());
        } else if (isCalled("X-Forwarded-For")) {
            // Of "a, b" this takes b. With no comma or space, npos + 1 is 0 and the whole value is
            // taken.
            forwarded = value.substr(value.find_last_of(", ") + 1);
        } else if (isCalled("Connection")) {
            isLast |= strcasecmp(std::string(value).c_str(), "close") == 0;
        } else if (isCalled("Expect")) {
            waitsForWord = true;
        }
        return 0;
    }
};
}  // namespace

// False while it isn't whole.
bool WebServer::ReadHead(Connection& connection) {
    static constexpr std::string_view kEnd = "\r\n\r\n", kGoOn = "HTTP/1.1 100 Continue\r\n\r\n";
    const size_t end = connection.in.find(kEnd);
    // While the end is missing, all that has come is measured; once it's there, just the head,
    // however much body follows. True after a refusal means that there is nothing to wait for.
    if (std::min(end, connection.in.size()) > kMostHead) return Refuse(connection, 431), true;
    if (end == std::string::npos) return false;
    Head head;
    const int fault = head.Read(std::string_view(connection.in).substr(0, end));
    if (fault != 0) return Refuse(connection, fault), true;
    connection.in.erase(0, end + kEnd.size());
    connection.hasHead = true;
    connection.dropped = 0;
    connection.isLast = head.isLast;
    // X-Forwarded-For counts on lines from this machine; from elsewhere the peer itself is taken.
    CountFor(connection, connection.peer == kThisMachine && !head.forwarded.empty() ? head.forwarded : connection.peer);
    connection.call = {++m_lastCall, head.path, "", head.token, connection.address, head.length.value_or(0), false};
    connection.call.isDropped = connection.call.length > 0 && !m_handlers.mayCome(connection.call);
    // A shorter body is read to its end and thrown away, which keeps the line usable for the
    // handler's answer and the next request.
    if (connection.call.isDropped && connection.call.length > m_limits.dropped) return Refuse(connection, 413), true;
    // A client whose body is already coming isn't waiting. The word bypasses out, which would
    // switch the connection to sending.
    if (head.waitsForWord && connection.in.empty())
        send(connection.socket, kGoOn.data(), kGoOn.size(), MSG_NOSIGNAL | MSG_DONTWAIT);
    return true;
}

bool WebServer::ReadBody(Connection& connection) {
    if (connection.call.isDropped) {
        // Takes no more than the rest of this body; the bytes after it belong to the next request.
        const size_t more = std::min(connection.in.size(), connection.call.length - connection.dropped);
        connection.in.erase(0, more);
        connection.dropped += more;
        if (connection.dropped < connection.call.length) return false;
    } else {
        constexpr size_t kLong = 100000;
        if (connection.in.size() < connection.call.length) return false;
        // The first long body of a round sets m_hadLong and passes. The next one goes to m_ready,
        // since its bytes are all here and epoll wouldn't report them again.
        if (connection.call.length > kLong && std::exchange(m_hadLong, true)) {
            m_ready.push_back(connection.socket);
            return false;
        }
        connection.call.body = connection.in.substr(0, connection.call.length);
        connection.in.erase(0, connection.call.length);
        if (connection.in.empty()) connection.in.shrink_to_fit();
    }
    connection.hasHead = false;
    connection.isAnswering = true;
    // Entered before handle, since the handler may call Answer within it.
    m_calls[connection.call.number] = &connection;
    // Kept locally, because an answer given inside handle may destroy the connection. The number
    // stays behind for Close, which removes the call by it.
    const WebCall call = std::move(connection.call);
    connection.call = {.number = call.number};
    m_handlers.handle(call);
    return true;
}

// Answers without the handler. The rest of the input is thrown away and the line closes after the
// answer, perhaps before this returns.
void WebServer::Refuse(Connection& connection, int status) {
    connection.isLast = connection.isAnswering = true;
    connection.hasHead = false;
    connection.in.clear();
    connection.call = {.number = ++m_lastCall};
    m_calls[connection.call.number] = &connection;
    Answer(connection.call.number, status, "");
}

// --- Answers ---

void WebServer::AnswerLate(uint64_t call, std::string body) {
    constexpr double kSeconds = 0.25;
    // Until then the connection reads nothing more, so one line gets at most four such answers a
    // second.
    m_late.push_back({m_now + kSeconds, call, std::move(body)});
}

void WebServer::Answer(uint64_t call, int status, const std::string& body, const char* type) {
    if (const auto asker = m_callsInStep.extract(call))
        return Step::Send(WebLetters::Answer(m_port, asker.mapped(), status, body));
    const auto found = m_calls.find(call);
    if (found == m_calls.end()) return;
    Connection& connection = *found->second;
    // Removed before sending, so a second Answer for this number does nothing.
    m_calls.erase(found);
    connection.out =
        Format("HTTP/1.1 {0} {1}\r\nContent-Type: {2}\r\nContent-Length: {3}\r\n{4}\r\n", status,
               status == 200 ? "OK" : "Refused", type, body.size(), connection.isLast ? "Connection: close\r\n" : "");
    connection.out += body;
    connection.sent = 0;
    // The pace starts anew, now for how fast the client takes the answer.
    connection.since = m_now;
    connection.moved = 0;
    Send(connection);
}

void WebServer::Send(Connection& connection) {
    while (connection.sent < connection.out.size()) {
        const ssize_t size = send(connection.socket, connection.out.data() + connection.sent,
                                  connection.out.size() - connection.sent, MSG_NOSIGNAL);
        if (size < 0 && errno == EINTR) continue;
        if (size < 0 && errno != EAGAIN) return Close(connection);
        // The system's buffer is full. EPOLLOUT brings Handle back to Send later, which goes on
        // from sent.
        if (size < 0) {
            Count(connection);
            if (m_addresses[connection.address].waiting > m_limits.waitingOfAddress) return Close(connection);
            return Watch(connection);
        }
        connection.sent += static_cast<size_t>(size);
        connection.moved += static_cast<size_t>(size);
    }
    connection.out = {};
    connection.isAnswering = false;
    connection.since = m_now;
    connection.moved = 0;
    if (connection.isLast) return Close(connection);
    Count(connection);
    Watch(connection);
    // These bytes have already left the socket, so epoll won't report them. They aren't read right
    // here, because Send may be running inside ReadRequests.
    if (!connection.in.empty()) m_ready.push_back(connection.socket);
}
