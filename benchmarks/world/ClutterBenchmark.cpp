/*
 * Measures what debris and goop cost in a room of 64 by 64 units. BeginFloor clears the scene,
 * seeds the random numbers so that places repeat from run to run, and sets up the room and the
 * spawn manager. The debris and puddle cases then let things settle for some frames before they
 * time whole frames; the last case times just the call that lays goop.
 */
#include "../Allocations.h"
#include "engine/math/Random.h"
#include "engine/scene/FrameLoop.h"
#include "run/OrvikResources.h"
#include "showroom/HandMadeRoom.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/goop/GoopDefinition.h"

namespace {
constexpr int kRoomSize = 64;

Vector2 RandomPlace() { return {Random::Range(3.0f, kRoomSize - 4.0f), Random::Range(3.0f, kRoomSize - 4.0f)}; }

void BeginFloor() {
    FrameLoop::Reset();
    Random::Seed(1);
    HandMadeRoom::Create(kRoomSize, kRoomSize)->Build();
    // Far above the 1600 casings of the largest case, so the limit doesn't decide how many there
    // are.
    GameObject::Create("_SpawnManager")->AddComponent<SpawnManager>()->MaxObjects = 100000;
}

// Casings that fly and bounce again and again, among as many that lie about.
void BM_Debris(benchmark::State& state) {
    BeginFloor();
    GameObject* original = OrvikResources::Load("Debris/Casing");
    for (int i = 0; i < state.range(0) * 2; ++i) {
        auto* casing = SpawnManager::SpawnDebris(original, RandomPlace())->GetComponent<DebrisObject>();
        casing->audioEventName.clear();
        // Every second casing may not bounce and soon lies still; the others have more bounces
        // than the run can use up. An argument of 100 gives a hundred of each.
        casing->bounceCount = i % 2 ? 0 : 1000000;
        casing->decayOnBounce = 0;
        casing->Trigger({Random::Range(-3.0f, 3.0f), Random::Range(-3.0f, 3.0f), 4}, 0.5f);
    }
    // A second and a half at sixty frames a second, for the casings without bounces to come to
    // rest.
    for (int i = 0; i < 90; ++i) FrameLoop::RunFrame();
    Allocations allocations(state);
    for (auto _ : state) FrameLoop::RunFrame();
}
BENCHMARK(BM_Debris)->Arg(100)->Arg(800)->Unit(benchmark::kMicrosecond);

// Puddles that lie there, or burn; radii in units.
void BM_Goop(benchmark::State& state) {
    BeginFloor();
    Ref<GoopDefinition> oil = New<GoopDefinition>();
    oil->usesLifespan = false;
    oil->CanBeIgnited = true;
    auto* manager = DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(oil);
    for (int i = 0; i < 12; ++i) manager->AddGoopCircle(RandomPlace(), 3);
    // Centered in the room and reaching to its walls, so it takes in the places where puddles were
    // laid, except towards the corners.
    if (state.range(0)) manager->IgniteGoopCircle({32, 32}, 32);
    for (int i = 0; i < 30; ++i) FrameLoop::RunFrame();
    Allocations allocations(state);
    for (auto _ : state) FrameLoop::RunFrame();
    // The corners are about 45 units from the middle, so a radius of 50 counts the goop of the
    // whole room.
    state.counters["cells"] = manager->CountGoopCircle({32, 32}, 50);
}
BENCHMARK(BM_Goop)->ArgName("burns")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

// A source that lays goop where there is some already.
void BM_LayGoop(benchmark::State& state) {
    BeginFloor();
    Ref<GoopDefinition> water = New<GoopDefinition>();
    auto* manager = DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(water);
    // The same circle every time, so from the second call on the goop is already there.
    for (auto _ : state) manager->AddGoopCircle({32, 32}, 2, -1, true);
}
BENCHMARK(BM_LayGoop)->Unit(benchmark::kMicrosecond);
}  // namespace
