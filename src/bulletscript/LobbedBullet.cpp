/*
 * Moves a bullet to its goal in a fixed number of ticks. TakeOff must come before FlyUntil, which
 * can be called in stages because m_flown is kept.
 */
#include "bulletscript/LobbedBullet.h"

#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"

namespace Orvik::BulletScript {

void LobbedBullet::TakeOff() {
    constexpr int kLandingTicks = 5;  // in which walls stop it again
    if (Projectile) Projectile->IgnoreTileCollisionsFor((m_flightTime - kLandingTicks) / 60.0f);
    ManualControl = true;
    const Vector2 way = m_goalPos - Position;
    Direction = Vector2Extensions::ToAngle(way);
    // Units a second: a way of 10 in 120 ticks gives 5.
    Speed = way.Magnitude() / (m_flightTime / 60.0f);
    m_track = Position;
}

Routine LobbedBullet::FlyUntil(int tick) {
    for (; m_flown < tick; ++m_flown) {
        m_track += OrvikMathCollege::DegreesToVector(Direction, Speed / 60);
        // The height is added to the shown place only, never to the track.
        Position = m_track + Vector2(0, m_height * Mathf::Sin(Mathf::PI * m_flown / m_flightTime));
        co_await Wait(1);
    }
}

}  // namespace Orvik::BulletScript
