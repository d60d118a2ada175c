#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBeamShooter.h"
#include "ai/BasicAttackBehavior.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "engine/core/Members.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"

ENUM(ShootBeamBehaviorBeamSelection, All = 0, Random = 1, Specify = 2);
ENUM(ShootBeamBehaviorTrackingType, Follow = 0, ConstantTurn = 1, AccelTurn = 2);
ENUM(ShootBeamBehaviorInitialAimType, FacingDirection = 0, Aim = 1, Absolute = 2, Transform = 3);
ENUM(ShootBeamBehaviorState, Idle = 0, WaitingForTell = 1, Firing = 2, WaitingForPostAnim = 3);

// Fires beams for a while and turns them, after its target or at a rate of their own. Angles are degrees; the speed
// with which a beam follows is that of its point beside the target.
class ShootBeamBehavior : public BasicAttackBehavior {
public:
    using BeamSelection = ShootBeamBehaviorBeamSelection;
    using TrackingType = ShootBeamBehaviorTrackingType;
    using InitialAimType = ShootBeamBehaviorInitialAimType;
    using State = ShootBeamBehaviorState;

    BeamSelection beamSelection = BeamSelection::All;
    Ref<AIBeamShooter> specificBeamShooter;
    float firingTime = 0;
    bool stopWhileFiring = false;
    InitialAimType initialAimType = InitialAimType::FacingDirection;
    float initialAimOffset = 0;
    bool randomInitialAimOffsetSign = false;

    // Beams that end at the target, or so much beyond, and swell and shrink.
    bool restrictBeamLengthToAim = false;
    float beamLengthOFfset = 0;
    float beamLengthSinMagnitude = 0;
    float beamLengthSinPeriod = 0;

    TrackingType trackingType = TrackingType::Follow;
    float maxUnitTurnRate = 0;
    float unitTurnRateAcceleration = 0;
    float minUnitRadius = 5;  // nearer targets count as that far away
    bool useDegreeCatchUp = false;
    float minDegreesForCatchUp = 0;
    float degreeCatchUpSpeed = 0;  // when it points the other way
    bool useUnitCatchUp = false;
    float minUnitForCatchUp = 0;
    float maxUnitForCatchUp = 0;
    float unitCatchUpSpeed = 0;
    bool useUnitOvershoot = false;  // turns on for a moment when it is close
    float minUnitForOvershoot = 0;
    float unitOvershootTime = 0;
    float unitOvershootSpeed = 0;
    float maxDegTurnRate = 0;  // of the other ways to turn
    float degTurnRateAcceleration = 0;

    std::string TellAnimation;
    std::string FireAnimation;
    std::string PostFireAnimation;

    void Start() override {
        BasicAttackBehavior::Start();
        for (AIBeamShooter* shooter : m_aiActor->gameObject()->GetComponents<AIBeamShooter>())
            m_allBeamShooters.emplace_back(shooter);
        if (TellAnimation.empty()) return;
        for (const AIAnimator* animator : {m_aiAnimator.Get(), m_aiAnimator->ChildAnimator.Get()})
            if (animator)
                animator->spriteAnimator()->AnimationEventTriggered.Add<&ShootBeamBehavior::HandleAnimationEvent>(this);
    }

    void Upkeep() override {
        BasicAttackBehavior::Upkeep();
        if (SpeculativeRigidbody* target = m_aiActor->TargetRigidbody()) m_backupTarget = target;
        if (m_backupTarget) m_targetPosition = m_backupTarget->GetUnitCenter(ColliderType::HitBox);
    }

    BehaviorResult Update() override {
        if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
        if (!IsReady()) return BehaviorResult::Continue;
        if (TellAnimation.empty()) {
            Fire();
        } else {
            m_aiAnimator->PlayUntilFinished(TellAnimation, true);
            m_state = State::WaitingForTell;
        }
        m_updateEveryFrame = true;
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        using enum ContinuousBehaviorResult;
        if (m_state == State::WaitingForTell) {
            if (!m_aiAnimator->IsPlaying(TellAnimation)) Fire();
            return Continue;
        }
        if (m_state == State::WaitingForPostAnim)
            return m_aiAnimator->IsPlaying(PostFireAnimation) ? Continue : Finished;
        m_firingTime += m_deltaTime;
        m_timer -= m_deltaTime;
        if (m_timer > 0 && !m_currentBeamShooters.empty() && m_currentBeamShooters[0] &&
            m_currentBeamShooters[0]->IsFiringLaser()) {
            UseSkill();
            return Continue;
        }
        StopLasers();
        if (PostFireAnimation.empty()) return Finished;
        m_state = State::WaitingForPostAnim;
        m_aiAnimator->PlayUntilFinished(PostFireAnimation);
        return Continue;
    }

    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        for (const std::string& animation : {TellAnimation, FireAnimation, PostFireAnimation})
            if (!animation.empty()) m_aiAnimator->EndAnimationIf(animation);
        StopLasers();
        m_state = State::Idle;
        m_aiAnimator->LockFacingDirection = false;
        m_updateEveryFrame = false;
        UpdateCooldowns();
    }

    void OnActorPreDeath() override {
        BasicAttackBehavior::OnActorPreDeath();
        StopLasers();
    }

    // The steps of an attack that the other peer repeats by their names.

    void Fire() {
        TellPeer<&ShootBeamBehavior::Fire>();
        if (!FireAnimation.empty()) {
            m_aiAnimator->EndAnimation();
            m_aiAnimator->PlayUntilFinished(FireAnimation);
        }
        if (stopWhileFiring) m_aiActor->ClearPath();
        ChooseBeams();
        m_currentUnitTurnRate = m_currentDegTurnRate = m_firingTime = 0;
        m_timer = firingTime;
        m_state = State::Firing;
        if (m_currentBeamShooters.empty()) return;
        float facing = m_currentBeamShooters[0]->CurrentAiAnimator()->FacingDirection();
        float offset =
            initialAimOffset * static_cast<float>(randomInitialAimOffsetSign ? OrvikUtility::RandomSign() : 1);
        for (AIBeamShooter* shooter : m_currentBeamShooters) {
            if (restrictBeamLengthToAim && m_aiActor->TargetRigidbody())
                shooter->MaxBeamLength = WayToTarget(*shooter).Magnitude();
            shooter->StartFiringLaser(InitialAngle(*shooter, facing) + offset);
        }
    }

    void UseSkill() {
        TellPeer<&ShootBeamBehavior::UseSkill>();
        std::erase(m_currentBeamShooters, nullptr);
        if (m_currentBeamShooters.empty()) return;
        float turn = TurnRate() * m_aiActor->LocalDeltaTime();
        for (AIBeamShooter* shooter : m_currentBeamShooters) {
            shooter->SetLaserAngle(OrvikMathCollege::ClampAngle360(shooter->LaserAngle() + turn));
            if (!restrictBeamLengthToAim || !m_aiActor->TargetRigidbody()) continue;
            float length = WayToTarget(*shooter).Magnitude() + beamLengthOFfset;
            if (beamLengthSinMagnitude > 0 && beamLengthSinPeriod > 0)
                length += std::sin(m_firingTime / beamLengthSinPeriod * Mathf::PI) * beamLengthSinMagnitude;
            shooter->MaxBeamLength = std::max(length, 0.f);
        }
    }

    void StopLasers() {
        TellPeer<&ShootBeamBehavior::StopLasers>();
        for (AIBeamShooter* shooter : m_currentBeamShooters)
            if (shooter) shooter->StopFiringLaser();
        m_currentBeamShooters.clear();
    }

private:
    void ChooseBeams() {
        m_currentBeamShooters.clear();
        if (beamSelection == BeamSelection::All) m_currentBeamShooters = m_allBeamShooters;
        if (beamSelection == BeamSelection::Random && !m_allBeamShooters.empty())
            m_currentBeamShooters = {OrvikUtility::RandomElement(m_allBeamShooters)};
        if (beamSelection == BeamSelection::Specify) m_currentBeamShooters = {specificBeamShooter};
        std::erase(m_currentBeamShooters, nullptr);
    }

    Vector2 WayToTarget(const AIBeamShooter& shooter) const {
        return m_aiActor->TargetRigidbody()->GetUnitCenter(ColliderType::HitBox) - shooter.LaserFiringCenter();
    }

    float InitialAngle(const AIBeamShooter& shooter, float facing) const {
        switch (initialAimType) {
            case InitialAimType::FacingDirection: return facing;
            case InitialAimType::Aim: return m_aiActor->TargetRigidbody() ? ToAngle(WayToTarget(shooter)) : 0;
            case InitialAimType::Absolute: break;
            case InitialAimType::Transform: return shooter.beamTransform->EulerAngles().z;
        }
        return 0;
    }

    // All beams turn as the first one does.
    float TurnRate() {
        if (trackingType == TrackingType::ConstantTurn) return maxDegTurnRate;
        if (trackingType == TrackingType::Follow) return FollowRate(*m_currentBeamShooters[0]);
        m_currentDegTurnRate =
            Mathf::Clamp(m_currentDegTurnRate + degTurnRateAcceleration * m_aiActor->LocalDeltaTime(), -maxDegTurnRate,
                         maxDegTurnRate);
        return m_currentDegTurnRate;
    }

    float FollowRate(const AIBeamShooter& shooter) {
        Vector2 way = m_targetPosition - shooter.LaserFiringCenter();
        float radius = std::max(minUnitRadius, way.Magnitude());
        float unitsPerDegree = radius * Mathf::Deg2Rad;
        float error = OrvikMathCollege::ClampAngle180(ToAngle(way) - shooter.LaserAngle());
        float side = error < 0 ? -1 : 1;

        float direction = side, limit = maxUnitTurnRate;
        if (m_unitOvershootTimer > 0) {
            direction = m_unitOvershootFixedDirection;
            limit = unitOvershootSpeed;
            m_unitOvershootTimer -= m_aiActor->LocalDeltaTime();
        }
        m_currentUnitTurnRate = Mathf::Clamp(
            m_currentUnitTurnRate + direction * unitTurnRateAcceleration * m_aiActor->LocalDeltaTime(), -limit, limit);

        constexpr float kBehind = 180;
        float degrees = std::abs(error), units = degrees * unitsPerDegree, catchUp = 0;
        if (useDegreeCatchUp && degrees > minDegreesForCatchUp)
            catchUp = Mathf::InverseLerp(minDegreesForCatchUp, kBehind, degrees) * degreeCatchUpSpeed;
        if (useUnitCatchUp && units > minUnitForCatchUp)
            catchUp = std::max(catchUp, Mathf::InverseLerp(minUnitForCatchUp, maxUnitForCatchUp, units) *
                                            unitCatchUpSpeed / unitsPerDegree);
        if (useUnitOvershoot && units < minUnitForOvershoot) {
            m_unitOvershootFixedDirection = m_currentUnitTurnRate > 0 ? 1 : -1;
            m_unitOvershootTimer = unitOvershootTime;
        }
        return m_currentUnitTurnRate / unitsPerDegree + catchUp * side;
    }

    void HandleAnimationEvent(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
        if (m_state == State::WaitingForTell && clip->GetFrame(frame).eventInfo == "fire") Fire();
    }

    State m_state = State::Idle;
    std::vector<Ref<AIBeamShooter>> m_allBeamShooters;
    std::vector<Ref<AIBeamShooter>> m_currentBeamShooters;
    float m_timer = 0;
    float m_firingTime = 0;
    Vector2 m_targetPosition;
    Ref<SpeculativeRigidbody> m_backupTarget;  // the last one that was seen
    float m_currentUnitTurnRate = 0;
    float m_currentDegTurnRate = 0;
    float m_unitOvershootFixedDirection = 1;
    float m_unitOvershootTimer = 0;
};
CLASS(ShootBeamBehavior, BasicAttackBehavior, beamSelection, specificBeamShooter, firingTime, stopWhileFiring,
      initialAimType, initialAimOffset, randomInitialAimOffsetSign, restrictBeamLengthToAim, beamLengthOFfset,
      beamLengthSinMagnitude, beamLengthSinPeriod, trackingType, maxUnitTurnRate, unitTurnRateAcceleration,
      minUnitRadius, useDegreeCatchUp, minDegreesForCatchUp, degreeCatchUpSpeed, useUnitCatchUp, minUnitForCatchUp,
      maxUnitForCatchUp, unitCatchUpSpeed, useUnitOvershoot, minUnitForOvershoot, unitOvershootTime, unitOvershootSpeed,
      maxDegTurnRate, degTurnRateAcceleration, TellAnimation, FireAnimation, PostFireAnimation);
METHODS(ShootBeamBehavior, Fire, UseSkill, StopLasers, EndContinuousUpdate);
