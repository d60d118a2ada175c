/*
 * Bullets of a shape start together at the centre and turn 3 degrees a tick around it while their
 * offsets grow, then fly off as one. What holds them together is the script's aimDirection, which
 * each bullet reads once when it is grown. So a shape is fired first, and AimWhileGrowing is
 * awaited right after.
 */
#include "bulletscript/enemies/SpinningShapes.h"

#include "core/Vector2Extensions.h"

namespace Orvik::BulletScript {

static constexpr float kSpeed = 10;

void SpinningShape::FireExpandingLine(Vector2 start, Vector2 end, int numBullets) {
    for (int i = 0; i < numBullets; ++i)
        Fire(New<ExpandingBullet>(this, start + (end - start) * SubdivideRange(0, 1, numBullets, i)));
}

Routine SpinningShape::AimWhileGrowing() {
    constexpr float kNear = 4.5f;
    aimDirection = AimDirection();
    co_await Wait(GrowTime);
    if (Vector2::Distance(Position, BulletManager->PlayerPosition()) > kNear) aimDirection = GetAimDirection(1, kSpeed);
}

Routine ExpandingBullet::Top() {
    constexpr float kTurn = 3;
    constexpr int kGrowTime = SpinningShape::GrowTime, kFlightTime = 300;
    ManualControl = true;
    Vector2 center = Position;
    for (int i = 0; i < kGrowTime; ++i) {
        Position = center + Rotate(m_offset * SubdivideRange(0, 1, kGrowTime, i), kTurn * i);
        co_await Wait(1);
    }
    Direction = m_parent->aimDirection;
    Speed = kSpeed;
    UpdateVelocity();
    for (int i = 0; i < kFlightTime; ++i) {
        center += Velocity / 60;
        ChangeOffset(i);
        // The angle counts on from the growth: its last step was 3 * 14 = 42 degrees, and the
        // flight begins at 45.
        Position = center + Rotate(m_offset, kTurn * (i + kGrowTime));
        co_await Wait(1);
    }
    Vanish();
}

}  // namespace Orvik::BulletScript
