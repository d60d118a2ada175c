/*
 * Keeps the sticks and the trigger between calls, and draws all choices from one generator seeded
 * by the caller.
 */
#pragma once
#include "engine/math/Random.h"
#include "engine/math/Vector.h"

class PlaytestPad;

// Presses whatever comes to his mind.
class PlaytestChaos {
public:
    explicit PlaytestChaos(int seed) : m_random(seed) {}

    void Play(PlaytestPad& pad);

private:
    Vector2 RandomStick();

    RandomGenerator m_random;
    Vector2 m_walk, m_aim;
    bool m_isFiring = false;
};
