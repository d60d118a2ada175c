#pragma once
#include "engine/math/Random.h"
#include "playtest/PlaytestOrder.h"
#include "playtest/PlaytestSight.h"

class RoomHandler;

// Says when the program ends at once, as if somebody had pulled the plug.
class PlaytestPlug {
public:
    explicit PlaytestPlug(const PlaytestOrder& order) : m_order(order), m_random(order.seed) {}

    // Once a frame.
    bool IsPulled(const PlaytestSight& sight);

private:
    PlaytestOrder m_order;
    RandomGenerator m_random;
    Ref<RoomHandler> m_room;  // where the hero was last
    int m_frame = -1;         // of the end, once it is known
};
