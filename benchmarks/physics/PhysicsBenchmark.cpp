#include "../Allocations.h"
#include "core/OrvikMathCollege.h"
#include "engine/math/Random.h"
#include "engine/scene/FrameLoop.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "showroom/BodyShow.h"
#include "showroom/HandMadeRoom.h"

namespace {
constexpr int kRoomSize = 64;

Vector2 RandomPlace() { return {Random::Range(2.0f, kRoomSize - 4.0f), Random::Range(2.0f, kRoomSize - 4.0f)}; }
Vector2 RandomVelocity(float speed) { return OrvikMathCollege::DegreesToVector(Random::Range(0.0f, 360.0f), speed); }

SpeculativeRigidbody* AddBody(Vector2 place, std::vector<Ref<PixelCollider>> colliders) {
    GameObject* object = GameObject::Create("Body");
    object->transform()->SetPosition(place);
    auto* body = object->AddComponent<SpeculativeRigidbody>();
    body->PixelColliders = std::move(colliders);
    body->Initialize();
    return body;
}

// Puts something that will move where there is room for it.
void PlaceFreely(SpeculativeRigidbody* body) {
    while (PhysicsEngine::Instance()->OverlapCast(body)) {
        body->transform()->SetPosition(RandomPlace());
        body->Reinitialize();
    }
}

Ref<PixelCollider> MakeBullet() {
    Ref<PixelCollider> collider = PixelCollider::CreateRectangle(CollisionLayer::Projectile, -4, -4, 0, 0);
    collider->ColliderGenerationMode = PixelColliderGeneration::Circle;
    collider->ManualDiameter = 8;
    return collider;
}

// A walled room with a hundred actors, things that stand around, and a number of bullets. What only stands somewhere
// else on the floor should cost next to nothing. In the game only heroes push, and only tables; actors that push each
// other take several slices a step, one for each two colliders that touch.
void BM_PhysicsStep(benchmark::State& state) {
    FrameLoop::Reset();
    Random::Seed(1);
    HandMadeRoom::Create(kRoomSize, kRoomSize);
    for (int i = 0; i < state.range(1); ++i)
        AddBody(IntVector2(RandomPlace()).ToVector2() + Vector2(0, kRoomSize),
                {PixelCollider::CreateRectangle(CollisionLayer::LowObstacle, 0, 0, 16, 16)});
    for (int i = 0; i < 300; ++i)
        AddBody(IntVector2(RandomPlace()).ToVector2(),
                {PixelCollider::CreateRectangle(CollisionLayer::HighObstacle, 0, 0, 16, 16)});
    for (int i = 0; i < 100; ++i) {
        auto ground = i % 2 ? CollisionLayer::PlayerCollider : CollisionLayer::EnemyCollider;
        auto hitBox = i % 2 ? CollisionLayer::PlayerHitBox : CollisionLayer::EnemyHitBox;
        SpeculativeRigidbody* actor = AddBody(RandomPlace(), {PixelCollider::CreateRectangle(ground, 0, 0, 14, 10),
                                                              PixelCollider::CreateRectangle(hitBox, 0, 0, 14, 20)});
        actor->CanPush = actor->CanBePushed = i < state.range(2);
        actor->gameObject()->AddComponent<BodyShow>()->manner = BodyShow::Manner::Wander;
        PlaceFreely(actor);
    }
    for (int i = 0; i < state.range(0); ++i) {
        SpeculativeRigidbody* bullet = AddBody(RandomPlace(), {MakeBullet()});
        bullet->Velocity = RandomVelocity(10);
        bullet->gameObject()->AddComponent<BodyShow>()->manner = BodyShow::Manner::Bounce;
        PlaceFreely(bullet);
    }
    for (int i = 0; i < 120; ++i) FrameLoop::RunFrame();

    PhysicsEngine* world = PhysicsEngine::Instance();
    Allocations allocations(state);
    for (auto _ : state) world->EachFrameLate();
}
BENCHMARK(BM_PhysicsStep)
    ->ArgNames({"bullets", "elsewhere", "pushers"})
    ->Args({0, 0, 0})
    ->Args({0, 3000, 0})
    ->Args({2000, 0, 0})
    ->Args({2000, 3000, 0})
    ->Args({8000, 0, 0})
    ->Args({0, 0, 100})
    ->Unit(benchmark::kMillisecond);

// The least that could do: positions and velocities in arrays, turned back at the walls.
void BM_PlainArrays(benchmark::State& state) {
    size_t count = state.range(0);
    std::vector<Vector2> positions(count), velocities(count);
    for (size_t i = 0; i < count; ++i) {
        positions[i] = RandomPlace();
        velocities[i] = RandomVelocity(10);
    }
    for (auto _ : state) {
        for (size_t i = 0; i < count; ++i) {
            positions[i] += velocities[i] / 60;
            if (positions[i].x < 1 || positions[i].x > kRoomSize - 1) velocities[i].x = -velocities[i].x;
            if (positions[i].y < 1 || positions[i].y > kRoomSize - 1) velocities[i].y = -velocities[i].y;
        }
        benchmark::DoNotOptimize(positions.data());
        benchmark::ClobberMemory();
    }
}
BENCHMARK(BM_PlainArrays)->Arg(2000)->Arg(8000)->Unit(benchmark::kMillisecond);
}  // namespace
