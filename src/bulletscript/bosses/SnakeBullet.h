#pragma once
#include "bulletscript/Bullet.h"

namespace Orvik::BulletScript {

// One link of a snake: it starts late and winds along. A homing one turns towards its target for a while.
class SnakeBullet : public Bullet {
public:
    SnakeBullet(std::string bankName, int delay, Vector2 target, bool shouldHome, float magnitude = 0.75f)
        : Bullet(std::move(bankName)),
          m_delay(delay),
          m_target(target),
          m_shouldHome(shouldHome),
          m_magnitude(magnitude) {}
    Routine Top() override;

private:
    int m_delay;
    Vector2 m_target;
    bool m_shouldHome;
    float m_magnitude;  // how far it winds to each side
};

}  // namespace Orvik::BulletScript
