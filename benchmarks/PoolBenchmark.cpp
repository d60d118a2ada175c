/*
 * Compares 1000 shots made by Instantiate and ended by Destroy with 1000 taken from a Pool and
 * given back. Both start from the original that MakeShot builds in a cleared scene, and both run
 * one frame inside each timed round, so that work put off until the frame is paid for as well.
 */
#include <benchmark/benchmark.h>

#include "engine/scene/FrameLoop.h"
#include "engine/scene/Pool.h"

namespace {
// As many parts as a projectile has.
struct ShotBody : Component {
    float speed = 23, damage = 4, range = 1000;
    std::string animation = "idle";
    Vector3 direction;
    void EachFrame() override { speed += 1; }
};
CLASS(ShotBody, Component, speed, damage, range, animation);
struct ShotLook : Component {
    Color tint;
    void EachFrameLate() override {}
};
CLASS(ShotLook, Component, tint);

GameObject* MakeShot() {
    FrameLoop::Reset();
    GameObject* original = GameObject::Create("Shot");
    original->AddComponent<ShotBody>();
    original->AddComponent<ShotLook>();
    GameObject::Create("Trail", original->transform())->AddComponent<ShotLook>();
    // The original takes no part in the frames itself, and BM_FreshCopies has to switch on each
    // copy.
    original->SetActive(false);
    return original;
}

constexpr int kShots = 1000;

void BM_FreshCopies(benchmark::State& state) {
    GameObject* original = MakeShot();
    std::vector<GameObject*> shots(kShots);
    for (auto _ : state) {
        for (GameObject*& shot : shots) {
            shot = GameObject::Instantiate(original, {1, 2});
            shot->SetActive(true);
        }
        for (GameObject* shot : shots) shot->Destroy();
        FrameLoop::RunFrame();
    }
    state.SetItemsProcessed(state.iterations() * kShots);
}
BENCHMARK(BM_FreshCopies);

void BM_PooledCopies(benchmark::State& state) {
    Pool* pool = Pool::Of(MakeShot());
    std::vector<GameObject*> shots(kShots);
    for (auto _ : state) {
        // All shots are out before the first comes back, so the pool has to provide 1000 at once.
        for (GameObject*& shot : shots) shot = pool->Take({1, 2});
        for (GameObject* shot : shots) pool->GiveBack(shot);
        FrameLoop::RunFrame();
    }
    state.SetItemsProcessed(state.iterations() * kShots);
}
BENCHMARK(BM_PooledCopies);
}  // namespace
