/*
 * Turns a beam around the boss and switches it on and off at even angles. Update picks the start
 * and plays the tell; the "fire" event of that animation, or its end, moves the state on to
 * Firing. In that state each update calls Firing, which advances the angle and toggles the beam at
 * the boundaries it crosses. After the full turn the attack ends, or first waits with the beam off
 * for a tell animation that is still playing. EndContinuousUpdate clears beam, animation and state
 * for the next run.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBeamShooter.h"
#include "ai/BasicAttackBehavior.h"
#include "combat/beams/BasicBeamController.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"

// WaitingForTell is skipped when there is no tell animation, and WaitingForAnim is entered only
// when the turn is over before that animation is.
ENUM(BossFinalRobotPoisonBehaviorState, None = 0, WaitingForTell = 1, Firing = 2, WaitingForAnim = 3);

// Sweeps a beam round the boss, which goes on and off like the light of a tower. Angles are degrees.
class BossFinalRobotPoisonBehavior : public BasicAttackBehavior {
public:
    using State = BossFinalRobotPoisonBehaviorState;

    float initialAimDirection = 0;
    // Must not be zero, because the attack ends by the degrees it has turned.
    float turnRate = 360;  // a second; its sign is the direction
    float totalTurnDegrees = 360;
    // The number of equal parts of a circle, lit and dark alternately; it must be positive. Six
    // parts are 60 degrees each.
    int divisions = 6;
    std::string tellAnimation;

    void Start() override {
        BasicAttackBehavior::Start();
        m_beamShooter = m_aiActor->GetComponent<AIBeamShooter>();
        if (!tellAnimation.empty())
            m_aiActor->spriteAnimator()
                ->AnimationEventTriggered.Add<&BossFinalRobotPoisonBehavior::HandleAnimationEvent>(this);
    }

    BehaviorResult Update() override {
        if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
        if (!IsReady()) return BehaviorResult::Continue;
        m_aiActor->ClearPath();
        UseSkill();
        if (!tellAnimation.empty()) m_aiAnimator->PlayUntilFinished(tellAnimation, true);
        m_state = tellAnimation.empty() ? State::Firing : State::WaitingForTell;
        m_updateEveryFrame = true;
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        using enum ContinuousBehaviorResult;
        BasicAttackBehavior::ContinuousUpdate();
        // The fallback for a tell without a "fire" event: its end starts the sweep, whose first
        // step comes with the next update.
        if (m_state == State::WaitingForTell && !IsTelling()) {
            m_state = State::Firing;
        } else if (m_state == State::Firing) {
            Firing();
            // The turn is checked after a whole frame's step, so it may overshoot the total by
            // part of that step.
            if (m_turnedDegrees < totalTurnDegrees) return Continue;
            if (!IsTelling()) return Finished;
            m_beamShooter->StopFiringLaser();
            m_state = State::WaitingForAnim;
        } else if (m_state == State::WaitingForAnim && !IsTelling()) {
            return Finished;
        }
        return Continue;
    }

    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        if (m_beamShooter->IsFiringLaser()) m_beamShooter->StopFiringLaser();
        if (!tellAnimation.empty()) m_aiAnimator->EndAnimationIf(tellAnimation);
        m_state = State::None;
        m_aiAnimator->LockFacingDirection = false;
        m_updateEveryFrame = false;
        UpdateCooldowns();
    }

    void OnActorPreDeath() override {
        BasicAttackBehavior::OnActorPreDeath();
        m_beamShooter->StopFiringLaser();
    }

    // The steps of an attack that the other peer repeats by their names.

    void UseSkill() {
        TellPeer<&BossFinalRobotPoisonBehavior::UseSkill>();
        m_turnedDegrees = 0;
        // A random first part shifts the pattern from one attack to the next. The beam starts
        // dark: with a first part of 10 degrees it goes on at 10, off at 70 and on at 130.
        m_nextToggleDegrees = Random::Range(0.0f, ToggleWidth());
        m_beamShooter->SetLaserAngle(initialAimDirection);
    }

    void Firing() {
        TellPeer<&BossFinalRobotPoisonBehavior::Firing>();
        float angle = m_beamShooter->LaserAngle();
        // Splits the frame's turn at each boundary, so that none is missed at a low frame rate. At
        // 360 degrees a second and 0.05 seconds the turn is 18; with 10 left to the boundary it
        // turns 10, toggles, then turns 8 and leaves 52 to the next one.
        for (float left = std::abs(turnRate * m_deltaTime); left > 0;) {
            const float step = std::min(left, m_nextToggleDegrees);
            // Must be worked out before the step is subtracted from both numbers.
            const bool isBoundary = left >= m_nextToggleDegrees;
            left -= step;
            angle += Mathf::Sign(turnRate) * step;
            m_turnedDegrees += step;
            m_nextToggleDegrees -= step;
            if (!isBoundary) continue;
            ToggleBeam();
            m_nextToggleDegrees = ToggleWidth();
        }
        m_beamShooter->SetLaserAngle(OrvikMathCollege::ClampAngle360(angle));
    }

private:
    float ToggleWidth() const { return 360 / static_cast<float>(divisions); }
    bool IsTelling() const { return !tellAnimation.empty() && m_aiAnimator->IsPlaying(tellAnimation); }

    void ToggleBeam() {
        if (m_beamShooter->IsFiringLaser()) return m_beamShooter->StopFiringLaser();
        m_beamShooter->StartFiringLaser(m_beamShooter->LaserAngle());
        // The beam is asked for only after firing has begun, and the flag is set anew at every
        // start.
        if (const BasicBeamController* beam = m_beamShooter->LaserBeam())
            if (Projectile* projectile = beam->projectile()) projectile->ImmuneToSustainedBlanks = true;
    }

    void HandleAnimationEvent(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
        // The handler stays subscribed between attacks, so the state check keeps a "fire" frame
        // from starting a sweep outside the tell.
        if (m_state == State::WaitingForTell && clip->GetFrame(frame).eventInfo == "fire") m_state = State::Firing;
    }

    Ref<AIBeamShooter> m_beamShooter;
    State m_state = State::None;
    float m_turnedDegrees = 0;
    float m_nextToggleDegrees = 0;
};
CLASS(BossFinalRobotPoisonBehavior, BasicAttackBehavior, initialAimDirection, turnRate, totalTurnDegrees, divisions,
      tellAnimation);
