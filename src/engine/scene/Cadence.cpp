/*
 * Gives a frame its length: a fixed one where m_frame is positive, else one drawn from the
 * generator that Uneven has seeded, with a rare long hitch.
 */
#include "engine/scene/Cadence.h"

static Cadence s_current;

Cadence Cadence::Uneven(int seed) {
    Cadence cadence;
    cadence.m_frame = 0;
    cadence.m_chance = RandomGenerator(seed);
    return cadence;
}

void Cadence::Use(const Cadence& cadence) { s_current = cadence; }

float Cadence::BeginFrame() {
    constexpr double kShortest = 0.007, kLongest = 0.028, kHitch = 0.08, kChanceOfHitch = 0.005;
    if (s_current.m_frame > 0) return s_current.m_frame;
    RandomGenerator& chance = s_current.m_chance;
    const bool isHitch = chance.NextDouble() < kChanceOfHitch;
    // A draw of 0.5 gives 0.007 + 0.021 * 0.5 = 0.0175.
    return static_cast<float>(isHitch ? kHitch : kShortest + (kLongest - kShortest) * chance.NextDouble());
}
