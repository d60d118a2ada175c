#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <thread>

#include "engine/core/Class.h"
#include "engine/net/RelayServer.h"

// The relay through which players of online games find and reach each other: relay [port].

static volatile std::sig_atomic_t s_isEnding = 0;

int main(int argumentCount, char** arguments) {
    static constexpr int kUsualPort = 7780;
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
    const auto start = std::chrono::steady_clock::now();
    while (!s_isEnding) {
        server.Update(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
}
