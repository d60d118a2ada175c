#pragma once
#include "engine/math/Random.h"

// How long frames last while steps are fixed: always the same, or each a length of its own.
class Cadence {
public:
    explicit Cadence(int rate = 60) : m_frame(1.0f / static_cast<float>(rate)) {}
    // As on a busy phone: mostly 7 to 28 ms, and now and then a hitch. One seed always gives the same.
    static Cadence Uneven(int seed);

    // From the next frame on.
    static void Use(const Cadence& cadence);
    // For Time: the length of the frame that begins, in seconds.
    static float BeginFrame();

private:
    float m_frame;  // 0 if they differ
    RandomGenerator m_chance{0};
};
