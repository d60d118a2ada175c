#include <gtest/gtest.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "Crowd.h"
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
    const int players = wanted ? 200 : 30;
    Crowd crowd(
        service.Port(), service.RelayPort(),
        {.players = players, .inRooms = players, .secondsBetweenActs = wanted ? 4.0 : 1.0, .savedBytes = 20000});
    ASSERT_TRUE(crowd.Gather(30));
    for (int way = 0; way < Villain::kWays; ++way) {
        const pid_t villain = fork();
        if (villain == 0) {
            prctl(PR_SET_PDEATHSIG, SIGKILL);
            Villain::Attack({service.Port(), service.RelayPort(), crowd.ids, crowd.roomIds}, way, seconds);
            _exit(0);
        }
        const double used = service.SecondsUsed(), begin = Budget::Now();
        while (waitpid(villain, nullptr, WNOHANG) == 0) crowd.Play(0.1);
        const auto slowest = [](const std::vector<double>& times) { return times.empty() ? 0 : times.back(); };
        std::printf(
            "way %2d: %3.0f%% of a core, %ld MB, %ld MB on the disk; so far at most %.0f ms for an answer, %.0f for a "
            "word\n",
            way, 100 * (service.SecondsUsed() - used) / (Budget::Now() - begin), MegabytesOf(service.Process()),
            MegabytesIn(std::filesystem::path(service.DataFile()).parent_path()), slowest(crowd.Requests()),
            slowest(crowd.Words()));
    }
    ASSERT_TRUE(service.IsRunning());
    EXPECT_EQ(crowd.failures, 0);
    EXPECT_EQ(crowd.thrownOut, 0);
    ASSERT_FALSE(crowd.Requests().empty());
    ASSERT_FALSE(crowd.Words().empty());
    // A machine that builds and tests has pauses of its own.
    const double slowest = wanted ? 100 : 1000;
    EXPECT_LT(crowd.Requests().back(), slowest);
    EXPECT_LT(crowd.Words().back(), slowest);
    EXPECT_LT(MegabytesOf(service.Process()), kMostMemory);
    EXPECT_LT(MegabytesIn(std::filesystem::path(service.DataFile()).parent_path()), kMostDisk);
}
