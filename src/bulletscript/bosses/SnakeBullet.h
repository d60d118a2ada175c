#pragma once
#include "bulletscript/Bullet.h"

namespace Orvik::BulletScript {

// One link of a snake: it starts late and winds along. A homing one turns towards its target for a while.
class SnakeBullet : public Bullet {
public:
    SnakeBullet(std::string bankName, int delay, Vector2 target, bool shouldHome)
        : Bullet(std::move(bankName)), m_delay(delay), m_target(target), m_shouldHome(shouldHome) {}
    Routine Top() override;

private:
    int m_delay;
    Vector2 m_target;
    bool m_shouldHome;
};

}  // namespace Orvik::BulletScript
