#pragma once
#include <benchmark/benchmark.h>

// Reports how often each round of a benchmark allocates, as the column "allocations":
//     Allocations allocations(state);
//     for (auto _ : state) ...
class Allocations {
public:
    explicit Allocations(benchmark::State& state) : m_state(state), m_before(Count()) {}
    ~Allocations() {
        m_state.counters["allocations"] =
            benchmark::Counter(static_cast<double>(Count() - m_before), benchmark::Counter::kAvgIterations);
    }

private:
    static int64_t Count();

    benchmark::State& m_state;
    int64_t m_before;
};
