/*
 * Times the engine's drawing against a bare loop over as many quads, and then a whole frame on an
 * offscreen display. AddCamera and AddSprites fill the scene through GameObject, which is why the
 * benchmarks that use them call FrameLoop::Reset first. Scenes, meshes and buffers are made before
 * the timed loops, so that a round pays for drawing alone.
 */
#include <benchmark/benchmark.h>

#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/Graphics.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/gfx/RecordingDevice.h"
#include "engine/math/Random.h"
#include "engine/scene/FrameLoop.h"

namespace {
constexpr int kSprites = 800;

// Depth runs from -8 to 8, which is 12 to 28 units from the camera that AddCamera puts at z = -20.
Vector3 RandomPlace() { return {Random::Range(-14.0f, 14.0f), Random::Range(-8.0f, 8.0f), Random::Range(-8.0f, 8.0f)}; }

Camera* AddCamera() {
    auto* camera = GameObject::Create("Camera")->AddComponent<Camera>();
    camera->transform()->SetPosition({0, 0, -20});
    camera->orthographicSize = 8.5f;
    return camera;
}

// Every sprite has a mesh of its own, a unit square around its place, while all of them share one
// material.
void AddSprites(Material* material) {
    for (int i = 0; i < kSprites; ++i) {
        auto* renderer = GameObject::Create("Sprite")->AddComponent<MeshRenderer>();
        renderer->transform()->SetPosition(RandomPlace());
        renderer->sharedMaterials = {material};
        renderer->mesh = New<Mesh>();
        renderer->mesh->SetRectangle({-0.5f, -0.5f, 1, 1}, {0, 0, 1, 1}, Color::White());
    }
}

// Everything between the objects and the graphics driver: visibility, order, vertices, calls.
void BM_SpritesOfOneCamera(benchmark::State& state) {
    FrameLoop::Reset();
    RecordingDevice device;
    Camera* camera = AddCamera();
    Ref<Material> material = New<Material>(Shader::Find("Engine/Sprite"));
    AddSprites(material);
    for (auto _ : state) {
        // Without this the record of calls would grow from round to round.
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
        // Corners and uvs are listed in the same order, since the loop below pairs them by index.
        quad = {{{-0.5f, -0.5f}, {0.5f, -0.5f}, {-0.5f, 0.5f}, {0.5f, 0.5f}}, {{0, 0}, {1, 0}, {0, 1}, {1, 1}}, {}};
        quad.place = Matrix4::TRS(RandomPlace(), {}, Vector3::One());
    }
    std::vector<const Quad*> order(kSprites);
    std::vector<Vertex> vertices(kSprites * 4);
    for (auto _ : state) {
        // The list is filled anew in each round, so that every sort starts from the same random
        // order and not from a list that is already sorted.
        for (int i = 0; i < kSprites; ++i) order[i] = &quads[i];
        // Element (2, 3) is the z of the translation. The larger z comes first, so quads are
        // written from the farthest to the nearest.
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

// A frame as the game draws it, rasterised by software: the sprites on a floor of tiles in a small picture, 20 lights
// in a smaller one, and both together on a screen of 1280 by 720.
void BM_WholeFrame(benchmark::State& state) {
    FrameLoop::Reset();
    Display::Open({.kind = DisplayKind::Offscreen, .width = 1280, .height = 720});
    Camera* camera = AddCamera();
    Ref<RenderTarget> world = New<RenderTarget>(480, 270, 24), light = New<RenderTarget>(240, 135);
    camera->target = world;
    AddSprites(New<Material>(Shader::Find("Engine/Sprite")));
    auto* floor = GameObject::Create("Floor")->AddComponent<MeshRenderer>();
    floor->sharedMaterials = {New<Material>(Shader::Find("Engine/Sprite"))};
    floor->mesh = New<Mesh>();
    std::vector<Vector3> corners;
    std::vector<int> triangles;
    // Tiles run from -30 to 29 across and from -20 to 19 upwards, at z = 10 behind all sprites.
    // Each has four corners of its own: tile 61 stands at (-29, -19) and owns the corners 244 to
    // 247.
    for (int i = 0; i < 60 * 40; ++i) {
        Vector3 corner(static_cast<float>(i % 60 - 30), static_cast<float>(i / 60 - 20), 10);
        for (int index : {0, 1, 2, 2, 1, 3}) triangles.push_back(i * 4 + index);
        // The order of the offsets has to fit the indices above: 1 and 2 are the ends of the
        // diagonal that both triangles share.
        for (Vector3 offset : {Vector3(0, 0), Vector3(1, 0), Vector3(0, 1), Vector3(1, 1)})
            corners.push_back(corner + offset);
    }
    floor->mesh->SetVertices(corners);
    floor->mesh->SetTriangles(triangles);
    Ref<Material> lamp = New<Material>(Shader::Find("Orvik/Internal/GBuffer_LightRenderer_Fast"));
    Ref<Material> together = New<Material>(Shader::Find("Orvik/CameraEffects/Pixelator_VignetteFade"));
    together->SetTexture("_GBuffer", light);
    for (auto _ : state) {
        camera->Render();
        // Starts from black again, so that no round builds on the light of the one before.
        Graphics::Fill(light, Color::Black());
        for (int i = 0; i < 20; ++i) {
            lamp->SetVector("_LightPos", {static_cast<float>(i) - 10, 0, 0, 0});
            Graphics::Copy(light, light, lamp);
        }
        Graphics::Copy(world, RenderTarget::Screen(), together);
        benchmark::DoNotOptimize(RenderTarget::Screen()->Pixels().data());
    }
    // The display is shared by the whole program, so it is closed again for the benchmarks that
    // come after.
    FrameLoop::Reset();
    Display::Close();
}
BENCHMARK(BM_WholeFrame)->Unit(benchmark::kMillisecond)->UseRealTime();
}  // namespace
