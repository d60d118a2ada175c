#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <thread>

#include "engine/core/Class.h"
#include "engine/net/LocalRelay.h"
#include "engine/net/RelayServer.h"

// The relay through which players of online games find and reach each other: relay [port] [--while-needed]. The game
// starts one by itself where none is configured; such a one ends when nobody plays any more.

static volatile std::sig_atomic_t s_isEnding = 0;

int main(int argumentCount, char** arguments) {
    static constexpr int kUsualPort = 7780;
    static constexpr double kSecondsAlone = 60, kSecondsBetweenNews = 0.5;
    const int port = argumentCount > 1 ? std::atoi(arguments[1]) : kUsualPort;
    Classes::Complete();
    RelayServer server(port);
    if (!server.IsOpen()) {
        std::fprintf(stderr, "Port %d is taken.\n", port);
        return 1;
    }
    std::printf("Relaying on port %d\n", server.Port());
    std::fflush(stdout);
    std::signal(SIGINT, [](int) { s_isEnding = 1; });
    std::signal(SIGTERM, [](int) { s_isEnding = 1; });
    const bool endsAlone = argumentCount > 2 && std::string_view(arguments[2]) == "--while-needed";
    UdpSocket news;
    news.Open(0);
    double lastNews = 0, lastPlayers = 0;
    const auto start = std::chrono::steady_clock::now();
    while (!s_isEnding) {
        const double now = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
        server.Update(now);
        if (server.HasPlayers()) lastPlayers = now;
        if (endsAlone && now - lastPlayers > kSecondsAlone) break;
        if (now - lastNews > kSecondsBetweenNews) {
            LocalRelay::Announce(news, server.Port());
            lastNews = now;
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
}
