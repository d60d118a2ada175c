#include "bosses/keeper/ZeziduravLaserBehavior.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "bosses/keeper/ZeziduravController.h"
#include "combat/beams/BasicBeamController.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "net/GameNetPortal.h"
#include "net/MonsterStateNbe.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteAnimator.h"

using namespace Vector2Extensions;

CLASS(ZeziduravLaserBehavior, BasicAttackBehavior, trackingType, initialAimOffset, chargeTime, firingTime, maxTurnRate,
      turnRateAcceleration, useDegreeCatchUp, minDegreesForCatchUp, degreeCatchUpSpeed, useUnitCatchUp,
      minUnitForCatchUp, maxUnitForCatchUp, unitCatchUpSpeed, useUnitOvershoot, minUnitForOvershoot, unitOvershootTime,
      unitOvershootSpeed);

void ZeziduravLaserBehavior::Start() {
    BasicAttackBehavior::Start();
    m_zeziduravController = m_aiActor->GetComponent<ZeziduravController>();
}

void ZeziduravLaserBehavior::Upkeep() {
    BasicAttackBehavior::Upkeep();
    if (SpeculativeRigidbody* target = m_aiActor->TargetRigidbody()) m_backupTarget = target;
    if (m_backupTarget) m_targetPosition = m_backupTarget->GetUnitCenter(ColliderType::HitBox);
}

BehaviorResult ZeziduravLaserBehavior::Update() {
    if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
    if (!IsReady()) return BehaviorResult::Continue;
    UseSkill();
    return BehaviorResult::RunContinuous;
}

ContinuousBehaviorResult ZeziduravLaserBehavior::ContinuousUpdate() {
    BasicAttackBehavior::ContinuousUpdate();
    if (m_state == State::PreCharging) {
        if (m_aiActor->spriteAnimator()->Playing()) return ContinuousBehaviorResult::Continue;
        PreCharging();
        m_timer = chargeTime;
        m_state = State::Charging;
        return ContinuousBehaviorResult::Continue;
    }
    m_timer -= m_deltaTime;
    if (m_state == State::Charging) {
        if (m_timer > 0) return ContinuousBehaviorResult::Continue;
        Charging();
        m_timer = firingTime;
        m_state = State::Firing;
        return ContinuousBehaviorResult::Continue;
    }
    if (m_timer <= 0 || !m_zeziduravController->FiringLaser()) return ContinuousBehaviorResult::Finished;
    Firing();
    return ContinuousBehaviorResult::Continue;
}

void ZeziduravLaserBehavior::EndContinuousUpdate() {
    BasicAttackBehavior::EndContinuousUpdate();
    m_zeziduravController->StopFiringLaser();
    m_aiAnimator->LockFacingDirection = false;
    m_aiActor->SuppressTargetSwitch = false;
    m_updateEveryFrame = false;
    UpdateCooldowns();
}

// --- Steps ---

void ZeziduravLaserBehavior::UseSkill() {
    TellPeer<&ZeziduravLaserBehavior::UseSkill>();
    m_aiActor->ClearPath();
    m_zeziduravController->StopFiringTentacles();
    m_zeziduravController->PrechargeFiringLaser();
    m_state = State::PreCharging;
    m_aiActor->SuppressTargetSwitch = true;
    m_updateEveryFrame = true;
}

void ZeziduravLaserBehavior::PreCharging() {
    TellPeer<&ZeziduravLaserBehavior::PreCharging>();
    m_zeziduravController->ChargeFiringLaser(chargeTime);
}

void ZeziduravLaserBehavior::Charging() {
    TellPeer<&ZeziduravLaserBehavior::Charging>();
    m_zeziduravController->StartFiringLaser(m_aiAnimator->FacingDirection());
}

void ZeziduravLaserBehavior::Firing() {
    TellPeer<&ZeziduravLaserBehavior::Firing>();
    const float angle = trackingType == TrackingType::ConstantTurn
                            ? m_zeziduravController->LaserAngle() + maxTurnRate * m_deltaTime
                            : ShareAngle(FollowTarget());
    const BasicBeamController* beam = m_zeziduravController->LaserBeam();
    if (beam && beam->State != BasicBeamController::BeamState::Charging)
        m_zeziduravController->SetLaserAngle(OrvikMathCollege::ClampAngle360(angle));
}

// The further away the target, the fewer degrees the same speed of the beam's point makes.
float ZeziduravLaserBehavior::FollowTarget() {
    const float laserAngle = m_zeziduravController->LaserAngle();
    const Vector2 way = m_targetPosition - m_zeziduravController->LaserFiringCenter();
    const float distance = std::max(way.Magnitude(), 0.01f);
    const float turn = OrvikMathCollege::ClampAngle180(ToAngle(way) - laserAngle);
    const float side = turn > 0 ? 1.0f : turn < 0 ? -1.0f : 0.0f;

    float push = side, maxRate = maxTurnRate;
    if (m_unitOvershootTimer > 0) {
        push = m_unitOvershootFixedDirection;
        maxRate = unitOvershootSpeed;
        m_unitOvershootTimer -= m_deltaTime;
    }
    m_currentUnitTurnRate =
        std::clamp(m_currentUnitTurnRate + push * turnRateAcceleration * m_deltaTime, -maxRate, maxRate);

    float catchUp = 0;
    if (useDegreeCatchUp && std::abs(turn) > minDegreesForCatchUp)
        catchUp = Mathf::InverseLerp(minDegreesForCatchUp, 180, std::abs(turn)) * degreeCatchUpSpeed;
    const float arc = std::abs(distance * turn * Mathf::Deg2Rad);
    if (useUnitCatchUp && arc > minUnitForCatchUp)
        catchUp = std::max(catchUp, Mathf::InverseLerp(minUnitForCatchUp, maxUnitForCatchUp, arc) * unitCatchUpSpeed /
                                        distance * Mathf::Rad2Deg);
    if (useUnitOvershoot && arc < minUnitForOvershoot) {
        m_unitOvershootFixedDirection = m_currentUnitTurnRate > 0 ? 1 : -1;
        m_unitOvershootTimer = unitOvershootTime;
    }
    return laserAngle + (m_currentUnitTurnRate / distance * Mathf::Rad2Deg + catchUp * side) * m_deltaTime;
}

// The host says where the beam is.
float ZeziduravLaserBehavior::ShareAngle(float angle) const {
    if (!GameNetPortal::IsMultiplayerMode()) return angle;
    MonsterStateNbe* state = nullptr;
    MonsterStateNbe::GetMonsterNbe(m_aiActor->NetObjID, state);
    if (GameNetPortal::IsViceClient()) return state ? state->newAngle : 0;
    if (state) state->SyncLaserDataServerRpc(angle);
    return angle;
}
