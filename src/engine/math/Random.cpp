/*
 * Draws random numbers by adding a constant to a 64-bit state and scrambling the sum. The
 * functions of Random share one generator, made at first use. After RepeatFrom, FromClock starts
 * from the stored seed and a count, so runs repeat when generators are made in the same order.
 */
#include "engine/math/Random.h"

#include <chrono>
#include <optional>

namespace {
std::optional<int> s_repeatedSeed;
// Makes generators of the same moment differ.
uint64_t s_generatorCount = 0;

RandomGenerator& Shared() {
    static RandomGenerator s_shared = RandomGenerator::FromClock();
    return s_shared;
}

// 24 bits over their largest value, so that 1 can come out too.
double Fraction() { return static_cast<double>(Shared().NextBits() >> 40) / 0xffffff; }
}  // namespace

RandomGenerator RandomGenerator::FromClock() {
    RandomGenerator generator(s_repeatedSeed.value_or(0));
    if (!s_repeatedSeed) generator.m_state = std::chrono::system_clock::now().time_since_epoch().count();
    // The count lands above the 32 bits of a seed, so generators of one seed start apart.
    generator.m_state ^= ++s_generatorCount << 48;
    return generator;
}

uint64_t RandomGenerator::NextBits() {
    uint64_t bits = m_state += 0x9e3779b97f4a7c15;
    bits = (bits ^ bits >> 30) * 0xbf58476d1ce4e5b9;
    bits = (bits ^ bits >> 27) * 0x94d049bb133111eb;
    return bits ^ bits >> 31;
}

double RandomGenerator::NextDouble() { return static_cast<double>(NextBits() >> 11) * 0x1p-53; }

int RandomGenerator::Next(int min, int max) {
    uint64_t bits = NextBits() >> 32;
    // Tested after the draw, so an empty range uses up a number too.
    if (max <= min) return min;
    uint64_t span = static_cast<uint64_t>(static_cast<int64_t>(max) - min);
    // Scales 32 bits to the span: 0x80000000 with a span of 6 gives 3.
    return static_cast<int>(min + static_cast<int64_t>(bits * span >> 32));
}

namespace Random {
void RepeatFrom(int seed) {
    s_repeatedSeed = seed;
    Seed(seed);
    // Must follow Seed, which may create the shared generator and raise the count.
    s_generatorCount = 1;  // the shared one, which may be older
}

void Seed(int seed) { Shared() = RandomGenerator(seed); }
RandomGenerator Save() { return Shared(); }
void Restore(const RandomGenerator& state) { Shared() = state; }

float Value() { return static_cast<float>(Fraction()); }
int Range(int min, int max) { return Shared().Next(min, max); }
float Range(float min, float max) { return static_cast<float>(min + (static_cast<double>(max) - min) * Fraction()); }

Vector2 InsideUnitCircle() {
    Vector2 p;
    // Redraws points from the square's corners, so the count of numbers used varies.
    do {
        p.x = Range(-1.0f, 1.0f);
        p.y = Range(-1.0f, 1.0f);
    } while (p.SqrMagnitude() > 1);
    return p;
}

Vector3 InsideUnitSphere() {
    Vector3 p;
    do {
        p.x = Range(-1.0f, 1.0f);
        p.y = Range(-1.0f, 1.0f);
        p.z = Range(-1.0f, 1.0f);
    } while (p.SqrMagnitude() > 1);
    return p;
}
}  // namespace Random
