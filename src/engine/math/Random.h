#pragma once
#include <cstdint>

#include "engine/math/Vector.h"

// A stream of numbers of its own. One seed gives the same numbers on every machine.
class RandomGenerator {
public:
    explicit RandomGenerator(int seed) : m_state(static_cast<uint32_t>(seed)) {}
    // Differs from all others, and from run to run unless Random::RepeatFrom was called.
    static RandomGenerator FromClock();

    uint64_t NextBits();
    // 0 to 1, without 1.
    double NextDouble();
    // min to max, without max; min when max isn't above it.
    int Next(int min, int max);

private:
    uint64_t m_state;
};

// The generator that the whole game shares, for everything that needs no stream of its own.
namespace Random {
void Seed(int seed);
// Seeds this generator and all that FromClock makes from now on.
void RepeatFrom(int seed);
// What a saved state holds is restored whole: the numbers go on as they did after the save.
RandomGenerator Save();
void Restore(const RandomGenerator& state);

// 0 to 1, both possible.
float Value();
// min to max, without max; min when max isn't above it.
int Range(int min, int max);
// min to max, both possible.
float Range(float min, float max);
// A point in the circle or ball of radius 1 about zero, all equally likely.
Vector2 InsideUnitCircle();
Vector3 InsideUnitSphere();
}  // namespace Random
