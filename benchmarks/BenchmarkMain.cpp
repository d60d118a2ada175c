/*
 * Sets up the engine's classes and fixed time steps before any registered benchmark runs.
 */
#include <benchmark/benchmark.h>

int main(int argumentCount, char** arguments) {
    Classes::Complete();
    Time::UseFixedSteps(true);
    benchmark::Initialize(&argumentCount, arguments);
    benchmark::RunSpecifiedBenchmarks();
}
