#include <benchmark/benchmark.h>
#include <sched.h>
#include <sys/resource.h>
#include <unistd.h>

#include <filesystem>

#include "../../tests/service/Crowd.h"
#include "../../tests/service/ServiceProcess.h"

// Some ten thousand players at once, a thousand of them in rooms, with the service and its relay on one core: each
// waits for news all the time, and every four seconds tells where he is, writes to another one, or looks at his friends
// or the ranking.

namespace {
constexpr Allowance kEverything = ServiceProcess::kEverything;

// A core for itself, and none of what else this machine does, as far as that is allowed.
void UseCore(pid_t process, int core) {
    cpu_set_t cores;
    CPU_ZERO(&cores);
    CPU_SET(core, &cores);
    sched_setaffinity(process, sizeof cores, &cores);
    setpriority(PRIO_PROCESS, static_cast<id_t>(process), -20);
}

void PlayersAtOnce(benchmark::State& state) {
    constexpr double kWarmUp = 3, kSeconds = 15;
    // All come from one address.
    ServiceProcess service(ServiceProcess::kNoLimits, {.requestsOfAddress = kEverything,
                                                       .messagesOfAddress = kEverything,
                                                       .bytesOfAddress = kEverything,
                                                       .packets = kEverything,
                                                       .connections = kEverything,
                                                       .connectionsOfAddress = 4000});
    UseCore(getpid(), 1);
    Crowd crowd(service.Port(), service.RelayPort(),
                {.players = static_cast<int>(state.range(0)), .inRooms = static_cast<int>(state.range(0)) / 10});
    if (!crowd.Gather(120)) return state.SkipWithError("They didn't all get in");
    const std::string threads = Format("/proc/{0}/task", service.Process());
    for (const auto& thread : std::filesystem::directory_iterator(threads))
        UseCore(std::stoi(thread.path().filename().string()), 0);
    crowd.Play(kWarmUp);
    for (auto _ : state) {
        const double before = service.SecondsUsed();
        crowd.Play(kSeconds);
        state.counters["core"] = (service.SecondsUsed() - before) / kSeconds;
    }
    const auto& times = crowd.Requests();
    state.counters["requests/s"] = static_cast<double>(times.size()) / (kWarmUp + kSeconds);
    state.counters["ms half"] = times[times.size() / 2];
    state.counters["ms 99%"] = times[times.size() * 99 / 100];
    state.counters["words ms 99%"] = crowd.Words()[crowd.Words().size() * 99 / 100];
    state.counters["failures"] = crowd.failures + crowd.thrownOut;
}
// A program may have twenty thousand connections on many machines, and each player has two.
BENCHMARK(PlayersAtOnce)->Arg(2000)->Arg(9900)->Iterations(1)->Unit(benchmark::kSecond);
}  // namespace
