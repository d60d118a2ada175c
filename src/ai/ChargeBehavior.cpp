/*
 * Lets an actor wind up and then rush in a straight line at its target. SetState leads from one
 * state to the next and calls the step that belongs to the new one; when it leaves Charging it
 * runs EndCharging first, so that the rush, the colliders and the bullet script are ended however
 * the charge stops. ContinuousUpdate advances the current state and finishes once that is Idle or
 * the hit animation is over. Collisions arrive through handlers on the body and can change the
 * state between updates.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/RushBehavior.h"
#include "bulletscript/BulletScriptSource.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/DungeonDoorSubsidiaryBlocker.h"
#include "engine/math/Mathf.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"

// Priming is skipped when it has neither an animation nor a time, and Bouncing when there is no
// hitAnim.
ENUM(ChargeBehaviorFireState, Idle = 0, Priming = 1, Charging = 2, Bouncing = 3);

// Winds up while it turns to its target, then rushes straight ahead until something stops it.
class ChargeBehavior : public RushBehavior {
public:
    using FireState = ChargeBehaviorFireState;

    float minRange = 0;
    float primeTime = -1;  // as long as its animation when not above 0
    bool stopDuringPrime = true;
    float leadAmount = 0;           // how far it aims ahead of the target, from 0 to 1
    float chargeAcceleration = -1;  // at once when not above 0
    // No limit when not above 0.
    float maxChargeDistance = -1;
    float wallRecoilForce = 10;
    bool stoppedByProjectiles = true;
    bool endWhenChargeAnimFinishes = false;
    bool switchCollidersOnCharge = false;  // hits as a projectile does
    bool collidesWithRizovOrivingPlayers = true;
    Ref<GameObject> ShootPoint;
    BulletScriptSelector bulletScript;
    std::string primeAnim;
    bool HideGun = false;

    void Start() override {
        RushBehavior::Start();
        SpeculativeRigidbody* body = m_aiActor->specRigidbody();
        // Has to come before the first charge, since Switch uses the colliders found here.
        if (switchCollidersOnCharge) m_colliders.Find(*body);
        if (!collidesWithRizovOrivingPlayers)
            body->OnPreRigidbodyCollision.Add<&ChargeBehavior::HandlePreCollision>(this);
    }

    void Upkeep() override {
        RushBehavior::Upkeep();
        DecrementTimer(m_timer);
    }

    BehaviorResult Update() override {
        // Comes before the early returns, so the collision handler is in place before any charge;
        // m_initialized keeps it from being added again on later updates.
        UseSkill3();
        if (BehaviorResult result = RushBehavior::Update(); result != BehaviorResult::Continue) return result;
        if (!IsReady() || !m_aiActor->TargetRigidbody()) return BehaviorResult::Continue;
        // Measured to the point it would aim at, so with leadAmount a target that runs away counts
        // as farther off than it is.
        if (Vector2::Distance(Center(), AimPoint()) <= minRange) return BehaviorResult::Continue;
        SetState(primeAnim.empty() && primeTime <= 0 ? FireState::Charging : FireState::Priming);
        m_updateEveryFrame = true;
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        switch (m_state) {
            // HandleCollision may have set Idle since the last update; the attack then finishes
            // here.
            case FireState::Idle: break;
            case FireState::Priming: return UpdatePriming();
            case FireState::Charging: return UpdateCharging();
            case FireState::Bouncing:
                if (m_aiAnimator->IsPlaying(hitAnim)) return ContinuousBehaviorResult::Continue;
                break;
        }
        return ContinuousBehaviorResult::Finished;
    }

    void EndContinuousUpdate() override {
        RushBehavior::EndContinuousUpdate();
        m_updateEveryFrame = false;
        // When the attack is cut short in the middle of a charge, this also runs EndCharging
        // before Idle.
        SetState(FireState::Idle);
        UpdateCooldowns();
    }

    // The steps of an attack that the other peer repeats by their names.

    void UseSkill3() {
        TellPeer<&ChargeBehavior::UseSkill3>();
        if (!std::exchange(m_initialized, true))
            m_aiActor->specRigidbody()->OnCollision.Add<&ChargeBehavior::HandleCollision>(this);
    }

    void Idle() {
        TellPeer<&ChargeBehavior::Idle>();
        m_state = FireState::Idle;
        ToggleGun(true);
        m_aiActor->BehaviorOverridesVelocity = false;
        m_aiAnimator->LockFacingDirection = false;
    }

    void Priming() {
        TellPeer<&ChargeBehavior::Priming>();
        m_state = FireState::Priming;
        ToggleGun(false);
        m_aiAnimator->PlayUntilFinished(primeAnim, true);
        // Read after the animation has started, because it is the length of the clip now playing.
        m_timer = primeTime > 0 ? primeTime : m_aiAnimator->CurrentClipLength();
        if (stopDuringPrime) m_aiActor->ClearPath();
        m_aiActor->BehaviorOverridesVelocity = true;
        // When it doesn't stop, it keeps the velocity it has, and UpdatePriming slows that down.
        m_aiActor->BehaviorVelocity = stopDuringPrime ? Vector2() : m_aiActor->specRigidbody()->Velocity;
    }

    void Charging() {
        if (!m_aiActor || !m_aiActor->TargetRigidbody()) return;
        TellPeer<&ChargeBehavior::Charging>();
        m_state = FireState::Charging;
        ToggleGun(false);
        m_chargeTime = 0;
        m_aiActor->ClearPath();
        m_aiActor->BehaviorOverridesVelocity = true;
        // With acceleration it starts from 0 and UpdateCharging speeds it up, but a peer that
        // repeats the host has full speed at once.
        m_currentSpeed = chargeAcceleration > 0 && !RepeatsHost() ? 0 : chargeSpeed;
        // Set once for the whole charge; UpdateCharging changes only the speed, so a target that
        // steps aside is missed.
        m_chargeDirection = ToAngle(AimPoint() - Center());
        m_aiActor->BehaviorVelocity = OrvikMathCollege::DegreesToVector(m_chargeDirection, m_currentSpeed);
        m_aiAnimator->LockFacingDirection = true;
        m_aiAnimator->SetFacingDirection(m_chargeDirection);
        if (switchCollidersOnCharge) m_colliders.Switch(true);
        BeginRush(m_chargeDirection);
        if (!bulletScript.IsNull())
            m_bulletSource = BulletScriptSource::Run(ShootPoint, m_aiActor->bulletBank(), bulletScript);
    }

    void EndCharging() {
        TellPeer<&ChargeBehavior::EndCharging>();
        // Bouncing is only a stopover when SetState goes on to Idle, as it overwrites the state
        // right after this step.
        m_state = FireState::Bouncing;
        EndRush();
        if (switchCollidersOnCharge) m_colliders.Switch(false);
        if (m_bulletSource) m_bulletSource->ForceStop();
        m_aiAnimator->EndAnimationIf(chargeAnim);
    }

private:
    void SetState(FireState state) {
        // Asking for the current state again does nothing, so neither a step nor its animation
        // starts over.
        if (m_state == state) return;
        if (m_state == FireState::Charging) EndCharging();
        m_state = state;
        if (state == FireState::Idle) Idle();
        if (state == FireState::Priming) Priming();
        if (state == FireState::Charging) Charging();
        if (state == FireState::Bouncing) m_aiAnimator->PlayUntilFinished(hitAnim, true);
    }

    // Lies between where the target is and where it is predicted to be at chargeSpeed: for 4 and 6
    // on one axis, a leadAmount of 0.5 gives 5. Values above 1 count as 1. It needs a target, so
    // callers check for one first.
    Vector2 AimPoint() const {
        Vector2 target = m_aiActor->TargetRigidbody()->GetUnitCenter(ColliderType::HitBox);
        if (leadAmount <= 0) return target;
        return Vector2::Lerp(
            target, OrvikMathCollege::GetPredictedPosition(target, m_aiActor->TargetVelocity(), Center(), chargeSpeed),
            Mathf::Clamp01(leadAmount));
    }

    // It has turned to its target just when it has slowed down.
    ContinuousBehaviorResult UpdatePriming() {
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        if (!target) return ContinuousBehaviorResult::Finished;
        // The share of the remaining way that falls to this update, which makes the steps equal:
        // with updates of 0.1 seconds and 0.3 left it is a quarter, so 40 degrees shrink by 10;
        // with 0.2 left it is a third, and 30 shrink by 10 again. The speed falls in the same way
        // and reaches 0 with the timer.
        float share = m_deltaTime / (m_deltaTime + m_timer);
        float facing = m_aiAnimator->FacingDirection();
        if (m_timer > 0) {
            float wanted = ToAngle(target->GetUnitCenter(ColliderType::HitBox) - Center());
            // The difference is brought within half a turn so that it turns the shorter way: from
            // 10 to 350 degrees that is -20, not 340.
            facing += Mathf::Lerp(0, OrvikMathCollege::ClampAngle180(wanted - facing), share);
            m_aiAnimator->SetFacingDirection(facing);
        }
        if (!stopDuringPrime)
            m_aiActor->BehaviorVelocity = OrvikMathCollege::DegreesToVector(
                facing, Mathf::Lerp(m_aiActor->BehaviorVelocity.Magnitude(), 0, share));
        // Without a primeTime the animation decides when the charge begins, and the timer only
        // paces the turning.
        if (primeTime > 0 ? m_timer <= 0 : !m_aiAnimator->IsPlaying(primeAnim)) SetState(FireState::Charging);
        return ContinuousBehaviorResult::Continue;
    }

    ContinuousBehaviorResult UpdateCharging() {
        if (chargeAcceleration > 0) {
            m_currentSpeed = std::min(chargeSpeed, m_currentSpeed + chargeAcceleration * m_deltaTime);
            m_aiActor->BehaviorVelocity = OrvikMathCollege::DegreesToVector(m_chargeDirection, m_currentSpeed);
        }
        if (endWhenChargeAnimFinishes && !m_aiAnimator->IsPlaying(chargeAnim))
            return ContinuousBehaviorResult::Finished;
        m_chargeTime += m_deltaTime;
        // The distance is reckoned from time at full chargeSpeed, not from the way covered: with a
        // speed of 10 and a limit of 5 it ends after half a second, even if it was still
        // accelerating.
        return maxChargeDistance > 0 && m_chargeTime * chargeSpeed > maxChargeDistance
                   ? ContinuousBehaviorResult::Finished
                   : ContinuousBehaviorResult::Continue;
    }

    void ToggleGun(bool value) const {
        if (HideGun && m_aiShooter) m_aiShooter->ToggleGunAndHandRenderers(value, "ChargeBehavior");
    }

    // --- Colliders ---

    void HandlePreCollision(SpeculativeRigidbody*, PixelCollider*, SpeculativeRigidbody* other, PixelCollider*) {
        if (m_state != FireState::Charging) return;
        const auto* player = other->GetComponent<PlayerController>();
        // Lets the charge pass through a player whose animation is in an invulnerable frame,
        // instead of being stopped.
        if (player && player->spriteAnimator()->QueryInvulnerabilityFrame()) PhysicsEngine::SkipCollision = true;
    }

    void HandleCollision(CollisionData* collision) {
        // A peer that repeats the host leaves the decision to it, and collisions outside a charge
        // are ignored.
        if (m_state != FireState::Charging || RepeatsHost() || m_aiActor->healthHaver()->IsDead()) return;
        const SpeculativeRigidbody* other = collision->OtherRigidbody;
        // Of projectiles only a player's can stop it, and only with stoppedByProjectiles; walls
        // and other bodies do so in any case.
        if (const Projectile* shot = other ? other->projectile() : nullptr;
            shot && (!stoppedByProjectiles || !As<PlayerController>(shot->Owner())))
            return;
        // This ends the charge and thereby gives it back its normal colliders, which is why the
        // overlap has to be dealt with below.
        SetState(hitAnim.empty() ? FireState::Idle : FireState::Bouncing);
        if (switchCollidersOnCharge) {
            // Stops the rest of this movement, so that it doesn't slide on with its colliders
            // changed. The overlap test waits until the movement is over, and the normal is kept
            // for it.
            PhysicsEngine::CollisionHaltsVelocity = true;
            PhysicsEngine::HaltRemainingMovement = true;
            PhysicsEngine::PostSliceVelocity = Vector2();
            m_collisionNormal = collision->Normal;
            m_aiActor->specRigidbody()->OnPostRigidbodyMovement.Add<&ChargeBehavior::HandlePostMovement>(this);
        }
        // Only walls and things that can't be knocked back themselves throw it back.
        if ((!other || !other->knockbackDoer()) && m_aiActor->knockbackDoer())
            m_aiActor->knockbackDoer()->ApplyKnockback(collision->Normal, wallRecoilForce);
    }

    // With its own colliders again it may stand in something: out of doors it is pushed, from all else it parts by
    // itself.
    void HandlePostMovement(SpeculativeRigidbody* body, Vector2, IntVector2) {
        if (!m_behaviorSpeculator) return;
        // Added anew by each collision that needs it, so it runs once and takes itself off.
        body->OnPostRigidbodyMovement.Remove<&ChargeBehavior::HandlePostMovement>(this);
        PhysicsEngine::Collisions overlaps;
        PhysicsEngine::Instance()->OverlapCast(body, &overlaps);
        bool isInDoor = std::ranges::any_of(overlaps, [](const std::unique_ptr<CollisionData>& overlap) {
            const Transform* parent =
                overlap->OtherRigidbody ? overlap->OtherRigidbody->transform()->Parent() : nullptr;
            return parent && (parent->GetComponent<DungeonDoorController>() ||
                              parent->GetComponent<DungeonDoorSubsidiaryBlocker>());
        });
        // The overlaps come from a pool and have to be given back, but only after the door test
        // has read them.
        for (std::unique_ptr<CollisionData>& overlap : overlaps) CollisionData::Pool.Free(overlap);
        if (!isInDoor) return PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(body);
        // The push follows the normal: one of (1, 0) moves it 0.3125 to the right, (0, 1) moves it
        // 0.5 up, and a slanted one can do both. One that points down gives no push.
        constexpr float kSide = 0.5f, kUp = 0.5f, kAcross = 0.3125f;
        Vector2 push;
        if (m_collisionNormal.y >= kSide) push.y += kUp;
        if (m_collisionNormal.x <= -kSide) push.x -= kAcross;
        if (m_collisionNormal.x >= kSide) push.x += kAcross;
        body->transform()->SetPosition(body->transform()->Position() + Vector3(push));
        // The transform was moved directly, so the body has to take over the new position.
        body->Reinitialize();
    }

    FireState m_state = FireState::Idle;
    float m_timer = 0;
    float m_chargeTime = 0;
    float m_currentSpeed = 0;
    float m_chargeDirection = 0;  // degrees
    Vector2 m_collisionNormal;
    bool m_initialized = false;
    ChargeColliders m_colliders;
    Ref<BulletScriptSource> m_bulletSource;
};
CLASS(ChargeBehavior, RushBehavior, minRange, primeTime, stopDuringPrime, leadAmount, chargeAcceleration,
      maxChargeDistance, wallRecoilForce, stoppedByProjectiles, endWhenChargeAnimFinishes, switchCollidersOnCharge,
      collidesWithRizovOrivingPlayers, ShootPoint, bulletScript, primeAnim, HideGun);
