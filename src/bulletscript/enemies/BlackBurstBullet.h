#pragma once
#include "bulletscript/Bullet.h"

namespace Orvik::BulletScript {

// A big black bullet that bursts. What comes out of it is black only when its owner was jammed.
class BlackBurstBullet : public Bullet {
public:
    BlackBurstBullet(std::string bankName, const Script& pattern);

protected:
    void FireOut(float direction, float speed, Ref<Bullet> bullet = New<Bullet>());

private:
    bool m_isBlackPhantom;
};

}  // namespace Orvik::BulletScript
