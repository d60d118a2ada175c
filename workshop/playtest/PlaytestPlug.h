#pragma once
#include "engine/math/Random.h"
#include "playtest/PlaytestOrder.h"
#include "playtest/PlaytestSight.h"

class RoomHandler;

// Says when the program ends: at once, as if somebody had pulled the plug, or by the menu, as half of the seeds do it.
class PlaytestPlug {
public:
    explicit PlaytestPlug(const PlaytestOrder& order) : m_order(order), m_random(order.seed) {}

    // Once a frame.
    bool IsPulled(const PlaytestSight& sight);
    bool GoesByMenu() const { return (m_order.isContinued ? m_order.seed / 2 : m_order.seed) % 2 != 0; }
    // Likewise from then on; true when all has been pressed and answered.
    bool GoThroughMenu();

private:
    PlaytestOrder m_order;
    RandomGenerator m_random;
    Ref<RoomHandler> m_room;  // where the hero was last
    int m_rooms = 0;
    int m_frame = -1;  // of the end, once it is known
    int m_framesInMenu = 0;
    bool m_hasAnswered = false;
};
