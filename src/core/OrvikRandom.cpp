/*
 * Draws the run's random numbers from a stream kept apart from the engine's Random. The float, int
 * and GUID draws all go through GenerationRandomValue, which advances the stream and tells
 * OnDrawn. The GetTemp functions go round the stream, either with a borrowed state of Random or
 * with a new generator from the clock.
 */
#include "core/OrvikRandom.h"

#include "engine/math/Mathf.h"
#include "engine/scene/WorldStatic.h"

namespace {
std::optional<RandomGenerator> s_generationRandom;
bool s_isCount = false;
WORLD_STATIC(s_generationRandom);
WORLD_STATIC(s_isCount);

// The flag adds as 0 or 1, so nothing is counted outside BeginCount and EndCount.
void Count(int& draws) { draws += s_isCount; }

template <class T>
T DrawWithSeed(int seed, T min, T max) {
    RandomGenerator saved = Random::Save();
    Random::Seed(seed);
    T value = Random::Range(min, max);
    Random::Restore(saved);
    return value;
}
}  // namespace

namespace OrvikRandom {
int OrvikRandomSeed = 0;
bool IgnoreGenerationDifferentiator = true;
int ValueCount = 0, IntCount = 0, FloatCount = 0;
Event<void(float value)> OnDrawn;
Event<void()> OnSeeded;

std::optional<RandomGenerator>& GeneratorRandom() { return s_generationRandom; }
bool IsInitialized() { return s_generationRandom.has_value(); }

void InitializeRandom() { s_generationRandom = RandomGenerator::FromClock(); }

void InitializeWithSeed(int seed) {
    // Listeners run before anything changes and still find the former seed in OrvikRandomSeed.
    OnSeeded();
    OrvikRandomSeed = seed;
    // Another seed than that of Random, or both would draw the same numbers.
    s_generationRandom = RandomGenerator(~seed);
    InitEngineRandomSeed(seed, true);
}

// Reseeds only Random; the run's stream goes on where it was.
void InitEngineRandomSeed(int seed, bool isInit) {
    if (!isInit) Log::Message("设置引擎随机种子：{0}", seed);
    Random::Seed(seed);
}

float GenerationRandomValue() {
    Count(ValueCount);
    constexpr float kBelowOne = 0x1.fffffep-1f;  // what is closer to 1 would be rounded up to it
    // Such a draw is counted, but OnDrawn isn't told of it.
    if (!s_generationRandom) return std::min(Random::Value(), kBelowOne);
    float value = std::min(float(s_generationRandom->NextDouble()), kBelowOne);
    OnDrawn(value);
    return value;
}

float GenerationRandomRange(float min, float max) {
    Count(FloatCount);
    return min + GenerationRandomValue() * (max - min);
}

// One call raises both IntCount and ValueCount and, with a stream, tells OnDrawn twice: 0 first,
// then the value. For 0 to 16, a value of 0.99 gives 15.84 and so 15.
int GenerationRandomRange(int min, int max) {
    Count(IntCount);
    OnDrawn(0);
    return min + Mathf::FloorToInt(GenerationRandomValue() * float(max - min));
}

// Takes 32 int draws, one for each x, so it moves the stream on by 32.
std::string GenerationRandomGUID() {
    std::string guid = "xxxxxxxx-xxxx-xxxx-xxxx-xxxxxxxxxxxx";
    for (char& character : guid) {
        if (character == 'x') character = "0123456789abcdef"[GenerationRandomRange(0, 16)];
    }
    return guid;
}

int GetTempEngineRandomValue(int tempRandomSeed, int min, int max) { return DrawWithSeed(tempRandomSeed, min, max); }
float GetTempEngineRandomValue(int tempRandomSeed, float min, float max) {
    return DrawWithSeed(tempRandomSeed, min, max);
}

int GetTempRandomValue(int min, int max) { return RandomGenerator::FromClock().Next(min, max); }
float GetTempRandomValue(float min, float max) {
    return float(min + RandomGenerator::FromClock().NextDouble() * (max - min));
}

void BeginCount() {
    ValueCount = IntCount = FloatCount = 0;
    s_isCount = true;
}

// Also wipes the results, so read the counts before calling this.
void EndCount() {
    ValueCount = IntCount = FloatCount = 0;
    s_isCount = false;
}
}  // namespace OrvikRandom
