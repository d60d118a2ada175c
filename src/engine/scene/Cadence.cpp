#include "engine/scene/Cadence.h"

static Cadence s_current;

Cadence Cadence::Uneven(int seed) {
    Cadence cadence;
    cadence.m_frame = 0;
    cadence.m_chance = RandomGenerator(seed);
    return cadence;
}

void Cadence::Use(const Cadence& cadence) { s_current = cadence; }

float Cadence::BeginFrame() { return s_current.Next(); }

float Cadence::Next() {
    constexpr double kShortest = 0.007, kLongest = 0.028, kHitch = 0.08, kChanceOfHitch = 0.005;
    if (m_frame > 0) return m_frame;
    const bool isHitch = m_chance.NextDouble() < kChanceOfHitch;
    return static_cast<float>(isHitch ? kHitch : kShortest + (kLongest - kShortest) * m_chance.NextDouble());
}
