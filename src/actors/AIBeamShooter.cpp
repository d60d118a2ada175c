/*
 * Fires one continuous beam from a point on an ellipse and keeps it turned to an angle that
 * callers may change while it fires. Starting raises a flag, poses the animator and launches the
 * FireBeam coroutine, which creates the beam and feeds it origin and direction until the flag
 * drops or the beam is gone. Stopping lowers the flag and frees the pose; the coroutine then ends
 * the attack when it next resumes. The late update places the beam again, and damage that leaves
 * nothing destroys it without a fade.
 */
#include "actors/AIBeamShooter.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "bosses/common/BodyPartController.h"
#include "combat/beams/BasicBeamController.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "engine/math/Mathf.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"

CLASS(AIBeamShooter, OrvikBehaviour, shootAnim, specifyAnimator, chargeVfx, beamProjectile, beamModule,
      TurnDuringDissipation, PreventBeamContinuation, beamTransform, firingEllipseCenter, firingEllipseA,
      firingEllipseB, eyeballFudgeAngle, heightOffset, northAngleTolerance, northRampHeight, otherRampHeight,
      MaxBeamLength, IgnoreAiActorPlayerChecks);

constexpr float kNorth = 90;

void AIBeamShooter::WhenStarted() {
    if (healthHaver()) healthHaver()->OnDamaged.Add<&AIBeamShooter::HandleDamaged>(this);
    if (specifyAnimator) m_bodyPart = specifyAnimator->GetComponent<BodyPartController>();
}

void AIBeamShooter::WhenDestroyed() {
    // The beam is an object of its own and would not end with this component, so it is told to
    // cease here.
    if (m_laserBeam) m_laserBeam->CeaseAttack();
    OrvikBehaviour::WhenDestroyed();
}

AIAnimator* AIBeamShooter::CurrentAiAnimator() const { return specifyAnimator ? specifyAnimator.Get() : aiAnimator(); }

// --- Where it comes from ---

Vector2 AIBeamShooter::LaserFiringCenter() const { return Vector2(beamTransform->Position()) + firingEllipseCenter; }

Vector2 AIBeamShooter::GetTrueLaserOrigin() const {
    if (firingEllipseA == 0 || firingEllipseB == 0) return LaserFiringCenter();
    // 1 when the laser points sideways, 0 when it points straight up or down: angle 0 gives |90 -
    // 0| / 90 = 1 and no fudge, 45 gives 0.5 and half of eyeballFudgeAngle, 90 and -90 give 0 and
    // the whole of it.
    float sideways = std::abs(kNorth - std::abs(Mathf::DeltaAngle(0, m_laserAngle))) / kNorth;
    float fudge = Mathf::Lerp(eyeballFudgeAngle, 0, sideways);
    return OrvikMathCollege::GetEllipsePoint(LaserFiringCenter(), firingEllipseA, firingEllipseB, m_laserAngle + fudge);
}

float AIBeamShooter::RampHeight() const {
    // The comparison is strict: with the default tolerance of 90, an angle of 1 counts as north
    // and 0 does not.
    bool isNorth = std::abs(Mathf::DeltaAngle(m_laserAngle, kNorth)) < northAngleTolerance;
    return isNorth ? northRampHeight : otherRampHeight;
}

// --- Firing ---

void AIBeamShooter::SetLaserAngle(float angle) {
    m_laserAngle = angle;
    if (m_firingLaser && CurrentAiAnimator()) CurrentAiAnimator()->SetFacingDirection(angle);
}

void AIBeamShooter::StartFiringLaser(float laserAngle) {
    // Raised before SetLaserAngle, which turns the animator only while firing; otherwise the first
    // angle would not reach it.
    m_firingLaser = true;
    SetLaserAngle(laserAngle);
    if (m_bodyPart) m_bodyPart->OverrideFacingDirection = true;
    if (!shootAnim.empty() && CurrentAiAnimator()) {
        CurrentAiAnimator()->LockFacingDirection = true;
        CurrentAiAnimator()->PlayUntilCancelled(shootAnim, true);
    }
    chargeVfx.DestroyAll();
    // One of the two has to be set: without beamProjectile the module is used unchecked.
    Projectile* beam = beamProjectile ? beamProjectile.Get() : beamModule->GetCurrentProjectile();
    StartRoutine(FireBeam(beam));
}

void AIBeamShooter::StopFiringLaser() {
    m_firingLaser = false;
    if (m_bodyPart) m_bodyPart->OverrideFacingDirection = false;
    if (shootAnim.empty() || !CurrentAiAnimator()) return;
    CurrentAiAnimator()->LockFacingDirection = false;
    CurrentAiAnimator()->EndAnimationIf(shootAnim);
}

void AIBeamShooter::CreateBeam(const Projectile& prefab) {
    GameObject* object = GameObject::Instantiate(prefab.gameObject());
    const AIActor* enemy = aiActor();
    m_laserBeam = object->GetComponent<BasicBeamController>();
    m_laserBeam->Owner = gameActor();
    m_laserBeam->HitsPlayers =
        prefab.collidesWithPlayer || (!IgnoreAiActorPlayerChecks && enemy && enemy->CanTargetPlayers());
    m_laserBeam->HitsEnemies = prefab.collidesWithEnemies || (enemy && enemy->CanTargetEnemies());
    m_laserBeam->HeightOffset = heightOffset;
    m_laserBeam->RampHeightOffset = RampHeight();
    m_laserBeam->ContinueBeamArtToWall = !PreventBeamContinuation;
}

Routine AIBeamShooter::FireBeam(Ref<Projectile> prefab) {
    CreateBeam(*prefab);
    while (m_laserBeam && m_firingLaser) {
        m_laserBeam->Origin = GetTrueLaserOrigin();
        m_laserBeam->Direction = OrvikMathCollege::DegreesToVector(m_laserAngle, 10);
        m_laserBeam->RampHeightOffset = RampHeight();
        // While the time scale is zero the loop waits here and leaves origin and direction alone.
        co_await NextFrame();
        while (Time::TimeScale() == 0) co_await NextFrame();
    }
    if (m_laserBeam) m_laserBeam->CeaseAttack();
    if (TurnDuringDissipation && m_laserBeam) {
        m_laserBeam->SelfUpdate = false;
        for (; m_laserBeam; co_await NextFrame()) m_laserBeam->Origin = GetTrueLaserOrigin();
    }
    // Without TurnDuringDissipation this comes right after CeaseAttack, so the fading beam is let
    // go and EachFrameLate no longer moves it.
    m_laserBeam = nullptr;
}

void AIBeamShooter::EachFrame() {
    const auto* player = As<PlayerController>(gameActor());
    if (player && player->IsRemotePlayer() && m_laserBeam && GameNetPortal::IsMultiplayerMode())
        m_laserBeam->Origin = GetTrueLaserOrigin();
}

void AIBeamShooter::EachFrameLate() {
    if (!m_laserBeam) {
        // The beam went away while the flag was still up, so the facing lock and the animation are
        // released here.
        if (m_firingLaser) StopFiringLaser();
        return;
    }
    if (m_firingLaser || m_laserBeam->State == BasicBeamController::BeamState::Dissipating)
        m_laserBeam->LateUpdatePosition(GetTrueLaserOrigin());
    if (MaxBeamLength <= 0) return;
    m_laserBeam->projectile()->baseData.range = MaxBeamLength;
    m_laserBeam->ShowImpactOnMaxDistanceEnd = true;
}

void AIBeamShooter::HandleDamaged(float resultValue, float, CoreDamageTypes, DamageCategory, Vector2) {
    if (resultValue > 0) return;
    if (m_firingLaser) {
        chargeVfx.DestroyAll();
        StopFiringLaser();
    }
    if (m_laserBeam) m_laserBeam->DestroyBeam();
    // Cleared so that FireBeam leaves its loop and skips CeaseAttack on a beam already destroyed.
    m_laserBeam = nullptr;
}
