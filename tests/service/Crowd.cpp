/*
 * Puts load on the web service and the relay by playing many users at once, and measures how long
 * answers and words take. The constructor sends the logins, Gather runs until everybody is logged
 * in and the pairs have met, and Play comes after it, since it picks from the ids. Both loops call
 * AnswerRequests for what epoll reports and HearRelay for what the link reports, and an answer
 * often sets off the next request. Times are kept only while Play has m_isMeasuring set.
 */
#include "Crowd.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <sys/epoll.h>
#include <sys/resource.h>
#include <unistd.h>

#include "engine/core/JsonRecords.h"
#include "engine/net/Message.h"
#include "engine/net/RelayProtocol.h"

// One request at a time, through a proxy that says for whom it asks.
class Crowd::Connection {
public:
    // Connects while the socket still blocks, so no half-made connection needs care. Receive then
    // needs it non-blocking, because it reads until nothing is left. The number comes back with
    // each epoll event.
    Connection(int port, int epoll, uint64_t number) : m_socket(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        address.sin_port = htons(static_cast<uint16_t>(port));
        if (connect(m_socket, reinterpret_cast<sockaddr*>(&address), sizeof address) != 0) std::abort();
        fcntl(m_socket, F_SETFL, O_NONBLOCK);
        epoll_event event{.events = EPOLLIN, .data = {.u64 = number}};
        epoll_ctl(epoll, EPOLL_CTL_ADD, m_socket, &event);
        // Both connections of a player get the same address, as the lowest bit is dropped: 600 and
        // 601 belong to player 300 and give 10.0.1.44.
        m_address = Format("10.{0}.{1}.{2}", number >> 17 & 255, number >> 9 & 255, number >> 1 & 255);
    }
    ~Connection() { close(m_socket); }
    Connection(const Connection&) = delete;

    // The request before must have been answered. Its answer is cleared here, so what is needed of
    // it must be taken out first, as Listen does.
    void Ask(const std::string& function, const std::string& token, const std::string& body) {
        m_unsent += Format(
            "POST /release//{0} HTTP/1.1\r\nAuthorization: Bearer {1}\r\nX-Forwarded-For: {2}\r\n"
            "Content-Length: {3}\r\n\r\n{4}",
            function, token, m_address, body.size(), body);
        m_function = function;
        m_isWaiting = true;
        m_asked = Budget::Now();
        m_answer.clear();
        Send();
    }
    void Send() {
        if (m_unsent.empty()) return;
        const ssize_t size = send(m_socket, m_unsent.data(), m_unsent.size(), MSG_NOSIGNAL);
        if (size > 0) m_unsent.erase(0, static_cast<size_t>(size));
    }
    bool IsWaiting() const { return m_isWaiting; }
    int Socket() const { return m_socket; }
    const std::string& Function() const { return m_function; }
    const std::string& Answer() const { return m_answer; }
    // Reads the first such field without parsing: the 4 stands for the three quotes and the colon
    // around the name, and the value ends at the next quote. Empty when the field is missing.
    std::string TextOf(const std::string& field) const {
        const size_t begin = m_answer.find("\"" + field + "\":\"");
        if (begin == std::string::npos) return "";
        const size_t from = begin + field.size() + 4;
        return m_answer.substr(from, m_answer.find('"', from) - from);
    }

    // The milliseconds that the answer took, once all of it is there; negative when he was cut off.
    std::optional<double> Receive() {
        char piece[65536];
        ssize_t size = 0;
        while ((size = read(m_socket, piece, sizeof piece)) > 0) m_answer.append(piece, static_cast<size_t>(size));
        if (size == 0) return -1;
        const size_t end = m_answer.find("\r\n\r\n"), length = m_answer.find("Content-Length: ");
        if (end == std::string::npos || length == std::string::npos) return {};
        // The body starts 4 bytes after the end of the headers, and 16 is the length of
        // "Content-Length: ". With headers ending at 120 and a body of 50, 174 bytes must be
        // there.
        if (m_answer.size() < end + 4 + std::strtoul(m_answer.c_str() + length + 16, nullptr, 10)) return {};
        m_isWaiting = false;
        return (Budget::Now() - m_asked) * 1000;
    }

private:
    int m_socket;
    std::string m_address;
    bool m_isWaiting = false;
    double m_asked = 0;
    std::string m_function, m_unsent, m_answer;
};

// The news connection carries the Listen requests, which may stay open for long, and the other one
// all else, so that neither holds up the other.
struct Crowd::Player {
    std::string id, token;
    std::unique_ptr<Connection> news, acts;
    double next = 0;
    int64_t after = 0;
    std::string lastSave;

    void Listen() {
        const size_t last = news->Answer().rfind("\"number\":");
        if (last != std::string::npos) after = std::strtoll(news->Answer().c_str() + last + 9, nullptr, 10);
        news->Ask("Listen", token, Format(R"({{"after":{0}}})", after));
    }
    // A stored save is deleted by the next act, so they don't pile up. Otherwise the choice falls
    // on one of five acts, or of four when no saves are wanted: 14 gives CreateSave (14 % 5 = 4)
    // or else Ranking (14 % 4 = 2).
    void Act(uint32_t choice, const std::string& other, size_t savedBytes) {
        if (!lastSave.empty())
            return acts->Ask("DeleteSave", token, WriteJson(DeleteSaveRequest{std::exchange(lastSave, "")}));
        switch (choice % (savedBytes > 0 ? 5 : 4)) {
            case 0: return acts->Ask("UpdateUserstate2", token, Format(R"({{"uuid":"{0}","userState":"1"}})", id));
            case 1: return acts->Ask("SendMessage", token, Format(R"({{"to":"{0}","text":"Here I am!"}})", other));
            case 2: return acts->Ask("Ranking", token, R"({"key":"WeekChallengeRankSingle","count":50})");
            case 3: return acts->Ask("Friends", token, "");
            default:
                return acts->Ask("CreateSave", token,
                                 WriteJson(CreateSaveRequest{"slot", "V1", std::string(savedBytes, 's')}));
        }
    }
};

struct Crowd::Partner {
    uint32_t other = 0;  // his line; the one who makes the room has the lower number
    bool isHost = false;
    uint32_t heardAs = 0;  // the other's number at the relay
    std::string room;
    double lastWord = 0;
};

Crowd::Crowd(int webPort, int relayPort, const Size& size)
    : m_size(size),
      m_epoll(epoll_create1(0)),
      m_relayPort(relayPort),
      m_link(0, std::max(1, size.inRooms), {.packets = {1e12, 1e12}}) {
    // Each player takes two sockets. Raising the hard limit needs privileges; without them the
    // soft limit goes up to the hard one.
    rlimit files{100000, 100000};
    if (setrlimit(RLIMIT_NOFILE, &files) != 0) {
        getrlimit(RLIMIT_NOFILE, &files);
        files.rlim_cur = files.rlim_max;
        setrlimit(RLIMIT_NOFILE, &files);
    }
    for (int i = 0; i < size.players; ++i) {
        auto& player = m_players.emplace_back(std::make_unique<Player>());
        player->news = std::make_unique<Connection>(webPort, m_epoll, 2 * i);
        player->acts = std::make_unique<Connection>(webPort, m_epoll, 2 * i + 1);
        player->acts->Ask("GuestLogin", "", WriteJson(GuestRequest{Format("{0:064}", i)}));
        if (i % 100 == 99) AnswerRequests(0);
    }
}

Crowd::~Crowd() { close(m_epoll); }

bool Crowd::Gather(double seconds) {
    const double end = Budget::Now() + seconds;
    int connected = 0;
    while (Budget::Now() < end) {
        AnswerRequests(1);
        HearRelay();
        for (int i = 0; i < 20 && connected < m_size.inRooms; i += 2, connected += 2) {
            const uint32_t host = m_link.Connect("127.0.0.1", m_relayPort);
            const uint32_t guest = m_link.Connect("127.0.0.1", m_relayPort);
            m_partners[host] = {guest, true, 0, ""};
            m_partners[guest] = {host, false, 0, ""};
        }
        const bool areAllIn = static_cast<int>(ids.size()) == m_size.players && m_met >= m_size.inRooms;
        if (areAllIn) return true;
    }
    return false;
}

void Crowd::Play(double seconds) {
    const double begin = Budget::Now();
    for (const auto& player : m_players) {
        // Spreads the first acts over one interval: with m_random at 7 and 4 seconds, 55433 % 1000
        // = 433 gives 1.732 seconds after the begin.
        player->next = begin + m_random++ * 7919 % 1000 * m_size.secondsBetweenActs / 1000;
        if (!player->news->IsWaiting()) player->Listen();
    }
    m_isMeasuring = true;
    for (double now = begin; now < begin + seconds; now = Budget::Now()) {
        for (const auto& player : m_players) {
            if (player->next > now || player->acts->IsWaiting()) continue;
            // Counted from the planned time and not from now, so that a slow answer does not lower
            // the number of acts that are due.
            player->next += m_size.secondsBetweenActs;
            // The low bits of such a generator repeat after few steps, hence the shifts below.
            m_random = m_random * 1103515245 + 12345;
            player->Act(m_random >> 8, ids[(m_random >> 4) % ids.size()], m_size.savedBytes);
        }
        TalkInRooms();
        HearRelay();
        AnswerRequests(1);
    }
    m_isMeasuring = false;
    // By now next is already one interval further: with 4 seconds, an act planned for second 10
    // counts as failed when it is still open after second 19.
    constexpr double kLate = 5;
    for (const auto& player : m_players)
        if (player->acts->IsWaiting() && Budget::Now() - player->next > kLate) ++failures;
}

// --- The online service ---

void Crowd::AnswerRequests(int milliseconds) {
    epoll_event events[256];
    const int count = epoll_wait(m_epoll, events, 256, milliseconds);
    for (int i = 0; i < count; ++i) {
        Player& player = *m_players[events[i].data.u64 / 2];
        const bool isNews = events[i].data.u64 % 2 == 0;
        const std::optional<double> time = (isNews ? player.news : player.acts)->Receive();
        if (time) HandleAnswer(player, isNews, *time);
    }
}

void Crowd::HandleAnswer(Player& player, bool isNews, double time) {
    const Connection& connection = isNews ? *player.news : *player.acts;
    if (time < 0) {
        ++thrownOut;
        // A closed socket would be reported as readable at every wait.
        epoll_ctl(m_epoll, EPOLL_CTL_DEL, connection.Socket(), nullptr);
        return;
    }
    const bool isGranted = connection.Answer().find("\"code\":100") != std::string::npos;
    if (!isGranted) {
        ++failures;
        std::printf("%s\n", connection.Answer().substr(0, 300).c_str());
    }
    // The login is the first request of each player, so its answer finds the token still empty.
    // The ids come in the order of the answers, not of the players.
    if (player.token.empty()) {
        player.token = connection.TextOf("token");
        ids.push_back(player.id = connection.TextOf("ObjectId"));
        return;
    }
    // Listen lasts until there is news, so its time says nothing of the speed of the service and
    // is not kept.
    if (isNews) return player.Listen();
    if (connection.Answer().find("\"FileAddress\"") != std::string::npos)
        player.lastSave = connection.TextOf("FileAddress");
    if (!m_isMeasuring) return;
    m_requests.push_back(time);
    if (time <= m_slowest.request) return;
    m_slowest.request = time;
    m_slowest.function = connection.Function();
}

// --- The relay ---

static MessageWriter Request(RelayRequest kind) {
    // Each request bears the same 1, so HandleNotice tells the answers apart by how far the
    // partner is.
    return std::move(MessageWriter().Write(static_cast<uint8_t>(kind)).Write(1u));
}

void Crowd::HearRelay() {
    while (std::optional<LinkEvent> event = m_link.Next()) {
        if (event->kind == LinkEvent::Kind::Disconnected) ++thrownOut;
        if (event->kind == LinkEvent::Kind::Message) HandleNotice(event->peer, event->message);
        if (event->kind != LinkEvent::Kind::Connected || !m_partners[event->peer].isHost) continue;
        RelayRoom room;
        room.Namespace = room.Name = "honest";
        room.MaxPlayers = 2;
        room.JoinCode = "1234";
        m_link.Send(event->peer, Request(RelayRequest::CreateRoom).Write(room).Bytes());
    }
}

// A pair meets in steps. The host's first answer names the room, which he enters; his second one
// sends the guest after him; the guest's answer tells him the host's number, and the host learns
// the guest's from PlayerEntered. Since enter stores the room at once, an empty room means that
// the answer belongs to CreateRoom.
void Crowd::HandleNotice(uint32_t line, std::string_view bytes) {
    MessageReader message(bytes);
    Partner& self = m_partners[line];
    const auto enter = [this](uint32_t who, const std::string& room) {
        m_partners[who].room = room;
        m_link.Send(who,
                    Request(RelayRequest::Enter).Write(RelayEntry{room, "1234", {Format("{0}", who)}, ""}).Bytes());
    };
    switch (static_cast<RelayNotice>(message.Read<uint8_t>())) {
        case RelayNotice::Data:
            message.Read<uint32_t>();
            if (!m_isMeasuring) return;
            // The sender wrote the time into the word, and both ends are in this process, so they
            // share a clock.
            m_words.push_back((Budget::Now() - message.Read<double>()) * 1000);
            m_slowest.word = std::max(m_slowest.word, m_words.back());
            return;
        case RelayNotice::PlayerEntered: self.heardAs = message.Read<uint32_t>(); return;
        case RelayNotice::Answer: {
            message.Read<uint32_t>();
            if (message.Read<int>() != kRelaySuccess) {
                ++failures;
                return;
            }
            if (self.room.empty()) return enter(line, message.Read<RelayRoom>().Id);
            const auto place = message.Read<RelayPlace>();
            ++m_met;
            if (self.isHost) {
                roomIds.push_back(self.room);
                return enter(self.other, self.room);
            }
            self.heardAs = place.Room.MasterTransportId;
            return;
        }
        default: return;
    }
}

void Crowd::TalkInRooms() {
    constexpr double kBetween = 0.05;
    const double now = Budget::Now();
    for (auto& [line, partner] : m_partners) {
        if (partner.heardAs == 0 || now - partner.lastWord < kBetween) continue;
        partner.lastWord = partner.lastWord == 0 ? now - line % 50 * 0.001 : now;
        m_link.Send(line, MessageWriter()
                              .Write(static_cast<uint8_t>(RelayRequest::Data))
                              .Write(partner.heardAs)
                              .Write(false)
                              .Write(now)
                              .Write(std::array<double, 6>())
                              .Bytes());
    }
}

const std::vector<double>& Crowd::Requests() {
    std::ranges::sort(m_requests);
    return m_requests;
}
const std::vector<double>& Crowd::Words() {
    std::ranges::sort(m_words);
    return m_words;
}
