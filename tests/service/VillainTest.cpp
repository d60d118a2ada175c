#include <gtest/gtest.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "Crowd.h"
#include "MachinePauses.h"
#include "ServiceProcess.h"
#include "Villain.h"

// Each attack for a moment while some players chat, save and play; or for as many seconds as VILLAIN_SECONDS says,
// while two hundred do. All of it stays on this machine.

namespace {
long MegabytesOf(pid_t process) {
    std::ifstream status(Format("/proc/{0}/status", process));
    for (std::string line; std::getline(status, line);)
        if (line.starts_with("VmHWM:")) return std::atol(line.c_str() + 6) / 1024;
    return 0;
}

long MegabytesIn(const std::filesystem::path& folder) {
    uintmax_t bytes = 0;
    for (const auto& file : std::filesystem::directory_iterator(folder)) bytes += file.file_size();
    return static_cast<long>(bytes >> 20);
}
}  // namespace

TEST(VillainTest, NobodyElseNoticesHim) {
    const char* wanted = std::getenv("VILLAIN_SECONDS");
    const double seconds = wanted ? std::atof(wanted) : 0.4;
    constexpr long kMostMemory = 400, kMostDisk = 200;  // MB
    // With as much room as the usual limits leave, the disk would take too long to fill.
    ServiceProcess service({.storage = {.ofAccount = 16 << 20, .ofAddress = 64 << 20, .reserve = 0}});
    const std::string folder = std::filesystem::path(service.DataFile()).parent_path();
    MachinePauses machine(folder);
    const int players = wanted ? 200 : 30;
    Crowd crowd(
        service.Port(), service.RelayPort(),
        {.players = players, .inRooms = players, .secondsBetweenActs = wanted ? 4.0 : 1.0, .savedBytes = 20000});
    ASSERT_TRUE(crowd.Gather(30));
    std::printf("%-20s %5s %4s %5s %7s %7s %6s %6s\n", "villain", "core", "MB", "disk", "request", "word", "pause",
                "write");
    for (int way = 0; way < Villain::kWays; ++way) {
        const pid_t villain = fork();
        if (villain == 0) {
            prctl(PR_SET_PDEATHSIG, SIGKILL);
            Villain::Attack({service.Port(), service.RelayPort(), crowd.ids, crowd.roomIds}, way, seconds);
            _exit(0);
        }
        const double used = service.SecondsUsed(), begin = Budget::Now();
        while (waitpid(villain, nullptr, WNOHANG) == 0) crowd.Play(0.1);
        const Crowd::Slowest slowest = crowd.TakeSlowest();
        std::printf("%-20s %4.0f%% %4ld %5ld %7.0f %7.0f %6.0f %6.0f  %s\n", Villain::kNames[way],
                    100 * (service.SecondsUsed() - used) / (Budget::Now() - begin), MegabytesOf(service.Process()),
                    MegabytesIn(folder), slowest.request, slowest.word, machine.TakeLongestWait(),
                    machine.TakeLongestWrite(), slowest.function.c_str());
        std::fflush(stdout);
    }
    ASSERT_TRUE(service.IsRunning());
    EXPECT_EQ(crowd.failures, 0);
    EXPECT_EQ(crowd.thrownOut, 0);
    const auto &requests = crowd.Requests(), &words = crowd.Words();
    ASSERT_FALSE(requests.empty());
    ASSERT_FALSE(words.empty());
    std::printf("%zu requests, %zu words; ms of 99 in 100: %.1f, %.1f; of 9999 in 10000: %.1f, %.1f\n", requests.size(),
                words.size(), requests[requests.size() * 99 / 100], words[words.size() * 99 / 100],
                requests[requests.size() * 9999 / 10000], words[words.size() * 9999 / 10000]);
    // A machine that builds and tests has pauses of its own.
    const double slowest = wanted ? 100 : 1000;
    EXPECT_LT(requests.back(), slowest);
    EXPECT_LT(words.back(), slowest);
    EXPECT_LT(MegabytesOf(service.Process()), kMostMemory);
    EXPECT_LT(MegabytesIn(folder), kMostDisk);
}
