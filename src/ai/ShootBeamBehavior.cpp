/*
 * Drives one or more beam shooters through an attack: it picks them, fires them at a starting
 * angle, turns them every frame and stops them. The base class calls BeginBeams, MoveBeams and
 * EndBeams, which forward to Fire, UseSkill and StopLasers, the steps told to the other peer.
 * Upkeep keeps the target position fresh for the following mode. One turn rate is worked out from
 * the first chosen beam and applied to all, so the beams keep their angles to each other.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBeamShooter.h"
#include "ai/BeamAttackBehavior.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"

ENUM(ShootBeamBehaviorBeamSelection, All = 0, Random = 1, Specify = 2);
ENUM(ShootBeamBehaviorTrackingType, Follow = 0, ConstantTurn = 1, AccelTurn = 2);
ENUM(ShootBeamBehaviorInitialAimType, FacingDirection = 0, Aim = 1, Absolute = 2, Transform = 3);

// Fires beams for a while and turns them, after its target or at a rate of their own. Angles are degrees; the speed
// with which a beam follows is that of its point beside the target.
class ShootBeamBehavior : public BeamAttackBehavior {
public:
    using BeamSelection = ShootBeamBehaviorBeamSelection;
    using TrackingType = ShootBeamBehaviorTrackingType;
    using InitialAimType = ShootBeamBehaviorInitialAimType;

    BeamSelection beamSelection = BeamSelection::All;
    Ref<AIBeamShooter> specificBeamShooter;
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

    void Start() override {
        BeamAttackBehavior::Start();
        for (AIBeamShooter* shooter : m_aiActor->gameObject()->GetComponents<AIBeamShooter>())
            m_allBeamShooters.emplace_back(shooter);
    }

    void Upkeep() override {
        BeamAttackBehavior::Upkeep();
        // The last target is kept when the actor has none, so a following beam goes on after it
        // instead of losing its aim point.
        if (SpeculativeRigidbody* target = m_aiActor->TargetRigidbody()) m_backupTarget = target;
        if (m_backupTarget) m_targetPosition = m_backupTarget->GetUnitCenter(ColliderType::HitBox);
    }

    // The steps of an attack that the other peer repeats by their names.

    void Fire() {
        TellPeer<&ShootBeamBehavior::Fire>();
        ShowFiring();
        ChooseBeams();
        // Speeds build up from zero in every attack; without this the beam would start with the
        // turn left over from the last one.
        m_currentUnitTurnRate = m_currentDegTurnRate = m_firingTime = 0;
        if (m_currentBeamShooters.empty()) return;
        float facing = m_currentBeamShooters[0]->CurrentAiAnimator()->FacingDirection();
        // The sign is drawn once per call, so all beams are offset to the same side.
        float offset =
            initialAimOffset * static_cast<float>(randomInitialAimOffsetSign ? OrvikUtility::RandomSign() : 1);
        for (AIBeamShooter* shooter : m_currentBeamShooters) {
            // The starting length leaves out the extra length and the swelling, which UseSkill
            // adds from its first run on.
            if (restrictBeamLengthToAim && m_aiActor->TargetRigidbody())
                shooter->MaxBeamLength = WayToTarget(*shooter).Magnitude();
            shooter->StartFiringLaser(InitialAngle(*shooter, facing) + offset);
        }
    }

    void UseSkill() {
        TellPeer<&ShootBeamBehavior::UseSkill>();
        m_firingTime += m_deltaTime;
        // A shooter may have gone since the last frame. TurnRate reads the first entry without a
        // check, so the empty ones must be dropped before it.
        std::erase(m_currentBeamShooters, nullptr);
        if (m_currentBeamShooters.empty()) return;
        float turn = TurnRate() * m_aiActor->LocalDeltaTime();
        for (AIBeamShooter* shooter : m_currentBeamShooters) {
            shooter->SetLaserAngle(OrvikMathCollege::ClampAngle360(shooter->LaserAngle() + turn));
            if (!restrictBeamLengthToAim || !m_aiActor->TargetRigidbody()) continue;
            float length = WayToTarget(*shooter).Magnitude() + beamLengthOFfset;
            // Half a wave lasts beamLengthSinPeriod, a full one twice that. With a period of 2 and
            // a magnitude of 3, the beam is 3 longer after 1 second, unchanged after 2 and 3
            // shorter after 3.
            if (beamLengthSinMagnitude > 0 && beamLengthSinPeriod > 0)
                length += Mathf::Sin(m_firingTime / beamLengthSinPeriod * Mathf::PI) * beamLengthSinMagnitude;
            // A deep swing near a close target could make the length negative, so it ends at zero.
            shooter->MaxBeamLength = std::max(length, 0.f);
        }
    }

    void StopLasers() {
        TellPeer<&ShootBeamBehavior::StopLasers>();
        for (AIBeamShooter* shooter : m_currentBeamShooters)
            if (shooter) shooter->StopFiringLaser();
        m_currentBeamShooters.clear();
    }

protected:
    void BeginBeams() override { Fire(); }
    void MoveBeams() override { UseSkill(); }
    void EndBeams() override { StopLasers(); }
    bool HasBeam() const override {
        // Only the first beam is asked; the others do not keep the attack going.
        return !m_currentBeamShooters.empty() && m_currentBeamShooters[0] && m_currentBeamShooters[0]->IsFiringLaser();
    }

private:
    void ChooseBeams() {
        m_currentBeamShooters.clear();
        if (beamSelection == BeamSelection::All) m_currentBeamShooters = m_allBeamShooters;
        if (beamSelection == BeamSelection::Random && !m_allBeamShooters.empty())
            m_currentBeamShooters = {OrvikUtility::RandomElement(m_allBeamShooters)};
        if (beamSelection == BeamSelection::Specify) m_currentBeamShooters = {specificBeamShooter};
        // An unset specificBeamShooter leaves an empty list here, which Fire and UseSkill take as
        // nothing to do.
        std::erase(m_currentBeamShooters, nullptr);
    }

    Vector2 WayToTarget(const AIBeamShooter& shooter) const {
        return m_aiActor->TargetRigidbody()->GetUnitCenter(ColliderType::HitBox) - shooter.LaserFiringCenter();
    }

    float InitialAngle(const AIBeamShooter& shooter, float facing) const {
        switch (initialAimType) {
            case InitialAimType::FacingDirection: return facing;
            // Without a target the beam starts at angle 0, to which the offset is still added.
            case InitialAimType::Aim: return m_aiActor->TargetRigidbody() ? ToAngle(WayToTarget(shooter)) : 0;
            case InitialAimType::Absolute: break;
            case InitialAimType::Transform: return shooter.beamTransform->EulerAngles().z;
        }
        return 0;
    }

    // All beams turn as the first one does.
    float TurnRate() {
        // The sign counts here: a negative maxDegTurnRate turns the other way. The accelerating
        // mode below uses it as a limit on both sides and takes its direction from the sign of the
        // acceleration.
        if (trackingType == TrackingType::ConstantTurn) return maxDegTurnRate;
        if (trackingType == TrackingType::Follow) return FollowRate(*m_currentBeamShooters[0]);
        // With an acceleration of 30 and a limit of 90, the full rate is reached after 3 seconds.
        m_currentDegTurnRate =
            Mathf::Clamp(m_currentDegTurnRate + degTurnRateAcceleration * m_aiActor->LocalDeltaTime(), -maxDegTurnRate,
                         maxDegTurnRate);
        return m_currentDegTurnRate;
    }

    // Returns degrees per second. The speed is kept in units per second at the target's distance
    // and divided by the length of one degree of arc there, so a beam sweeps past far and near
    // targets at the same pace.
    float FollowRate(const AIBeamShooter& shooter) {
        Vector2 way = m_targetPosition - shooter.LaserFiringCenter();
        float radius = std::max(minUnitRadius, way.Magnitude());
        // At radius 5 a degree is about 0.087 units, so 10 units per second are about 115 degrees
        // per second; at radius 10 they are about 57.
        float unitsPerDegree = radius * Mathf::Deg2Rad;
        float error = OrvikMathCollege::ClampAngle180(ToAngle(way) - shooter.LaserAngle());
        float side = error < 0 ? -1 : 1;

        float direction = side, limit = maxUnitTurnRate;
        // During an overshoot the side of the target is ignored and another speed limit holds.
        // Once the timer runs out, the clamp below cuts the speed back to maxUnitTurnRate at once.
        if (m_unitOvershootTimer > 0) {
            direction = m_unitOvershootFixedDirection;
            limit = unitOvershootSpeed;
            m_unitOvershootTimer -= m_aiActor->LocalDeltaTime();
        }
        // The speed is carried from frame to frame, so a beam that passes its target has to brake
        // first. At 4 units per second with an acceleration of 8, it takes half a second to stand
        // still.
        m_currentUnitTurnRate = Mathf::Clamp(
            m_currentUnitTurnRate + direction * unitTurnRateAcceleration * m_aiActor->LocalDeltaTime(), -limit, limit);

        constexpr float kBehind = 180;
        float degrees = std::abs(error), units = degrees * unitsPerDegree, catchUp = 0;
        // Grows from 0 at the threshold to the full speed at 180 degrees. With a threshold of 30
        // and a speed of 60, an error of 105 is halfway and gives 30 degrees per second.
        if (useDegreeCatchUp && degrees > minDegreesForCatchUp)
            catchUp = Mathf::InverseLerp(minDegreesForCatchUp, kBehind, degrees) * degreeCatchUpSpeed;
        // This one is measured in units, so it is turned into degrees before the two are compared;
        // the larger wins, they do not add up.
        if (useUnitCatchUp && units > minUnitForCatchUp)
            catchUp = std::max(catchUp, Mathf::InverseLerp(minUnitForCatchUp, maxUnitForCatchUp, units) *
                                            unitCatchUpSpeed / unitsPerDegree);
        // Armed again each frame the beam is this close, so the time runs in full only from the
        // last such frame. The new direction takes effect on the next call.
        if (useUnitOvershoot && units < minUnitForOvershoot) {
            m_unitOvershootFixedDirection = m_currentUnitTurnRate > 0 ? 1 : -1;
            m_unitOvershootTimer = unitOvershootTime;
        }
        // The catch-up is added after the clamp and not stored, so it can exceed maxUnitTurnRate
        // and vanishes as soon as the beam is near enough.
        return m_currentUnitTurnRate / unitsPerDegree + catchUp * side;
    }

    std::vector<Ref<AIBeamShooter>> m_allBeamShooters;
    std::vector<Ref<AIBeamShooter>> m_currentBeamShooters;
    float m_firingTime = 0;
    Vector2 m_targetPosition;
    Ref<SpeculativeRigidbody> m_backupTarget;  // the last one that was seen
    float m_currentUnitTurnRate = 0;
    float m_currentDegTurnRate = 0;
    float m_unitOvershootFixedDirection = 1;
    float m_unitOvershootTimer = 0;
};
CLASS(ShootBeamBehavior, BeamAttackBehavior, beamSelection, specificBeamShooter, initialAimType, initialAimOffset,
      randomInitialAimOffsetSign, restrictBeamLengthToAim, beamLengthOFfset, beamLengthSinMagnitude,
      beamLengthSinPeriod, trackingType, maxUnitTurnRate, unitTurnRateAcceleration, minUnitRadius, useDegreeCatchUp,
      minDegreesForCatchUp, degreeCatchUpSpeed, useUnitCatchUp, minUnitForCatchUp, maxUnitForCatchUp, unitCatchUpSpeed,
      useUnitOvershoot, minUnitForOvershoot, unitOvershootTime, unitOvershootSpeed, maxDegTurnRate,
      degTurnRateAcceleration);
