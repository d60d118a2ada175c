/*
 * Rolls the skull about the room as one long attack: it winds up, rolls at a fixed speed, turns
 * back from walls, and stops after enough counted bounces or too much time. m_state leads from
 * Charge through Rolling to Stopping. ContinuousUpdate makes the changes that depend on time,
 * while OnCollision, called from the rigidbody's event, reflects the roll and counts.
 * EndContinuousUpdate undoes what UseSkill set up: the locked facing, the overridden velocity, the
 * swapped colliders and the trail's fraction.
 */
#include "bosses/skull/DorezAzuvuvUzavaRollBehavior.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "engine/audio/Audio.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "physics/WallCorrection.h"
#include "world/SpawnManager.h"
#include "world/effects/PowderSkullParticleController.h"

CLASS(DorezAzuvuvUzavaRollBehavior, LongAttack, startingAngles, rollSpeed, numBounces, collisionBulletScript,
      trailParticleSystem);

void DorezAzuvuvUzavaRollBehavior::Start() {
    BasicAttackBehavior::Start();
    m_aiActor->specRigidbody()->OnCollision.Add<&DorezAzuvuvUzavaRollBehavior::OnCollision>(this);
}

void DorezAzuvuvUzavaRollBehavior::Upkeep() {
    BasicAttackBehavior::Upkeep();
    m_timeSinceLastBounce += m_deltaTime;
    // Any state but Rolling sets this back to zero, so each roll is timed from its own start.
    m_rollTime = m_state == RollState::Rolling ? m_rollTime + m_deltaTime : 0;
}

void DorezAzuvuvUzavaRollBehavior::BeginAttack() {
    UseSkill();
    // His rolling shape is larger than he, and nothing that it overlaps must hold him.
    SpeculativeRigidbody* body = m_aiActor->specRigidbody();
    // UseSkill has to come first, since it switches on the shape whose overlaps are dealt with
    // here.
    MoveOutOfWalls(*body);
    PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(body);
}

ContinuousBehaviorResult DorezAzuvuvUzavaRollBehavior::ContinuousUpdate() {
    if (m_state == RollState::Stopping)
        return m_aiAnimator->IsPlaying("roll_out") ? ContinuousBehaviorResult::Continue
                                                   : ContinuousBehaviorResult::Finished;
    // The wind-up lasts as long as its animation, and UseSkill holds the velocity at zero until
    // then.
    if (m_state == RollState::Charge && !m_aiAnimator->IsPlaying("roll_charge")) {
        m_state = RollState::Rolling;
        Roll(OrvikMathCollege::DegreesToVector(m_startingAngle, rollSpeed));
        m_aiAnimator->PlayUntilCancelled("roll");
    }
    constexpr float kLongest = 6.5f;  // where no wall is far from another, or somebody who stands at one is in the way
    if (m_rollTime > kLongest) {
        m_aiActor->BehaviorVelocity = {};
        StopRolling();
    }
    return ContinuousBehaviorResult::Continue;
}

// Leaves the velocity alone, so both callers set it to zero first.
void DorezAzuvuvUzavaRollBehavior::StopRolling() {
    m_state = RollState::Stopping;
    m_aiAnimator->PlayUntilFinished("roll_stop");
}

void DorezAzuvuvUzavaRollBehavior::EndContinuousUpdate() {
    BasicAttackBehavior::EndContinuousUpdate();
    m_aiAnimator->LockFacingDirection = false;
    m_aiAnimator->EndAnimationIf("roll");
    m_aiActor->BehaviorOverridesVelocity = false;
    if (trailParticleSystem) trailParticleSystem->VelocityFraction = m_cachedVelocityFraction;
    TakeRollingShape(false);
    m_state = RollState::None;
    m_updateEveryFrame = false;
    UpdateCooldowns();
}

// The facing is locked during the attack, so it has to be turned by hand whenever the velocity
// changes.
void DorezAzuvuvUzavaRollBehavior::Roll(Vector2 velocity) const {
    m_aiActor->BehaviorVelocity = velocity;
    m_aiAnimator->SetFacingDirection(Vector2Extensions::ToAngle(velocity));
}

// The body needs at least four colliders: 0 and 1 serve outside the attack, 3 during it, and 2 is
// left as it is.
void DorezAzuvuvUzavaRollBehavior::TakeRollingShape(bool value) const {
    const auto& shapes = m_aiActor->specRigidbody()->PixelColliders;
    shapes[0]->Enabled = shapes[1]->Enabled = !value;
    shapes[3]->Enabled = value;
}

// Those that come soon after another, as in a corner, don't count.
void DorezAzuvuvUzavaRollBehavior::OnCollision(CollisionData* collision) {
    constexpr float kBouncePause = 1, kSameTouch = 0.05f;
    if (m_state != RollState::Rolling || collision->OtherRigidbody) return;
    // The timer restarts at every reflection, whether it counted or not. A touch 0.03 seconds
    // after the last one only reflects, one after 0.5 seconds also sounds, and one after 1.2
    // seconds also counts and fires.
    if (m_timeSinceLastBounce > kSameTouch) UseSkill6();
    if (m_timeSinceLastBounce > kBouncePause) {
        ++m_bounces;
        Slam();
    }
    // With numBounces at 3 the fourth counted hit ends the roll, and it has already fired its
    // bullets by then.
    if (m_bounces > numBounces) {
        PhysicsEngine::PostSliceVelocity = m_aiActor->BehaviorVelocity = Vector2();
        StopRolling();
        return;
    }
    Vector2 velocity = collision->MyRigidbody->Velocity;
    // Only the blocked axis flips: (6, 6) against a wall at the side becomes (-6, 6), and a corner
    // that blocks both gives (-6, -6). Scaling to rollSpeed afterwards keeps the speed the same
    // over many bounces.
    if (collision->CollidedX) velocity.x = -velocity.x;
    if (collision->CollidedY) velocity.y = -velocity.y;
    velocity = velocity.Normalized() * rollSpeed;
    Roll(velocity);
    PhysicsEngine::PostSliceVelocity = velocity;
    m_timeSinceLastBounce = 0;
}

// --- Steps ---

void DorezAzuvuvUzavaRollBehavior::UseSkill() {
    TellPeer<&DorezAzuvuvUzavaRollBehavior::UseSkill>();
    m_startingAngle = OrvikMathCollege::ClampAngle360(OrvikUtility::RandomElement(startingAngles));
    m_bounces = 0;
    // EndContinuousUpdate puts the saved fraction back. A second call before that would save the
    // zero instead.
    if (trailParticleSystem) m_cachedVelocityFraction = std::exchange(trailParticleSystem->VelocityFraction, 0.0f);
    m_state = RollState::Charge;
    m_aiAnimator->LockFacingDirection = true;
    m_aiAnimator->SetFacingDirection(m_startingAngle);
    m_aiAnimator->PlayUntilFinished("roll_charge");
    m_aiActor->ClearPath();
    m_aiActor->BehaviorOverridesVelocity = true;
    m_aiActor->BehaviorVelocity = {};
    TakeRollingShape(true);
}

void DorezAzuvuvUzavaRollBehavior::UseSkill6() {
    TellPeer<&DorezAzuvuvUzavaRollBehavior::UseSkill6>();
    Audio::Post("Play_ENM_statue_stomp_01", m_aiActor->gameObject());
}

void DorezAzuvuvUzavaRollBehavior::Slam() {
    TellPeer<&DorezAzuvuvUzavaRollBehavior::Slam>();
    SpawnManager::SpawnBulletScript(m_aiActor, collisionBulletScript);
}
