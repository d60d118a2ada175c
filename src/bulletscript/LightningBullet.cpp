/*
 * Grows a bolt as a chain: each piece fires the next one with a count lower by one, and vanishes
 * on its own later.
 */
#include "bulletscript/LightningBullet.h"

#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "engine/math/Random.h"
#include "physics/PhysicsEngine.h"

using OrvikMathCollege::DegreesToVector;

namespace Orvik::BulletScript {

Routine LightningBullet::Top() {
    co_await Wait(2);
    if (m_maxRemainingBullets > 0) Grow();
    co_await Wait(30);
    Vanish(true);
}

void LightningBullet::Grow() {
    constexpr float Dist = 0.8f, RandomOffset = 0.3f, TurnChance = 0.2f, TurnAngle = 30;
    // A piece right after a turn may turn back at once; otherwise the bolt must run on until the
    // count is 4.
    const bool mayTurn = m_timeSinceLastTurn == 1 || m_timeSinceLastTurn >= 4;
    if (mayTurn && Random::Value() < TurnChance) {
        m_timeSinceLastTurn = 0;
        m_sign = -m_sign;
    }
    const float leg = m_direction + m_sign * TurnAngle;
    // Steps on from the place without jitter, so that the random shifts don't add up along the
    // bolt.
    const Vector2 next = m_truePosition.value_or(Position) + DegreesToVector(leg, Dist);
    const Vector2 point = next + DegreesToVector(leg + 90, Random::Range(-RandomOffset, RandomOffset));
    if (IsPointInTile(point)) return;
    auto piece = New<LightningBullet>(m_direction, m_sign, m_maxRemainingBullets - 1, m_timeSinceLastTurn + 1, next);
    Fire(Offset::OverridePosition(point), piece);
    SpeculativeRigidbody* body = piece->Projectile ? piece->Projectile->specRigidbody() : nullptr;
    // The test above looks at a point only; this one takes the whole body of the piece.
    if (body && PhysicsEngine::Instance()->OverlapCast(body, nullptr, true, false)) piece->Projectile->DieInAir();
}

}  // namespace Orvik::BulletScript
