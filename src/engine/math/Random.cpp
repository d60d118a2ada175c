#include "engine/math/Random.h"

#include <chrono>

RandomGenerator RandomGenerator::FromClock() {
    // Generators made at the same moment still differ.
    static uint64_t s_count = 0;
    RandomGenerator generator(0);
    generator.m_state = static_cast<uint64_t>(std::chrono::system_clock::now().time_since_epoch().count());
    generator.m_state ^= ++s_count << 48;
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
    if (max <= min) return min;
    uint64_t span = static_cast<uint64_t>(static_cast<int64_t>(max) - min);
    return static_cast<int>(min + static_cast<int64_t>(bits * span >> 32));
}

namespace {
RandomGenerator s_shared = RandomGenerator::FromClock();

double Fraction() { return static_cast<double>(s_shared.NextBits() >> 40) / 0xffffff; }
}  // namespace

namespace Random {
void Seed(int seed) { s_shared = RandomGenerator(seed); }
RandomGenerator Save() { return s_shared; }
void Restore(const RandomGenerator& state) { s_shared = state; }

float Value() { return static_cast<float>(Fraction()); }
int Range(int min, int max) { return s_shared.Next(min, max); }
float Range(float min, float max) { return static_cast<float>(min + (static_cast<double>(max) - min) * Fraction()); }

Vector2 InsideUnitCircle() {
    Vector2 p;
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
