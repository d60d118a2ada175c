/*
 * Times a whole frame with up to 500 projectiles in the air, and the tick of one scripted bullet
 * by itself. The first takes its bullets from a pool and lets FrameLoop move them, and its run
 * with 0 bullets shows what the frame costs anyway. The second needs no scene, because it calls
 * DoTick directly.
 */
#include "../Allocations.h"
#include "bulletscript/Bullet.h"
#include "combat/shots/Projectile.h"
#include "core/TimeInvariantBehaviour.h"
#include "engine/content/Resources.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Pool.h"
#include "run/StaticReferenceManager.h"
#include "showroom/HandMadeRoom.h"

namespace {
// A frame of a fight at its worst: everything that enemies have fired is in the air.
void BM_BulletsInTheAir(benchmark::State& state) {
    constexpr int kColumns = 25;
    FrameLoop::Reset();
    HandMadeRoom::Create(60, 60);
    GameObject::Create("Clock")->AddComponent<EarlyUpdater>();
    GameObject* original = Resources::Load<GameObject>("Projectiles/Ember");
    for (int i = 0; i < state.range(0); ++i) {
        // Rows of 25, two units apart: bullet 30 starts at (10, 7).
        Vector2 place(5 + i % kColumns, 5 + 2 * (i / kColumns));
        auto* bullet = Pool::Of(original)->Take(place)->GetComponent<Projectile>();
        bullet->Speed = 3;
        bullet->Direction = {1, 0};
    }
    // What happens only in the first frames is over before allocations are counted.
    for (int i = 0; i < 30; ++i) FrameLoop::RunFrame();
    Allocations allocations(state);
    for (auto _ : state) FrameLoop::RunFrame();
    // Counted at the end, so the column shows how many bullets were still flying.
    state.counters["bullets"] = static_cast<double>(StaticReferenceManager::AllProjectiles().size());
}
BENCHMARK(BM_BulletsInTheAir)->Arg(0)->Arg(100)->Arg(500)->Unit(benchmark::kMicrosecond)->Iterations(400);

// Turns in every tick, as the busiest patterns do.
class TurningBullet final : public Orvik::BulletScript::Bullet {
public:
    explicit TurningBullet(float direction) {
        Direction = direction;
        Speed = 9;
    }
    Routine Top() override {
        while (true) {
            Direction += 1.7f;
            co_await Wait(1);
        }
    }
};

void BM_ScriptedBullet(benchmark::State& state) {
    auto bullet = New<TurningBullet>(10.0f);
    bullet->Initialize();
    for (auto _ : state) bullet->DoTick();
}
BENCHMARK(BM_ScriptedBullet)->Unit(benchmark::kNanosecond);
}  // namespace
