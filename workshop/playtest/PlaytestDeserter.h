#pragma once
#include "engine/Core.h"
#include "engine/math/Random.h"

class RoomHandler;
struct PlaytestSight;

// Is taken out of each fight once: by a rope, by a death from which something saves him, by a wrong button, by a hand.
// He has to come back, and to win what has begun anew.
class PlaytestDeserter {
public:
    explicit PlaytestDeserter(int seed) : m_random(seed), m_way(static_cast<size_t>(seed)) {}

    // Once a frame.
    void Leave(const PlaytestSight& sight);
    // Before he goes on to the next floor: which fights he hasn't won after all.
    void TellFloor();

private:
    RandomGenerator m_random;
    size_t m_way;    // which comes next
    int m_time = 0;  // the frame in which he leaves
    bool m_isLeaving = false;
    Ref<RoomHandler> m_room;  // where he fights
    std::vector<Ref<RoomHandler>> m_left;
};
