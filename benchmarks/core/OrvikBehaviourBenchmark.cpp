/*
 * Times small things that game code does very often: reaching a sibling component, replacing a
 * projectile in the registry and reading the time. Each is paired with a simpler way to do the
 * same or nearly the same. First-time work, such as filling a cache or a list, is done before
 * Allocations is made, so the column covers the timed rounds only.
 */
#include "../Allocations.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "engine/scene/FrameLoop.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/StaticReferenceManager.h"

// An object with as many components as an enemy has. The body is the last of them.
static OrvikBehaviour* MakeActor() {
    FrameLoop::Reset();
    GameObject* object = GameObject::Create();
    // A search that goes through the components in order has to pass all ten before it meets the
    // body.
    for (int i = 0; i < 10; ++i) object->AddComponent<OrvikBehaviour>();
    object->AddComponent<SpeculativeRigidbody>();
    return object->GetComponent<OrvikBehaviour>();
}

static void SiblingFromCache(benchmark::State& state) {
    OrvikBehaviour* behaviour = MakeActor();
    // The first call finds the body outside the timing, so the rounds only measure later calls.
    behaviour->specRigidbody();
    Allocations allocations(state);
    for (auto _ : state) benchmark::DoNotOptimize(behaviour->specRigidbody());
}
BENCHMARK(SiblingFromCache);

static void SiblingBySearch(benchmark::State& state) {
    OrvikBehaviour* behaviour = MakeActor();
    Allocations allocations(state);
    for (auto _ : state) benchmark::DoNotOptimize(behaviour->gameObject()->GetComponent<SpeculativeRigidbody>());
}
BENCHMARK(SiblingBySearch);

// The oldest of a few hundred bullets ends, and a new one is fired.
constexpr int kFlying = 300;

static void ProjectilesInRegistry(benchmark::State& state) {
    FrameLoop::Reset();
    // The registry is static, and projectiles left there by another benchmark would add to the
    // 300.
    StaticReferenceManager::ForceClearAllStaticMemory();
    for (int i = 0; i < kFlying; ++i)
        StaticReferenceManager::AddProjectile(GameObject::Create()->AddComponent<Projectile>());
    Allocations allocations(state);
    for (auto _ : state) {
        // The same projectile goes out and comes back, so the registry keeps its size and no round
        // has to create an object.
        Projectile* oldest = StaticReferenceManager::AllProjectiles()[0];
        StaticReferenceManager::RemoveProjectile(oldest);
        StaticReferenceManager::AddProjectile(oldest);
    }
}
BENCHMARK(ProjectilesInRegistry);

static void ProjectilesInPlainList(benchmark::State& state) {
    std::vector<int> numbers(kFlying);
    std::vector<int*> flying;
    // The pointers lead into numbers, which therefore must not grow from here on.
    for (int& number : numbers) flying.push_back(&number);
    Allocations allocations(state);
    for (auto _ : state) {
        int* oldest = flying[0];
        // The search ends at the first element. The cost lies in erase, which moves the other 299
        // pointers down by one.
        flying.erase(std::ranges::find(flying, oldest));
        flying.push_back(oldest);
        benchmark::DoNotOptimize(flying.data());
    }
}
BENCHMARK(ProjectilesInPlainList);

// Slowed anew in every frame, beside the clock alone.
static void TimeWithAHitStop(benchmark::State& state) {
    FrameLoop::Reset();
    Ref<GameObject> pause = GameObject::Create(), hitStop = GameObject::Create();
    // Both objects have a multiplier before counting starts, so the rounds only change one that is
    // already there.
    OrvikTime::SetTimeScaleMultiplier(1, pause);
    OrvikTime::SetTimeScaleMultiplier(1, hitStop);
    Allocations allocations(state);
    for (auto _ : state) {
        OrvikTime::SetTimeScaleMultiplier(0.5f, hitStop);
        OrvikTime::CacheDeltaTimeForFrame();
        benchmark::DoNotOptimize(OrvikTime::ScaledTimeSinceStartup());
    }
}
BENCHMARK(TimeWithAHitStop);

static void TimeOfTheEngine(benchmark::State& state) {
    Allocations allocations(state);
    for (auto _ : state) benchmark::DoNotOptimize(Time::DeltaTime());
}
BENCHMARK(TimeOfTheEngine);
