#pragma once
#include <string>

#include "engine/math/Random.h"

struct PlaytestSight;

// Kills the doomed now and then, wherever they are, or once on each floor in a moment of which it says the name. What
// would save them may.
class PlaytestFate {
public:
    // At the next moment in which he can be hurt.
    static void Kill(const PlaytestSight& sight);
    PlaytestFate(const std::string& moment, RandomGenerator random);

    // Throws DataError for a moment that it doesn't know.
    static void CheckMoment(const std::string& moment);

    void BeginFloor();
    void Strike(const PlaytestSight& sight);

private:
    void StrikeAnywhere(const PlaytestSight& sight);
    void StrikeInMoment(const PlaytestSight& sight);

    std::string m_moment;
    RandomGenerator m_random;
    int m_strike = 0;  // the frame in which he shall die
    bool m_isDone = false;
};
