#pragma once
#include "bulletscript/Bullet.h"

namespace Orvik::BulletScript {

// Flies in a high arc, and lands after a number of ticks.
class LobbedBullet : public Bullet {
public:
    LobbedBullet(std::string bankName, Vector2 goalPos, int flightTime, float height = 5)
        : Bullet(std::move(bankName)), m_goalPos(goalPos), m_flightTime(flightTime), m_height(height) {}

protected:
    void TakeOff();
    Routine FlyUntil(int tick);

    Vector2 m_goalPos;
    int m_flightTime;

private:
    float m_height;
    Vector2 m_track;  // on the ground below it
    int m_flown = 0;
};

}  // namespace Orvik::BulletScript
