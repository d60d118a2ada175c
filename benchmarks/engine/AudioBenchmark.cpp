/*
 * Times the mixing of one frame of sound for 48 voices against the bare sums, and the posting of
 * events against one lookup in a map. The mixer gets its voices once and then fills the same
 * buffer in each round, left and right values in turn. Posting goes through the shared Audio and
 * needs a GameObject, so that benchmark resets the scene first.
 */
#include <benchmark/benchmark.h>

#include "engine/audio/Audio.h"
#include "engine/audio/AudioEvent.h"
#include "engine/audio/Mixer.h"
#include "engine/scene/FrameLoop.h"

namespace {
constexpr size_t kVoices = 48, kFrames = Mixer::kRate / 60;

std::shared_ptr<AudioSamples> MakeSamples() {
    auto samples = std::make_shared<AudioSamples>(22050, std::vector<int16_t>(22050));
    // The cast keeps the low 16 bits, which scatters the values over the whole range: 5 * 7919 =
    // 39595 becomes -25941.
    for (size_t i = 0; i < samples->values.size(); ++i) samples->values[i] = static_cast<int16_t>(i * 7919);
    return samples;
}

// A frame's worth of sound from as many voices as ever sound at once.
void BM_MixFrame(benchmark::State& state) {
    Mixer mixer;
    std::vector<Voice> voices;
    // The voices loop, so none of them falls silent however many rounds are run.
    for (uint32_t id = 1; id <= kVoices; ++id)
        voices.push_back(
            {.id = id, .source = MakeSamples(), .isLoop = true, .speed = 1.1f, .left = 0.1f, .right = 0.1f});
    mixer.SetVoices(voices);
    std::vector<float> sound(2 * kFrames);
    for (auto _ : state) {
        mixer.Mix(sound);
        benchmark::DoNotOptimize(sound.data());
    }
}
BENCHMARK(BM_MixFrame);

// The same sums without pitch, fades and limits.
void BM_AddFrame(benchmark::State& state) {
    auto samples = MakeSamples();
    std::vector<float> sound(2 * kFrames);
    for (auto _ : state) {
        for (size_t voice = 0; voice < kVoices; ++voice) {
            for (size_t i = 0; i < kFrames; ++i) {
                // Each voice starts one sample after the one before. Dividing by 32768 brings the
                // values into the range from -1 to just below 1.
                float value = static_cast<float>(samples->values[voice + i]) / 32768;
                sound[2 * i] += value * 0.1f;
                sound[2 * i + 1] += value * 0.1f;
            }
        }
        benchmark::DoNotOptimize(sound.data());
    }
}
BENCHMARK(BM_AddFrame);

// Shots beside 40 sounds that go on; each post ends the oldest of its kind.
void BM_PostEvent(benchmark::State& state) {
    FrameLoop::Reset();
    auto list = New<AudioEventList>();
    auto event = New<AudioEvent>();
    event->Name = "Play_WPN_gun_shot_01";
    list->Events = {event};
    Audio::AddEvents(*list);
    GameObject* gun = GameObject::Create("Gun");
    for (auto _ : state) {
        for (int i = 0; i < 40; ++i) Audio::Post("Play_WPN_gun_shot_01", gun);
        // The frame between the rounds is not timed, so the result holds the 40 posts alone.
        state.PauseTiming();
        FrameLoop::RunFrame();
        state.ResumeTiming();
    }
    state.SetItemsProcessed(state.iterations() * 40);
}
BENCHMARK(BM_PostEvent);

void BM_FindNameInMap(benchmark::State& state) {
    std::unordered_map<std::string, int> names = {{"play_wpn_gun_shot_01", 1}};
    // Each round also builds a std::string from the literal, as this map can only be asked with
    // its key type.
    for (auto _ : state) benchmark::DoNotOptimize(names.find("play_wpn_gun_shot_01"));
    state.SetItemsProcessed(state.iterations());
}
BENCHMARK(BM_FindNameInMap);
}  // namespace
