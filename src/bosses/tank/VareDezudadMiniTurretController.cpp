/*
 * Runs a turret through a cycle of pause, readiness and salvo, and turns it either to the player
 * or to the middle of its field. EachFrame counts the timers down and makes at most one change of
 * state per frame; MayFire is asked both before a salvo and during it. The field turns with the
 * tank, since FieldStart adds the tank's facing anew on each call, and both MayFire and
 * TryGetAimAngle build on it.
 */
#include "bosses/tank/VareDezudadMiniTurretController.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"

CLASS(VareDezudadMiniTurretController, BodyPartController, ShootPoint, BulletName, FireTime, ShotCooldown, MinCooldown,
      MaxCooldown, StartAngle, SweepAngle);

void VareDezudadMiniTurretController::WhenStarted() {
    BodyPartController::WhenStarted();
    aimMode = AimMode::Away;
}

void VareDezudadMiniTurretController::Rest() {
    m_state = State::Cooldown;
    // Drawn anew for each pause, so that turrets with the same settings drift out of step.
    m_cooldown = Random::Range(MinCooldown, MaxCooldown);
}

// A tank that faces down, at -90, with a StartAngle of 0 gives -90 + 90 = 0, which is to the right
// on screen. Without a body or its animator the facing counts as 0.
float VareDezudadMiniTurretController::FieldStart() const {
    constexpr float kLeftSide = 90;
    return StartAngle + (m_body && m_body->aiAnimator() ? m_body->aiAnimator()->FacingDirection() : 0) + kLeftSide;
}

bool VareDezudadMiniTurretController::MayFire() const {
    if (aimMode == AimMode::Away) return true;
    const SpeculativeRigidbody* target = m_body ? m_body->TargetRigidbody() : nullptr;
    if (!target) return false;
    const float angle = ToAngle(target->GetUnitCenter(ColliderType::HitBox) - Vector2(transform()->Position()));
    return OrvikMathCollege::IsAngleWithinSweepArea(angle, FieldStart(), SweepAngle);
}

void VareDezudadMiniTurretController::EachFrame() {
    BodyPartController::EachFrame();
    const float time = OrvikTime::DeltaTime();
    switch (m_state) {
        case State::Cooldown:
            m_cooldown = std::max(0.0f, m_cooldown - time);
            if (m_cooldown <= 0) m_state = State::Idle;
            break;
        case State::Idle:
            if (!MayFire()) break;
            m_state = State::Firing;
            m_fireTimeRemaining = FireTime;
            // The first shot then falls on the first frame of Firing, with no wait before it.
            m_timeUntilNextShot = 0;
            break;
        case State::Firing:
            m_fireTimeRemaining -= time;
            m_timeUntilNextShot -= time;
            // Checked before the shot, so none leaves on the frame that ends the salvo. With a
            // FireTime of 1, a ShotCooldown of 0.25 and frames of 0.125 seconds, shots fall at
            // 0.125, 0.375, 0.625 and 0.875: four in all.
            if (m_fireTimeRemaining <= 0 || !MayFire()) return Rest();
            if (m_timeUntilNextShot > 0) break;
            Fire();
            m_timeUntilNextShot = ShotCooldown;
            break;
    }
}

// Its shots have the speed of the tank, too.
void VareDezudadMiniTurretController::Fire() const {
    const float angle = aiAnimator() ? aiAnimator()->FacingDirection() : transform()->EulerAngles().z;
    GameObject* shot =
        m_body->bulletBank()->CreateProjectileFromBank(ShootPoint->transform()->Position(), angle, BulletName);
    auto* projectile = shot ? shot->GetComponent<Projectile>() : nullptr;
    if (!projectile) return;
    // At angle 0 and speed 4, from a tank that moves at (0, 3), the shot flies along (4, 3) with
    // speed 5. Direction and speed both come from this sum.
    const Vector2 velocity =
        OrvikMathCollege::DegreesToVector(angle, projectile->baseData.speed) + m_body->specRigidbody()->Velocity;
    projectile->Speed = velocity.Magnitude();
    projectile->SendInDirection(velocity, true);
}

// OverrideAngle goes before either mode. Otherwise Away gives the middle of the field: a start of
// 0 and a sweep of 90 make 45.
bool VareDezudadMiniTurretController::TryGetAimAngle(float& angle) const {
    if (!OverrideAngle && aimMode == AimMode::AtPlayer) return BodyPartController::TryGetAimAngle(angle);
    angle = OverrideAngle.value_or(FieldStart() + SweepAngle / 2);
    return true;
}
