#pragma once
#include "bulletscript/Bullet.h"

namespace Orvik::BulletScript {

// A shape of bullets that grows while it spins, and is then thrown at the player.
class SpinningShape : public Script {
public:
    static constexpr int GrowTime = 15;
    float aimDirection = 0;

protected:
    void FireExpandingLine(Vector2 start, Vector2 end, int numBullets);
    // Aims when the shape begins, and once more ahead of a distant player when it is grown.
    Routine AimWhileGrowing();
};

class ExpandingBullet : public Bullet {
public:
    ExpandingBullet(SpinningShape* parent, Vector2 offset) : m_parent(parent), m_offset(offset) {}
    Routine Top() override;

protected:
    // Before each tick of the flight.
    virtual void ChangeOffset(int tick) {}

    Ref<SpinningShape> m_parent;
    Vector2 m_offset;  // from the centre, when it is grown
};

}  // namespace Orvik::BulletScript
