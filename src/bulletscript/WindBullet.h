#pragma once
#include "bulletscript/Bullet.h"

namespace Orvik::BulletScript {

// Is carried off by a wind, the faster the longer it flies.
class WindBullet : public Bullet {
public:
    explicit WindBullet(Vector2 wind) : Bullet("burst"), m_wind(wind) {}
    Routine Top() override;

private:
    Vector2 m_wind;
};

}  // namespace Orvik::BulletScript
