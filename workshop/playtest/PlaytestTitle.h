#pragma once
#include <string>

#include "engine/math/Random.h"

class PlaytestPad;

// Opens in the title what its buttons open, lets something happen meanwhile, and leaves it again; then each button has
// to answer.
class PlaytestTitle {
public:
    explicit PlaytestTitle(int seed) : m_random(seed) {}

    static bool IsShown();
    // One frame of it. False when all has been tried, or something has failed.
    bool Try(PlaytestPad& pad);
    const std::string& Fault() const { return m_fault; }

private:
    void Check();

    RandomGenerator m_random;
    size_t m_thing = 0;
    int m_frame = 0;  // of this one
    std::string m_moment;
    std::string m_fault;
};
