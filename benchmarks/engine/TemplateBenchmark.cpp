/*
 * Times the reading of 100 templates from a pack, the making of such objects directly in code, and
 * the finding of one that is already loaded. MakePackFile builds the pack in memory, so no disk is
 * involved in its making. ReadTemplate opens that file as a new Pack for each batch, and both ways
 * of making objects clear the scene between batches with the clock stopped.
 */
#include <benchmark/benchmark.h>

#include "engine/content/Pack.h"
#include "engine/content/PackWriter.h"
#include "engine/scene/FrameLoop.h"

namespace {
struct Look {
    float scale = 1;
    int order = 0;
};
RECORD(Look, scale, order);

// The number only makes distinct classes out of the same fields, so that an object can have six
// different components.
template <int Number>
struct Ability : Component {
    int maximum = 10;
    float speed = 7;
    bool isActive = true;
    std::string label = "ability";
    std::vector<float> delays;
    Look look;
    Ref<Component> next;
};
using Ability0 = Ability<0>;
using Ability1 = Ability<1>;
using Ability2 = Ability<2>;
using Ability3 = Ability<3>;
using Ability4 = Ability<4>;
using Ability5 = Ability<5>;
// The text in MakePackFile calls the classes Ability0 to Ability5, so a change of these names has
// to be made there as well.
CLASS(Ability0, Component, maximum, speed, isActive, label, delays, look, next);
CLASS(Ability1, Component, maximum, speed, isActive, label, delays, look, next);
CLASS(Ability2, Component, maximum, speed, isActive, label, delays, look, next);
CLASS(Ability3, Component, maximum, speed, isActive, label, delays, look, next);
CLASS(Ability4, Component, maximum, speed, isActive, label, delays, look, next);
CLASS(Ability5, Component, maximum, speed, isActive, label, delays, look, next);

// Many at once, since stopping the clock takes time as well.
constexpr int kCount = 100;

std::shared_ptr<const PackFile> MakePackFile() {
    std::string text = "components:\n";
    // Doubled braces come out of Format as single ones, and {0} is used twice: for i = 3 the line
    // starts with "Ability3: {maximum: 3".
    for (int i = 0; i < 6; ++i)
        text += Format(
            "  - Ability{0}: {{maximum: {0}, speed: 2.5, label: with a long text, delays: [0.5, 1, 2], look: {{scale: "
            "2}}, "
            "next: .}}\n",
            i);
    PackWriter writer;
    // The entry is written with its ending, while ReadTemplate and FindLoaded ask for "Enemy0" or
    // "Enemy50" without it.
    for (int i = 0; i < kCount; ++i)
        writer.Add(PackWriter::Describe(Format("Enemy{0}.template.yaml", i)), text, "Enemy");
    return std::make_shared<PackFile>(writer.Write());
}

void ReadTemplate(benchmark::State& state) {
    std::shared_ptr<const PackFile> file = MakePackFile();
    std::vector<std::string> names;
    for (int i = 0; i < kCount; ++i) names.push_back(Format("Enemy{0}", i));
    while (state.KeepRunningBatch(kCount)) {
        state.PauseTiming();
        // A pack that was used before could hand out what it has already loaded, so each batch
        // needs a new one. Opening it is not timed.
        Ref<Pack> pack = New<Pack>("benchmark", file);
        state.ResumeTiming();
        for (const std::string& name : names) benchmark::DoNotOptimize(pack->Load<GameObject>(name));
        state.PauseTiming();
        pack->Close(true);
        FrameLoop::Reset();
        state.ResumeTiming();
    }
}
BENCHMARK(ReadTemplate);

template <int Number>
void AddByHand(GameObject* object) {
    auto* ability = object->AddComponent<Ability<Number>>();
    ability->maximum = Number;
    ability->speed = 2.5f;
    ability->label = "with a long text";
    ability->delays = {0.5f, 1, 2};
    ability->look.scale = 2;
    ability->next = object->transform();
}

void MakeByHand(benchmark::State& state) {
    while (state.KeepRunningBatch(kCount)) {
        for (int i = 0; i < kCount; ++i) {
            GameObject* object = GameObject::Create("Enemy");
            // The commas keep the order, so the components are added from 0 to 5 as the text lists
            // them.
            AddByHand<0>(object), AddByHand<1>(object), AddByHand<2>(object);
            AddByHand<3>(object), AddByHand<4>(object), AddByHand<5>(object);
        }
        state.PauseTiming();
        FrameLoop::Reset();
        state.ResumeTiming();
    }
}
BENCHMARK(MakeByHand);

void FindLoaded(benchmark::State& state) {
    Ref<Pack> pack = New<Pack>("benchmark", MakePackFile());
    // Only the first round has to read the template. Spread over all later rounds, its cost hardly
    // shows.
    for (auto _ : state) benchmark::DoNotOptimize(pack->Load<GameObject>("Enemy50"));
    pack->Close(true);
}
BENCHMARK(FindLoaded);
}  // namespace
