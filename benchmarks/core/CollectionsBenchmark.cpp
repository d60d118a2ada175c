/*
 * Sets PooledLinkedList and ObjectPool beside std::list and std::make_unique in the same work.
 * Both pooled containers are used once before Allocations starts to count, so that the column
 * shows what they need in the long run and not their first filling.
 */
#include <list>

#include "../Allocations.h"
#include "core/ObjectPool.h"
#include "core/PooledLinkedList.h"
#include "engine/math/Random.h"

// A path that gains a point in front and loses one at its end, as that of a snake does each frame.
static void PathInPooledLinkedList(benchmark::State& state) {
    PooledLinkedList<Vector2> path;
    for (int i = 0; i < 200; ++i) path.AddFirst(Vector2());
    // Takes the path down to 199 points, and each round then goes to 200 and back, a length it has
    // had before.
    path.RemoveLast();
    Allocations allocations(state);
    for (auto _ : state) {
        path.AddFirst({1, 2});
        path.RemoveLast();
    }
}
BENCHMARK(PathInPooledLinkedList);

static void PathInStandardList(benchmark::State& state) {
    std::list<Vector2> path(200);
    Allocations allocations(state);
    for (auto _ : state) {
        path.push_front({1, 2});
        path.pop_back();
    }
}
BENCHMARK(PathInStandardList);

namespace {
struct CastResult {
    float numbers[24] = {};
};
}  // namespace

static void ResultsFromObjectPool(benchmark::State& state) {
    ObjectPool<CastResult> pool([] { return std::make_unique<CastResult>(); }, 16);
    std::unique_ptr<CastResult> first = pool.Allocate();
    pool.Free(first);
    Allocations allocations(state);
    for (auto _ : state) {
        std::unique_ptr<CastResult> result = pool.Allocate();
        benchmark::DoNotOptimize(result.get());
        pool.Free(result);
    }
}
BENCHMARK(ResultsFromObjectPool);

static void ResultsFromHeap(benchmark::State& state) {
    Allocations allocations(state);
    for (auto _ : state) {
        auto result = std::make_unique<CastResult>();
        // A compiler may drop a new and its delete if nobody looks at the result, which this
        // prevents.
        benchmark::DoNotOptimize(result.get());
    }
}
BENCHMARK(ResultsFromHeap);
