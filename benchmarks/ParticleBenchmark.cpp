/*
 * Times one step of 10000 falling particles, once as a plain loop over arrays and once in
 * ParticleSystem::Simulate, alone and followed by the renderer's bounds. Each round advances by a
 * sixtieth of a second and reports the particles as items, so the rates can be compared directly.
 */
#include <benchmark/benchmark.h>

#include "engine/gfx/ParticleSystem.h"
#include "engine/gfx/ParticleSystemRenderer.h"
#include "engine/scene/FrameLoop.h"

namespace {
constexpr int kParticles = 10000;

ParticleSystem* MakeSystem() {
    FrameLoop::Reset();
    auto* system = GameObject::Create("Sparks")->AddComponent<ParticleSystem>();
    system->maxParticles = kParticles;
    // Long enough that no particle ends during the benchmark, so each round has all 10000 to move.
    system->startLifetime = 1e6f;
    system->acceleration = {0, -9.8f, 0};
    system->Emit(kParticles);
    return system;
}

void BM_ParticlesPlainLoop(benchmark::State& state) {
    std::vector<Vector3> positions(kParticles), velocities(kParticles);
    std::vector<float> lifetimes(kParticles, 1e6f);
    const float dt = 1 / 60.0f;
    for (auto _ : state) {
        for (size_t i = 0; i < positions.size(); ++i) {
            lifetimes[i] -= dt;
            velocities[i] += Vector3(0, -9.8f, 0) * dt;
            positions[i] += velocities[i] * dt;
        }
        benchmark::DoNotOptimize(positions.data());
        // Together with the line above, this makes the compiler really write the positions in each
        // round.
        benchmark::ClobberMemory();
    }
    state.SetItemsProcessed(state.iterations() * kParticles);
}
BENCHMARK(BM_ParticlesPlainLoop);

void BM_ParticlesStep(benchmark::State& state) {
    ParticleSystem* system = MakeSystem();
    for (auto _ : state) system->Simulate(1 / 60.0f);
    state.SetItemsProcessed(state.iterations() * kParticles);
}
BENCHMARK(BM_ParticlesStep);

void BM_ParticlesStepAndMesh(benchmark::State& state) {
    ParticleSystem* system = MakeSystem();
    system->colorOverLifetime.keys = {{0, Color::White()}, {0.5f, Color::Yellow()}, {1, Color::Clear()}};
    system->sizeOverLifetime.keys = {{0, 1}, {1, 0}};
    auto* renderer = system->gameObject()->AddComponent<ParticleSystemRenderer>();
    for (auto _ : state) {
        system->Simulate(1 / 60.0f);
        // Nothing is drawn here. The call for the bounds is what this benchmark adds to the step.
        benchmark::DoNotOptimize(renderer->GetBounds());
    }
    state.SetItemsProcessed(state.iterations() * kParticles);
}
BENCHMARK(BM_ParticlesStepAndMesh);
}  // namespace
