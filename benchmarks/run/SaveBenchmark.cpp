/*
 * Measures how long a full account takes to be written as JSON and read back, and watches the
 * allocations. MakeAccount fills every flag, every statistic of every character and 1500 entries
 * of each encounter map; both benchmarks build it before they start counting.
 */
#include "../Allocations.h"
#include "engine/core/JsonRecords.h"
#include "player/PlayableCharacters.h"
#include "run/GameStats.h"
#include "run/GameStatsManager.h"

namespace {
// An account that has seen all there is.
Ref<GameStatsManager> MakeAccount() {
    Ref<GameStatsManager> account = New<GameStatsManager>();
    for (int flag : EnumNamesOf<TombrelFlags>().Values()) account->m_flags.Add(TombrelFlags(flag));
    for (int character : EnumNamesOf<PlayableCharacters>().Values()) {
        Ref<GameStats> stats = New<GameStats>();
        for (int stat : EnumNamesOf<TrackedStats>().Values()) stats->SetStat(TrackedStats(stat), stat * 1.1f);
        account->m_characterStats[PlayableCharacters(character)] = stats;
    }
    for (int i = 0; i < 1500; ++i) {
        // Keys are numbers padded to 32 hexadecimal digits, so 255 becomes thirty zeros and ff.
        // All of them differ, so the map really gets 1500 entries.
        account->m_encounteredTrackables[Format("{0:032x}", i)] = {i, 2, true};
        account->m_encounteredRooms[Format("{0:032x}", i * 7)] = {i, 1, false};
    }
    return account;
}

void WriteAccount(benchmark::State& state) {
    Ref<GameStatsManager> account = MakeAccount();
    Allocations allocations(state);
    for (auto _ : state) benchmark::DoNotOptimize(WriteJson(*account, 4));
}
BENCHMARK(WriteAccount)->Unit(benchmark::kMillisecond);

void ReadAccount(benchmark::State& state) {
    std::string text = WriteJson(*MakeAccount(), 4);
    Allocations allocations(state);
    for (auto _ : state) {
        // Starts as null in every iteration, so each reading has to build the whole account anew.
        Ref<GameStatsManager> account;
        ReadJson(text, account);
    }
}
BENCHMARK(ReadAccount)->Unit(benchmark::kMillisecond);
}  // namespace
