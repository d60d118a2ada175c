/*
 * Steers a bullet by hand for 300 ticks, under a wind that grows to nine times m_wind at tick 270.
 */
#include "bulletscript/WindBullet.h"

namespace Orvik::BulletScript {

Routine WindBullet::Top() {
    constexpr int kLifetime = 300;
    ManualControl = true;
    for (int i = 0; i < kLifetime; ++i) {
        UpdateVelocity();
        Velocity += m_wind * std::min(9.0f, static_cast<float>(i) / 30);
        UpdatePosition();
        co_await Wait(1);
    }
    Vanish();
}

}  // namespace Orvik::BulletScript
