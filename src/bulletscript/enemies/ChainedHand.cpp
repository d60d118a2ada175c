/*
 * Moves a hand and the links that join it to its script. The hand decides at each collision
 * whether to fly on, and the links place themselves between shoulder and hand every tick. Once
 * they no longer follow, they swing one after another from the hand back to the shoulder, then run
 * Finish.
 */
#include "bulletscript/enemies/ChainedHand.h"

#include "actors/AIBulletBank.h"
#include "actors/GameActor.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "engine/math/Mathf.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "world/breakables/MajorBreakable.h"
#include "world/breakables/MinorBreakable.h"

namespace Orvik::BulletScript {

void ChainedHand::BeginFlight() {
    if (!Projectile) return;
    // The projectile must survive its hits, so that OnCollision can decide what stops it.
    Projectile->BulletScriptSettings.surviveRigidbodyCollisions = true;
    Projectile->BulletScriptSettings.surviveTileCollisions = true;
    Projectile->specRigidbody()->OnCollision.Add<&ChainedHand::OnCollision>(this);
}

void ChainedHand::StopListening() {
    if (Projectile) Projectile->specRigidbody()->OnCollision.Remove<&ChainedHand::OnCollision>(this);
}

void ChainedHand::OnBulletDestruction(DestroyType, SpeculativeRigidbody*, bool) {
    StopListening();
    m_hasStopped = true;
    m_parentScript = nullptr;
}

bool ChainedHand::IsStoppedBy(const CollisionData& collision) {
    const SpeculativeRigidbody* other = collision.OtherRigidbody;
    if (!other) return collision.collisionType == CollisionData::CollisionType::TileMap;
    // Comes before the actor test, so an actor whose body prevents piercing stops the hand too.
    if (other->GetComponent<MajorBreakable>() || other->PreventPiercing) return true;
    return !other->GetComponent<GameActor>() && !other->GetComponent<MinorBreakable>();
}

void ChainedHand::OnCollision(CollisionData* collision) {
    SpeculativeRigidbody* body = Projectile->specRigidbody();
    if (!IsStoppedBy(*collision)) {
        PhysicsEngine::PostSliceVelocity = body->Velocity;
        return;
    }
    Speed = 0;
    Position = body->UnitCenter() + PhysicsEngine::PixelToUnit(collision->NewPixelsToMove);
    m_hasStopped = true;
    PhysicsEngine::PostSliceVelocity = Vector2::Zero();
    StopListening();
}

bool ChainLink::IsFollowing() const {
    return !m_parentScript->IsEnded() && !m_handBullet->HasStopped() && BulletBank();
}

Routine ChainLink::Top() {
    constexpr int kWaveStart = 15;
    ManualControl = true;
    while (IsFollowing()) {
        Vector2 shoulder = Shoulder();
        // Link 0 sits on the shoulder, link 10 halfway, and link 19 at 95 percent, just short of
        // the hand.
        Position = shoulder + (m_handBullet->Position - shoulder) * m_index / NumArmBullets;
        co_await Wait(1);
    }
    if (m_parentScript->IsEnded()) co_return Vanish();
    // Makes the wave run: link 0 waits 15 ticks, link 14 waits 1, and link 19 skips the first 4
    // ticks of its swing. Each link is done 45 - m_index ticks after it stops following, and the
    // waits in Finish build on that.
    const int delay = kWaveStart - m_index;
    if (delay >= 1) co_await Wait(delay);
    co_await Wiggle(std::max(0, -delay));
    co_await Finish();
}

Routine ChainLink::Wiggle(int firstTick) {
    constexpr float WiggleMagnitude = 0.4f, kHalfPeriod = 10;
    constexpr int WiggleTime = 30;
    const Vector2 rest = Position;
    const float fromShoulder = Mathf::Lerp(WiggleMagnitude / 2, WiggleMagnitude, m_index * 0.125f);
    const float fromHand = Mathf::Lerp(WiggleMagnitude / 2, WiggleMagnitude, (NumArmBullets - 1 - m_index) / 3.0f);
    for (int i = firstTick; i < WiggleTime; ++i) {
        // Full strength up to tick 20, half at 25 and almost none at the end, so the link settles
        // where it rested.
        float magnitude = Mathf::Lerp(std::min(fromShoulder, fromHand), 0, i / kHalfPeriod - 2);
        // The 0.5 starts the swing in its middle: side is 0 at tick 0, greatest at 5, and at the
        // opposite end at 15.
        float side = Mathf::SmoothStep(-magnitude, magnitude, Mathf::PingPong(i / kHalfPeriod + 0.5f, 1));
        Position = rest + OrvikMathCollege::DegreesToVector(Direction - 90, side);
        co_await Wait(1);
    }
}

}  // namespace Orvik::BulletScript
