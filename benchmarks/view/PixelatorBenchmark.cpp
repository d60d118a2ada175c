/*
 * Runs frames of a loaded test level with 500 outlined sprites and 20 lights against a recording
 * device, and reports the time of a frame and the calls of the last one. Everything is placed
 * around the position of the Pixelator, which the level has to bring along.
 */
#include <benchmark/benchmark.h>

#include "engine/gfx/RecordingDevice.h"
#include "engine/math/Random.h"
#include "engine/scene/FrameLoop.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSprite.h"
#include "render/spkSpriteCollectionData.h"
#include "run/OrvikResources.h"
#include "view/Pixelator.h"
#include "view/lights/AdditionalOrvikLight.h"

// What the main thread does in a frame of a room full of actors and lights, up to the graphics driver. It must stay
// below 1.5 ms and 100 calls.
static void BM_RoomWithActorsAndLights(benchmark::State& state) {
    constexpr int kSprites = 500, kLights = 20;
    FrameLoop::Reset();
    RecordingDevice device;
    GameObject* level = GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    // The level gets a frame before the position of its Pixelator is read and used as the center.
    FrameLoop::RunFrame();
    Vector3 center = Pixelator::Instance()->transform()->Position();
    auto place = [&](GameObject* object) {
        object->transform()->SetPosition(center + Vector3(Random::Range(-14.0f, 14.0f), Random::Range(-8.0f, 7.0f)));
    };
    const char* collections[] = {"Characters/Hero", "Enemies/Wick", "Projectiles/Bullets"};
    for (int i = 0; i < kSprites; ++i) {
        GameObject* object = GameObject::Create("Sprite");
        place(object);
        // The remainders mix three collections with five sprites each, fifteen pairs in all:
        // number 7 gets sprite 2 of the second collection, and is flipped because 7 is odd.
        spkSprite* sprite =
            spkSprite::AddComponent(object, OrvikResources::Load<spkSpriteCollectionData>(collections[i % 3]), i % 5);
        sprite->SetFlipX(i % 2 == 1);
        SpriteOutlineManager::AddOutlineToSprite(sprite, Color::Black());
        sprite->UpdateZDepth();
    }
    for (int i = 0; i < kLights; ++i)
        place(GameObject::Create("Light")->AddComponent<AdditionalOrvikLight>()->gameObject());
    for (int i = 0; i < 3; ++i) FrameLoop::RunFrame();  // until the lights are known
    for (auto _ : state) {
        // Cleared before each frame, so the counter holds one frame's calls and not the sum of
        // all.
        device.calls.clear();
        FrameLoop::RunFrame();
    }
    state.counters["calls"] = static_cast<double>(device.calls.size());
    level->Destroy();
    FrameLoop::Reset();
}
BENCHMARK(BM_RoomWithActorsAndLights)->Unit(benchmark::kMillisecond);
