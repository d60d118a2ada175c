#pragma once
#include "bulletscript/Bullet.h"

namespace Orvik::BulletScript {

// A piece of a bolt, which grows by another one every two ticks until it meets a wall or is as long as it may be.
class LightningBullet : public Bullet {
public:
    // The bolt keeps its direction, in degrees, and turns now to the one side and now to the other. A sign of 1 is the
    // left side.
    LightningBullet(float direction, float sign, int maxRemainingBullets, int timeSinceLastTurn,
                    std::optional<Vector2> truePosition = {})
        : m_direction(direction),
          m_sign(sign),
          m_maxRemainingBullets(maxRemainingBullets),
          m_timeSinceLastTurn(timeSinceLastTurn),
          m_truePosition(truePosition) {}

    Routine Top() override;

private:
    void Grow();

    float m_direction;
    float m_sign;
    int m_maxRemainingBullets;
    int m_timeSinceLastTurn;                // in pieces
    std::optional<Vector2> m_truePosition;  // without the jitter
};

}  // namespace Orvik::BulletScript
