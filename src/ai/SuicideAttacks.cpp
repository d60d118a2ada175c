/*
 * Two attacks end in the death of their own actor, which they bring about through Immolate. Update
 * waits for the right distance to the target and starts the attack, ContinuousUpdate plays it out,
 * and EndContinuousUpdate deals the fatal damage. This last step does not ask why the attack
 * ended, so breaking one off kills the actor as well. Whatever the explosion or the death depends
 * on must therefore be set before Immolate is called.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/BasicAttackBehavior.h"
#include "bosses/enemies/ExplodeOnDeath.h"
#include "combat/shots/ExplosionData.h"
#include "core/CollisionLayer.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"

// Attacks of creatures that explode when they die.

namespace {
void Immolate(const AIActor& actor) {
    // An actor that died during the attack is not damaged a second time. The amount is the largest
    // a float can hold, so no amount of health outlasts it.
    if (actor.healthHaver()->IsAlive())
        actor.healthHaver()->ApplyDamage(std::numeric_limits<float>::max(), {}, "self-immolation",
                                         CoreDamageTypes::Fire, DamageCategory::Unstoppable, true);
}
}  // namespace

// Explodes when its target has stayed close for a moment.
class ExplodeInRadius : public AttackBehaviorBase {
public:
    float explodeDistance = 1;
    float explodeCountDown = 0;
    bool stopMovement = false;
    float minLifetime = 0;

    bool IsReady() override { return true; }
    float GetMinReadyRange() override { return -1; }
    float GetMaxRange() override { return -1; }

    void Start() override {
        AttackBehaviorBase::Start();
        const spkSpriteAnimator* animator = m_aiActor->spriteAnimator();
        const spkSpriteAnimationClip* clip = animator ? animator->GetClipByName(kAnimation) : nullptr;
        // Without an animator or the clip the time stays 0, and the attack finishes at its first
        // ContinuousUpdate.
        if (clip) m_explodeTime = clip->BaseClipLength();
    }
    void Upkeep() override {
        AttackBehaviorBase::Upkeep();
        // Counted in Upkeep rather than in Update, which returns early in several cases.
        m_lifetime += m_deltaTime;
    }

    BehaviorResult Update() override {
        if (m_aiActor->healthHaver()->IsDead()) return BehaviorResult::SkipAllRemainingBehaviors;
        // While the actor is too young, the closeness timer does not run either, so the countdown
        // starts in full afterwards.
        if (minLifetime > 0 && m_lifetime < minLifetime) return BehaviorResult::Continue;
        bool isClose = m_aiActor->TargetRigidbody() && m_aiActor->DistanceToTarget() < explodeDistance;
        // The time must be unbroken: a single frame out of reach, or without a target, sets it
        // back to 0. With a countdown of 0.5 and frames of 0.2 seconds it reads 0.2, 0.4, 0.6, and
        // the third frame sets off the attack.
        m_closeEnoughToExplodeTimer = isClose ? m_closeEnoughToExplodeTimer + m_deltaTime : 0;
        if (!isClose || m_closeEnoughToExplodeTimer <= explodeCountDown) return BehaviorResult::Continue;
        m_aiAnimator->PlayForDuration(kAnimation, m_explodeTime);
        UseSkill();
        m_updateEveryFrame = true;
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        // Checked before the time is added, so the frame that fills up the time still continues
        // and the next one finishes.
        if (m_elapsed >= m_explodeTime) return ContinuousBehaviorResult::Finished;
        m_elapsed += m_deltaTime;
        return ContinuousBehaviorResult::Continue;
    }

    void EndContinuousUpdate() override {
        constexpr float kChainDamage = 5;
        AttackBehaviorBase::EndContinuousUpdate();
        // Lifted before Immolate, whose damage has to get through.
        m_aiActor->healthHaver()->PreventAllDamage = false;
        // The chain has to be adjusted while the actor still lives, since its death is what sets
        // off the explosion. A death that does not pass through here leaves direction and damage
        // as they were.
        if (auto* explosion = m_aiActor->GetComponent<ExplodeOnDeath>(); explosion && explosion->LinearChainExplosion) {
            explosion->ChainIsReversed = false;
            if (explosion->explosionData) explosion->explosionData->damage = kChainDamage;
        }
        Immolate(*m_aiActor);
        m_updateEveryFrame = false;
    }

    void UseSkill() {
        TellPeer<&ExplodeInRadius::UseSkill>();
        if (stopMovement) m_aiActor->ClearPath();
    }

private:
    static inline const std::string kAnimation = "explode";

    float m_explodeTime = 0;
    float m_lifetime = 0;
    float m_closeEnoughToExplodeTimer = 0;
    float m_elapsed = 0;  // of the explosion's animation
};
CLASS(ExplodeInRadius, AttackBehaviorBase, explodeDistance, explodeCountDown, stopMovement, minLifetime);

ENUM(LeapExplosionState, Idle = 0, Charging = 1, Leaping = 2);

// Leaps at its target, over pits too, and explodes where it comes down.
class LeapExplosion : public AttackBehaviorBase {
public:
    using State = LeapExplosionState;

    float minLeapDistance = 1;
    float leapDistance = 4;  // from no further away
    float maxTravelDistance = 5;
    float leadAmount = 0;  // how far it aims ahead of the target, from 0 to 1
    float leapTime = 0.75f;
    std::string chargeAnim;
    std::string leapAnim;

    bool IsReady() override { return true; }
    float GetMinReadyRange() override { return leapDistance; }
    float GetMaxRange() override { return leapDistance; }

    BehaviorResult Update() override {
        if (BehaviorResult result = AttackBehaviorBase::Update(); result != BehaviorResult::Continue) return result;
        if (!m_aiActor->TargetRigidbody()) return BehaviorResult::Continue;
        // Both limits are exclusive: by default a target at exactly 1 or 4 units starts no leap.
        // The distance is taken to the aim point, so a target running away may count as too far
        // before it is.
        float distance = Vector2::Distance(Center(), AimPoint());
        if (distance <= minLeapDistance || distance >= leapDistance) return BehaviorResult::Continue;
        m_state = State::Charging;
        m_aiAnimator->PlayUntilFinished(chargeAnim, true);
        // Holds the actor in place while it charges; ContinuousUpdate replaces this with the speed
        // of the leap.
        MoveOnlyAt({});
        m_updateEveryFrame = true;
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        if (m_state == State::Leaping) {
            m_elapsed += m_deltaTime;
            return m_elapsed >= leapTime ? ContinuousBehaviorResult::Finished : ContinuousBehaviorResult::Continue;
        }
        if (m_aiAnimator->IsPlaying(chargeAnim)) return ContinuousBehaviorResult::Continue;
        // A target lost while charging ends the attack on the spot, and the actor explodes where
        // it stands. AimPoint must not be called without a target.
        if (!m_aiActor->TargetRigidbody()) return ContinuousBehaviorResult::Finished;
        m_state = State::Leaping;
        Vector2 way = AimPoint() - Center();
        // Aimed afresh, as the target may have moved during the charge, and cut to
        // maxTravelDistance. By default a way of 3 units in 0.75 seconds gives a speed of 4, while
        // a way of 8 is cut to 5 and gives about 6.7.
        MoveOnlyAt(way.Normalized() * (std::min(way.Magnitude(), maxTravelDistance) / leapTime));
        m_aiAnimator->LockFacingDirection = true;
        m_aiAnimator->SetFacingDirection(ToAngle(way));
        m_aiAnimator->PlayUntilCancelled(leapAnim, true);
        UseSkill();
        return ContinuousBehaviorResult::Continue;
    }

    void EndContinuousUpdate() override {
        AttackBehaviorBase::EndContinuousUpdate();
        m_state = State::Idle;
        Immolate(*m_aiActor);
        m_updateEveryFrame = false;
    }

    void UseSkill() {
        TellPeer<&LeapExplosion::UseSkill>();
        // None of these changes is taken back at the end of the leap, because Immolate follows it.
        m_aiActor->PathableTiles = CellTypes::FLOOR | CellTypes::PIT;
        SpeculativeRigidbody* body = m_aiActor->specRigidbody();
        for (PixelCollider* collider : body->PixelColliders)
            if (collider->CollisionLayer == CollisionLayer::EnemyCollider)
                collider->CollisionLayer = CollisionLayer::TileBlocker;
        body->AddCollisionLayerOverride(
            CollisionMask::LayerToMask(CollisionLayer::BulletBlocker, CollisionLayer::EnemyBulletBlocker));
        m_aiActor->DoDustUps = false;
    }

private:
    Vector2 Center() const { return m_aiActor->specRigidbody()->UnitCenter(); }
    // Needs a target; Update and ContinuousUpdate check for one first. The lead is a fixed 0.75
    // seconds of the target's movement, scaled by leadAmount: a speed of 4 with an amount of 0.5
    // puts the point 1.5 units ahead.
    Vector2 AimPoint() const {
        constexpr float kLead = 0.75f;  // seconds
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        return target->GetUnitCenter(ColliderType::HitBox) + target->Velocity * (kLead * Mathf::Clamp01(leadAmount));
    }
    // The path is cleared and the override set together, so that this velocity alone drives the
    // actor, even when it is zero.
    void MoveOnlyAt(Vector2 velocity) {
        m_aiActor->ClearPath();
        m_aiActor->BehaviorOverridesVelocity = true;
        m_aiActor->BehaviorVelocity = velocity;
    }

    State m_state = State::Idle;
    float m_elapsed = 0;  // of the leap
};
CLASS(LeapExplosion, AttackBehaviorBase, minLeapDistance, leapDistance, maxTravelDistance, leadAmount, leapTime,
      chargeAnim, leapAnim);
