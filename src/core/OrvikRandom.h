#pragma once
#include <iosfwd>
#include <optional>

#include "engine/core/Event.h"
#include "engine/math/Random.h"

// The chance behind everything that shapes a floor. Peers with the same run seed draw the same numbers here, so
// nothing that only one of them does may draw from it.
namespace OrvikRandom {
// The stream of the run; empty before the first InitializeRandom or InitializeWithSeed, when draws come from Random.
// Work that must not advance it copies it before and puts the copy back.
std::optional<RandomGenerator>& GeneratorRandom();
bool IsInitialized();
// The seed last given to InitializeWithSeed.
extern int OrvikRandomSeed;
// While set, floors don't depend on what the player has met before.
extern bool IgnoreGenerationDifferentiator;

// A stream that differs each time, to draw run seeds from.
void InitializeRandom();
// Seeds the stream and Random.
void InitializeWithSeed(int seed);
void InitEngineRandomSeed(int seed, bool isInit);

// 0 to 1, without 1.
float GenerationRandomValue();
float GenerationRandomRange(float min, float max);
// Without max. Coarse for ranges of millions.
int GenerationRandomRange(int min, int max);
// 32 hexadecimal digits in five groups.
std::string GenerationRandomGUID();

// One draw from Random as if it had this seed; its own sequence goes on undisturbed.
int GetTempEngineRandomValue(int tempRandomSeed, int min, int max);
float GetTempEngineRandomValue(int tempRandomSeed, float min, float max);
// One draw that neither disturbs a sequence nor can be repeated.
int GetTempRandomValue(int min, int max);
float GetTempRandomValue(float min, float max);

// Told of each draw from the stream, so that peers can compare how many they made; and of a new seed.
extern Event<void(float value)> OnDrawn;
extern Event<void()> OnSeeded;

// How many draws of each kind were made since BeginCount; to find where two peers part.
extern int ValueCount, IntCount, FloatCount;
void BeginCount();
void EndCount();
}  // namespace OrvikRandom
