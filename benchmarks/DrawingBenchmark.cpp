#include <benchmark/benchmark.h>

#include "engine/gfx/Camera.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/gfx/RecordingDevice.h"
#include "engine/math/Random.h"
#include "engine/scene/FrameLoop.h"

namespace {
constexpr int kSprites = 800;

Vector3 RandomPlace() { return {Random::Range(-14.0f, 14.0f), Random::Range(-8.0f, 8.0f), Random::Range(-8.0f, 8.0f)}; }

// Everything between the objects and the graphics driver: visibility, order, vertices, calls.
void BM_SpritesOfOneCamera(benchmark::State& state) {
    FrameLoop::Reset();
    RecordingDevice device;
    auto* camera = GameObject::Create("Camera")->AddComponent<Camera>();
    camera->transform()->SetPosition({0, 0, -20});
    camera->orthographicSize = 8.5f;
    Ref<Material> material = New<Material>(Shader::Find("Engine/Sprite"));
    for (int i = 0; i < kSprites; ++i) {
        auto* renderer = GameObject::Create("Sprite")->AddComponent<MeshRenderer>();
        renderer->transform()->SetPosition(RandomPlace());
        renderer->sharedMaterials = {material};
        renderer->mesh = New<Mesh>();
        renderer->mesh->SetRectangle({-0.5f, -0.5f, 1, 1}, {0, 0, 1, 1}, Color::White());
    }
    for (auto _ : state) {
        device.calls.clear();
        camera->Render();
    }
    state.SetItemsProcessed(state.iterations() * kSprites);
}
BENCHMARK(BM_SpritesOfOneCamera);

// The least that could do: the same quads from one list, sorted by depth alone.
void BM_PlainLoop(benchmark::State& state) {
    struct Quad {
        Vector3 corners[4];
        Vector2 uvs[4];
        Matrix4 place;
    };
    std::vector<Quad> quads(kSprites);
    for (Quad& quad : quads) {
        quad = {{{-0.5f, -0.5f}, {0.5f, -0.5f}, {-0.5f, 0.5f}, {0.5f, 0.5f}}, {{0, 0}, {1, 0}, {0, 1}, {1, 1}}, {}};
        quad.place = Matrix4::TRS(RandomPlace(), {}, Vector3::One());
    }
    std::vector<const Quad*> order(kSprites);
    std::vector<Vertex> vertices(kSprites * 4);
    for (auto _ : state) {
        for (int i = 0; i < kSprites; ++i) order[i] = &quads[i];
        std::ranges::sort(order, [](const Quad* a, const Quad* b) { return a->place(2, 3) > b->place(2, 3); });
        Vertex* vertex = vertices.data();
        for (const Quad* quad : order)
            for (int i = 0; i < 4; ++i)
                *vertex++ = {quad->place.MultiplyPoint(quad->corners[i]), {255, 255, 255}, quad->uvs[i]};
        benchmark::DoNotOptimize(vertices.data());
    }
    state.SetItemsProcessed(state.iterations() * kSprites);
}
BENCHMARK(BM_PlainLoop);
}  // namespace
