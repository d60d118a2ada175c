/*
 * Compares 500 animated sprites in the engine with the same kind of work done by hand. The first
 * benchmark runs whole frames into a recording device, which also yields the number of graphics
 * calls; the second advances, sorts and writes the vertices from plain arrays, as a lower bound.
 * Both use the same collection and clip, and both report sprites per second, so their results can
 * be set side by side.
 */
#include <benchmark/benchmark.h>

#include "core/TimeInvariantBehaviour.h"
#include "engine/content/Resources.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/RecordingDevice.h"
#include "engine/math/Random.h"
#include "engine/scene/FrameLoop.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimation.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "render/spkSpriteCollectionData.h"

namespace {
constexpr int kSprites = 500;

Vector2 RandomPlace() { return {Random::Range(-14.0f, 14.0f), Random::Range(-8.0f, 8.0f)}; }

void AddWalker(spkSpriteCollectionData* collection, spkSpriteAnimation* library) {
    GameObject* object = GameObject::Create("Walker");
    object->transform()->SetPosition(RandomPlace());
    spkSprite::AddComponent(object, collection, 0)->UpdateZDepth();
    auto* animator = object->AddComponent<spkSpriteAnimator>();
    animator->library = library;
    // Random starting times keep the walkers out of step, so their changes of picture spread over
    // the frames.
    animator->PlayFrom("move_front_right", Random::Range(0.01f, 0.5f));
}

// A whole frame with sprites that all play a clip of twelve pictures a second, up to the graphics driver.
void BM_AnimatedSprites(benchmark::State& state) {
    FrameLoop::Reset();
    Time::UseFixedSteps(true);
    // Declared before the scene is filled and destroyed after the last Reset, so it outlives the
    // objects whose calls it records.
    RecordingDevice device;
    GameObject::Create("Clock")->AddComponent<EarlyUpdater>();
    auto* camera = GameObject::Create("Camera")->AddComponent<Camera>();
    camera->transform()->SetPosition({0, 0, -20});
    camera->orthographicSize = 8.5f;
    auto* collection = Resources::Load<spkSpriteCollectionData>("Enemies/Wick");
    auto* library = Resources::Load<spkSpriteAnimation>("Enemies/Wick");
    for (int i = 0; i < kSprites; ++i) AddWalker(collection, library);
    // One frame goes untimed, so that work done only for the first frame stays out of the result.
    FrameLoop::RunFrame();
    for (auto _ : state) {
        // Without this the list would grow with every iteration, and the counter below would give
        // the sum instead of the last frame's calls.
        device.calls.clear();
        FrameLoop::RunFrame();
    }
    state.counters["calls"] = static_cast<double>(device.calls.size());
    state.SetItemsProcessed(state.iterations() * kSprites);
    FrameLoop::Reset();
}
BENCHMARK(BM_AnimatedSprites)->Unit(benchmark::kMicrosecond);

// The least that could do: the pictures of one list, chosen by the time and written in the order of their depth.
void BM_PlainAnimatedSprites(benchmark::State& state) {
    struct Walker {
        Vector2 place;
        float time;
    };
    const auto* collection = Resources::Load<spkSpriteCollectionData>("Enemies/Wick");
    const spkSpriteAnimationClip* clip =
        Resources::Load<spkSpriteAnimation>("Enemies/Wick")->GetClipByName("move_front_right");
    std::vector<Walker> walkers(kSprites);
    for (Walker& walker : walkers) walker = {RandomPlace(), Random::Range(0.0f, 6.0f)};
    std::vector<const Walker*> order(kSprites);
    std::vector<Vertex> vertices(kSprites * 4);
    for (auto _ : state) {
        for (int i = 0; i < kSprites; ++i) {
            // Twelve pictures a second at sixty frames a second are 12 / 60 = 0.2 pictures a
            // frame.
            walkers[i].time += 0.2f;
            // Refilled each time, so the sort starts from the unsorted order and not from its own
            // last result.
            order[i] = &walkers[i];
        }
        // Higher sprites are written first, so that lower ones cover them.
        std::ranges::sort(order, [](const Walker* a, const Walker* b) { return a->place.y > b->place.y; });
        Vertex* vertex = vertices.data();
        for (const Walker* walker : order) {
            // The whole part of the time picks the picture, and the remainder makes the clip loop:
            // with four frames, 6.2 gives 6 and so frame 2.
            const spkSpriteAnimationFrame& frame = clip->frames[static_cast<int>(walker->time) % clip->frames.size()];
            const spkSpriteDefinition& picture = collection->spriteDefinitions[frame.spriteId];
            // The other three corners are read as the values that follow position0 in memory, so
            // the order of those members matters.
            const Vector3* corner = &picture.position0;
            for (int i = 0; i < 4; ++i)
                *vertex++ = {Vector3(walker->place) + corner[i], {255, 255, 255}, picture.uvs[i]};
        }
        benchmark::DoNotOptimize(vertices.data());
    }
    state.SetItemsProcessed(state.iterations() * kSprites);
}
BENCHMARK(BM_PlainAnimatedSprites)->Unit(benchmark::kMicrosecond);
}  // namespace
