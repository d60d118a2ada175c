/*
 * Times frames, references, class tests, copies, events and bullet scripts of the engine, several
 * of them next to a hand-written counterpart with the same number of objects. The scene is shared
 * by the whole program, so benchmarks that create objects in it begin with FrameLoop::Reset, or
 * leftovers would add to their time. The plain types carry unused bytes, which brings them nearer
 * to the size of real objects.
 */
#include <benchmark/benchmark.h>

#include "bulletscript/Bullet.h"
#include "engine/scene/FrameLoop.h"

// Each engine mechanism beside the plain code that it stands for.
namespace {

struct Counter : Component {
    int count = 0;
    void EachFrame() override { ++count; }
};
CLASS(Counter, Component);

// Has no EachFrame of its own, so in a frame it is only company for Counter, and in TemplateCopied
// its fields are what has to be copied.
struct Still : Component {
    int a = 1;
    float b = 2;
    Vector3 c;
    std::string text = "text";
    Ref<Component> other;
};
CLASS(Still, Component, a, b, c, text, other);
struct Other : Component {};
CLASS(Other, Component);

// With rest an object is larger than a cache line of 64 bytes, so each call reaches for memory of
// its own.
struct PlainCounter {
    virtual ~PlainCounter() = default;
    virtual void EachFrame() { ++count; }
    int count = 0;
    char rest[100];
};

void FrameOf10000Callbacks(benchmark::State& state) {
    FrameLoop::Reset();
    for (int i = 0; i < 10000; ++i) {
        GameObject* object = GameObject::Create();
        object->AddComponent<Counter>();
        // Makes 40000 components without a callback beside the 10000 that have one.
        for (int j = 0; j < 4; ++j) object->AddComponent<Still>();
    }
    for (auto _ : state) FrameLoop::RunFrame();
    // Leaves no 10000 objects behind for the frames of later benchmarks.
    FrameLoop::Reset();
}
BENCHMARK(FrameOf10000Callbacks)->Unit(benchmark::kMicrosecond);

void Plain10000VirtualCalls(benchmark::State& state) {
    std::vector<std::unique_ptr<PlainCounter>> counters;
    std::vector<std::unique_ptr<char[]>> between;
    for (int i = 0; i < 10000; ++i) {
        counters.push_back(std::make_unique<PlainCounter>());
        // Blocks of 1000 bytes between the counters keep them apart in memory. Packed closely,
        // they would be read ahead by the processor and look cheaper than objects in a real heap.
        between.push_back(std::make_unique<char[]>(1000));
    }
    for (auto _ : state)
        for (auto& counter : counters) counter->EachFrame();
}
BENCHMARK(Plain10000VirtualCalls)->Unit(benchmark::kMicrosecond);

void ReferencesTested(benchmark::State& state) {
    FrameLoop::Reset();
    std::vector<Ref<GameObject>> references;
    for (int i = 0; i < 1000; ++i) references.push_back(GameObject::Create());
    for (auto _ : state) {
        int alive = 0;
        for (auto& reference : references) alive += static_cast<bool>(reference);
        benchmark::DoNotOptimize(alive);
    }
    state.SetItemsProcessed(state.iterations() * 1000);
}
BENCHMARK(ReferencesTested);

void PlainPointersTested(benchmark::State& state) {
    // The address only has to be something other than null, as it is compared and never followed.
    std::vector<GameObject*> pointers(1000, reinterpret_cast<GameObject*>(&state));
    for (auto _ : state) {
        int alive = 0;
        for (GameObject*& pointer : pointers) {
            // Makes the compiler assume that the pointer may have changed. Without it the whole
            // sum could be worked out in advance as 1000.
            benchmark::DoNotOptimize(pointer);
            alive += pointer != nullptr;
        }
        benchmark::DoNotOptimize(alive);
    }
    state.SetItemsProcessed(state.iterations() * 1000);
}
BENCHMARK(PlainPointersTested);

void ClassAsked(benchmark::State& state) {
    FrameLoop::Reset();
    Object* still = GameObject::Create()->AddComponent<Still>();
    for (auto _ : state) {
        // Hides from the compiler which object this is, so the question has to be answered at run
        // time. The answer is no, since a Still is not a Counter.
        benchmark::DoNotOptimize(still);
        benchmark::DoNotOptimize(As<Counter>(still));
    }
}
BENCHMARK(ClassAsked);

// Many copies at once, since stopping the clock takes time as well.
constexpr int kCopies = 100;

// A template of six components, and the same objects made by their copy constructors.
void TemplateCopied(benchmark::State& state) {
    FrameLoop::Reset();
    GameObject* original = GameObject::Create("Original");
    original->SetActive(false);
    // Five of these and the transform make the six components.
    for (int i = 0; i < 5; ++i) original->AddComponent<Still>();
    std::array<GameObject*, kCopies> copies;
    // Each pass counts as 100 iterations, so the reported time is that of one copy.
    while (state.KeepRunningBatch(kCopies)) {
        for (GameObject*& copy : copies) copy = GameObject::Instantiate(original);
        state.PauseTiming();
        // Copies are removed with the clock stopped, so they neither count nor pile up from pass
        // to pass.
        for (GameObject* copy : copies) copy->DestroyNow();
        FrameLoop::RunFrame();
        state.ResumeTiming();
    }
}
BENCHMARK(TemplateCopied);

struct PlainPart {
    virtual ~PlainPart() = default;
    // Virtual, because PlainObject knows its parts only by this base class. A derived part would
    // have to override it, or only its base would be copied.
    virtual std::unique_ptr<PlainPart> Copy() const { return std::make_unique<PlainPart>(*this); }
    int a = 1;
    float b = 2;
    Vector3 c;
    std::string text = "text";
    void* other = nullptr;
    char rest[80];
};
struct PlainObject {
    std::string name = "Original", tag;
    std::vector<std::unique_ptr<PlainPart>> parts;
    PlainObject() = default;
    // Written by hand, as a vector of unique_ptr cannot be copied: each part is duplicated, and
    // the new object owns its own.
    PlainObject(const PlainObject& original) : name(original.name), tag(original.tag) {
        parts.reserve(original.parts.size());
        for (auto& part : original.parts) parts.push_back(part->Copy());
    }
};

void PlainCopied(benchmark::State& state) {
    PlainObject original;
    // As many parts as the template above has components.
    for (int i = 0; i < 6; ++i) original.parts.push_back(std::make_unique<PlainPart>());
    std::array<std::unique_ptr<PlainObject>, kCopies> copies;
    while (state.KeepRunningBatch(kCopies)) {
        for (auto& copy : copies) copy = std::make_unique<PlainObject>(original);
        benchmark::DoNotOptimize(copies);
        state.PauseTiming();
        // Lets go of the copies while the clock stands. Otherwise the next pass would destroy them
        // inside the timing, when it assigns over them.
        copies = {};
        state.ResumeTiming();
    }
}
BENCHMARK(PlainCopied);

struct Listener : Component {
    int heard = 0;
    void Hear(int value) { heard += value; }
};
CLASS(Listener, Component);

void EventWithFourHandlers(benchmark::State& state) {
    FrameLoop::Reset();
    Event<void(int)> event;
    // Each handler belongs to a listener of its own, so one call of the event reaches four
    // objects.
    for (int i = 0; i < 4; ++i) event.Add<&Listener::Hear>(GameObject::Create()->AddComponent<Listener>());
    for (auto _ : state) event(1);
}
BENCHMARK(EventWithFourHandlers);

using namespace Orvik::BulletScript;

struct Scripted : Bullet {
    Routine Top() override {
        while (true) {
            Direction += 1;
            co_await Wait(1);
        }
    }
};
void Scripted5000Bullets(benchmark::State& state) {
    std::vector<Ref<Bullet>> bullets(5000);
    for (auto& bullet : bullets) {
        bullet = New<Scripted>();
        bullet->Initialize();
    }
    for (auto _ : state)
        for (auto& bullet : bullets) bullet->DoTick();
}
BENCHMARK(Scripted5000Bullets)->Unit(benchmark::kMicrosecond);

// Does by hand what Scripted leaves to its coroutine: state and wait hold the place at which the
// script goes on.
struct HandWritten {
    int state = 0, wait = 0;
    float direction = 0, speed = 1;
    Vector2 velocity, position;
    char rest[200];
    void DoTick() {
        // wait is the number of ticks still to be skipped. Wait(1) becomes 0 here, so the
        // direction changes in every tick.
        if (wait > 0) {
            --wait;
        } else if (state == 0) {
            direction += 1;
            wait = 0;
        }
        // The factor turns degrees into radians, so 90 becomes about 1.5708.
        float radians = direction * 0.017453292f;
        velocity = Vector2(std::cos(radians), std::sin(radians)) * speed;
        position += velocity / 60.0f;
    }
};
void HandWritten5000Bullets(benchmark::State& state) {
    std::vector<std::unique_ptr<HandWritten>> bullets(5000);
    for (auto& bullet : bullets) bullet = std::make_unique<HandWritten>();
    for (auto _ : state)
        for (auto& bullet : bullets) bullet->DoTick();
}
BENCHMARK(HandWritten5000Bullets)->Unit(benchmark::kMicrosecond);

}  // namespace
