#pragma once
#include "engine/Core.h"

class RoomHandler;

// Nobody stays shut in for ever: a room in which nothing has happened for a while opens, whatever it waits for.
// Belongs to the floor.
class ShutRoomWatch : public Component {
public:
    // By a fight, or by each of its doors.
    static bool IsShut(const RoomHandler& room);

    void EachFrame() override;

private:
    // Whether somebody has come, gone or been hurt since the last time.
    bool HasFightGoneOn(const RoomHandler& room);

    Ref<RoomHandler> m_room;  // that is shut around the player of this device
    float m_stillTime = 0;    // seconds without any change
    int m_enemies = 0;
    float m_leastHealth = 0;  // of all enemies
};
