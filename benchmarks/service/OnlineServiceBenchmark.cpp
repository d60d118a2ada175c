#include <arpa/inet.h>
#include <benchmark/benchmark.h>
#include <fcntl.h>
#include <sched.h>
#include <sys/epoll.h>
#include <sys/resource.h>
#include <unistd.h>

#include <chrono>
#include <random>

#include "../../tests/service/ServiceProcess.h"

// Two thousand players at once, with the service on one core: each waits for news all the time, and every four seconds
// tells where he is, writes to another one, or looks at his friends or the ranking.

namespace {
using Clock = std::chrono::steady_clock;
constexpr int kPlayers = 2000;
constexpr double kSecondsBetweenActs = 4, kWarmUp = 5, kSeconds = 15;

// One request at a time.
class Connection {
public:
    Connection(int port, int epoll, uint64_t number) : m_socket(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        address.sin_port = htons(static_cast<uint16_t>(port));
        if (connect(m_socket, reinterpret_cast<sockaddr*>(&address), sizeof address) != 0) std::abort();
        fcntl(m_socket, F_SETFL, O_NONBLOCK);
        epoll_event event{.events = EPOLLIN, .data = {.u64 = number}};
        epoll_ctl(epoll, EPOLL_CTL_ADD, m_socket, &event);
    }

    void Ask(const std::string& function, const std::string& token, const std::string& body) {
        const std::string request =
            Format("POST /release//{0} HTTP/1.1\r\nAuthorization: Bearer {1}\r\nContent-Length: {2}\r\n\r\n{3}",
                   function, token, body.size(), body);
        m_isWaiting = true;
        m_asked = Clock::now();
        m_answer.clear();
        if (write(m_socket, request.data(), request.size()) < 0) std::abort();
    }
    bool IsWaiting() const { return m_isWaiting; }
    const std::string& Answer() const { return m_answer; }

    // The milliseconds that the answer took, once all of it is there.
    std::optional<double> Receive() {
        char piece[65536];
        for (ssize_t size; (size = read(m_socket, piece, sizeof piece)) > 0;) m_answer.append(piece, size);
        const size_t end = m_answer.find("\r\n\r\n"), length = m_answer.find("Content-Length: ");
        if (end == std::string::npos || length == std::string::npos) return {};
        if (m_answer.size() < end + 4 + std::strtoul(m_answer.c_str() + length + 16, nullptr, 10)) return {};
        m_isWaiting = false;
        return std::chrono::duration<double, std::milli>(Clock::now() - m_asked).count();
    }

private:
    int m_socket;
    bool m_isWaiting = false;
    Clock::time_point m_asked;
    std::string m_answer;
};

struct Player {
    std::string id, token;
    std::unique_ptr<Connection> news, acts;
    double next = 0;
    int64_t after = 0;

    void Listen() {
        const size_t last = news->Answer().rfind("\"number\":");
        if (last != std::string::npos) after = std::strtoll(news->Answer().c_str() + last + 9, nullptr, 10);
        news->Ask("Listen", token, Format(R"({{"after":{0}}})", after));
    }
    void Act(uint32_t choice, const std::string& other) {
        switch (choice % 4) {
            case 0: return acts->Ask("UpdateUserstate2", token, Format(R"({{"uuid":"{0}","userState":"1"}})", id));
            case 1: return acts->Ask("SendMessage", token, Format(R"({{"to":"{0}","text":"[corvane]1011"}})", other));
            case 2: return acts->Ask("Ranking", token, R"({"key":"WeekChallengeRankSingle","count":50})");
            default: return acts->Ask("Friends", token, "");
        }
    }
};

std::vector<Player> LogIn(const ServiceProcess& service, int epoll) {
    std::vector<Player> players;
    ServiceUser user(service);
    std::string last;
    for (int i = 0; i < kPlayers; ++i) {
        const auto session = user.Ask<SessionResponse>("GuestLogin", GuestRequest{Format("{0:064}", i)});
        user.token = session.token;
        user.CodeOf("UpdateScore", ScoreRequest{"WeekChallengeRankSingle", 1e6 * (1 + i % 10) + i % 60});
        if (!last.empty()) user.CodeOf("AddFriend", SearchRequest{last});
        last = session.user.ObjectId;
        players.push_back({session.user.ObjectId, session.token,
                           std::make_unique<Connection>(service.Port(), epoll, 2 * i),
                           std::make_unique<Connection>(service.Port(), epoll, 2 * i + 1)});
    }
    return players;
}

// A core for itself, and none of what else this machine does, as far as that is allowed.
void UseCore(pid_t process, int core) {
    cpu_set_t cores;
    CPU_ZERO(&cores);
    CPU_SET(core, &cores);
    sched_setaffinity(process, sizeof cores, &cores);
    setpriority(PRIO_PROCESS, static_cast<id_t>(process), -20);
}

void PlayersAtOnce(benchmark::State& state) {
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);
    ServiceProcess service;
    UseCore(service.Process(), 0);
    UseCore(getpid(), 1);
    const int epoll = epoll_create1(0);
    std::vector<Player> players = LogIn(service, epoll);
    std::mt19937 random(7);
    for (Player& player : players) {
        player.next = random() % 1000 * kSecondsBetweenActs / 1000;
        player.Listen();
    }
    std::vector<double> times;
    for (auto _ : state) {
        const auto start = Clock::now();
        double now = 0;
        while (now < kWarmUp + kSeconds) {
            now = std::chrono::duration<double>(Clock::now() - start).count();
            for (Player& player : players) {
                if (player.next > now || player.acts->IsWaiting()) continue;
                player.next += kSecondsBetweenActs;
                player.Act(random(), players[random() % kPlayers].id);
            }
            epoll_event events[256];
            const int count = epoll_wait(epoll, events, 256, 1);
            for (int i = 0; i < count; ++i) {
                Player& player = players[events[i].data.u64 / 2];
                const bool isNews = events[i].data.u64 % 2 == 0;
                const std::optional<double> time = (isNews ? player.news : player.acts)->Receive();
                if (time && isNews) player.Listen();
                if (time && !isNews && now > kWarmUp) times.push_back(*time);
            }
        }
    }
    std::ranges::sort(times);
    state.counters["requests/s"] = static_cast<double>(times.size()) / kSeconds;
    state.counters["ms half"] = times[times.size() / 2];
    state.counters["ms 99%"] = times[times.size() * 99 / 100];
}
BENCHMARK(PlayersAtOnce)->Iterations(1)->Unit(benchmark::kSecond);
}  // namespace
