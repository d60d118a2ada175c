/*
 * Two attacks that ward off the players' projectiles around an actor: one bends their paths, the
 * other destroys them. Their common base runs the states, from an optional tell animation to the
 * ward itself, and asks the subclass for durations, names and steps. Update begins the attack, an
 * event in the tell or its end starts the ward, and Ward then acts on the bullets until the timer
 * runs out. StartWard has to reach BeginWard, since that sets both the state and the timer.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/KnockbackDoer.h"
#include "ai/BasicAttackBehavior.h"
#include "ai/BehaviorSpeculator.h"
#include "combat/shots/Projectile.h"
#include "combat/shots/ProjectileImpactVFXPool.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "engine/math/AnimationCurve.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/StaticReferenceManager.h"

// WaitingForTell is skipped when there is no TellAnimation; the ward then goes from Idle to
// Warding within Update.
ENUM(BulletWardState, Idle = 0, WaitingForTell = 1, Warding = 2);

// Stands still and keeps the players' bullets away, for a while and within a radius that changes meanwhile.
class BulletWardBehavior : public BasicAttackBehavior {
public:
    using State = BulletWardState;

    float Radius = 0;
    AnimationCurve RadiusCurve;  // what of it counts, by the part of the time that has passed
    std::string TellAnimation;

    void Start() override {
        BasicAttackBehavior::Start();
        if (!TellAnimation.empty())
            m_aiAnimator->spriteAnimator()->AnimationEventTriggered.Add<&BulletWardBehavior::HandleAnimationEvent>(
                this);
    }

    void Upkeep() override {
        BasicAttackBehavior::Upkeep();
        DecrementTimer(m_timer);
    }

    BehaviorResult Update() override {
        if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
        if (!IsReady() || !m_aiActor->TargetRigidbody()) return BehaviorResult::Continue;
        // Without a tell the ward starts at once; with one, HandleAnimationEvent or
        // ContinuousUpdate starts it later. The actor stands still from here on in both cases.
        if (TellAnimation.empty()) {
            StartWard();
        } else {
            m_aiAnimator->PlayUntilFinished(TellAnimation);
            m_state = State::WaitingForTell;
        }
        StandStill();
        m_updateEveryFrame = true;
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        if (m_state == State::Warding) {
            // The ward acts before the timer is checked, so it also works in the update in which
            // the time runs out, with the radius at the end of its curve.
            Ward();
            // Covers a tell without the awaited event: once it no longer plays, the ward starts
            // anyway.
            if (m_timer <= 0) return ContinuousBehaviorResult::Finished;
        } else if (m_state == State::WaitingForTell && !m_aiAnimator->IsPlaying(TellAnimation)) {
            StartWard();
        }
        return ContinuousBehaviorResult::Continue;
    }

    // Has to clean up after an end in any state, even during the tell, so it ends the tell and the
    // ward's own looks alike.
    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        Looks looks = GetLooks();
        if (!TellAnimation.empty()) m_aiAnimator->EndAnimationIf(TellAnimation);
        if (!looks.animation.empty()) m_aiAnimator->EndAnimationIf(looks.animation);
        if (!looks.vfx.empty()) m_aiAnimator->StopVfx(looks.vfx);
        SetImmobile(false);
        m_state = State::Idle;
        m_updateEveryFrame = false;
        UpdateCooldowns();
    }

protected:
    // The two strings are references to fields of the subclass, so a Looks must not outlive the
    // behavior that made it.
    struct Looks {
        float time;
        const std::string& animation;
        const std::string& vfx;
        const char* sign;  // the event in the tell with which the ward begins
        const char* reason;
    };
    virtual Looks GetLooks() const = 0;
    virtual void StartWard() = 0;
    virtual void StandStill() = 0;
    virtual void Ward() = 0;  // each frame

    // Leaving WaitingForTell here is what keeps a later event of the same tell from starting the
    // ward a second time.
    void BeginWard() {
        Looks looks = GetLooks();
        if (!looks.animation.empty()) m_aiAnimator->PlayUntilFinished(looks.animation);
        if (!looks.vfx.empty()) m_aiAnimator->PlayVfx(looks.vfx);
        m_state = State::Warding;
        m_timer = looks.time;
    }
    void StopMoving() {
        m_aiActor->ClearPath();
        SetImmobile(true);
    }

    Vector2 Center() const { return m_aiActor->specRigidbody()->GetUnitCenter(ColliderType::HitBox); }
    // The timer runs down from the full time to 0, so InverseLerp turns it into the part that has
    // passed: with 4 seconds in all and 3 left it is 0.25. If the curve gives 0.5 there and Radius
    // is 6, the result is 3.
    float CurrentRadius() const {
        return RadiusCurve.Evaluate(Mathf::InverseLerp(GetLooks().time, 0, m_timer)) * Radius;
    }
    // Bullets count by the center of their body, and one exactly on the edge is still within. The
    // result is a list of its own, so the caller can destroy bullets without walking the global
    // list meanwhile.
    std::vector<Ref<Projectile>> PlayersBulletsWithin(float radius) const {
        std::vector<Ref<Projectile>> bullets;
        for (const Ref<Projectile>& bullet : StaticReferenceManager::AllProjectiles())
            if (bullet && bullet->specRigidbody() && As<PlayerController>(bullet->Owner()) &&
                Vector2::Distance(bullet->specRigidbody()->UnitCenter(), Center()) <= radius)
                bullets.push_back(bullet);
        return bullets;
    }

private:
    void SetImmobile(bool value) const {
        // The same reason is given for setting and for lifting it, so GetLooks has to return a
        // constant one.
        if (m_aiActor->knockbackDoer()) m_aiActor->knockbackDoer()->SetImmobile(value, GetLooks().reason);
    }
    void HandleAnimationEvent(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
        if (m_state == State::WaitingForTell && clip->GetFrame(frame).eventInfo == GetLooks().sign) StartWard();
    }

    State m_state = State::Idle;
    float m_timer = 0;
};

// Bends their ways around it.
class DeflectBulletsBehavior : public BulletWardBehavior {
public:
    float DeflectTime = 0;
    float force = 10;
    std::string DeflectAnimation;
    std::string DeflectVfx;

    // The steps of an attack that the other peer repeats by their names.

    void StartDeflecting() {
        TellPeer<&DeflectBulletsBehavior::StartDeflecting>();
        BeginWard();
    }
    void UseSkill() {
        TellPeer<&DeflectBulletsBehavior::UseSkill>();
        StopMoving();
    }
    void Deflect() {
        TellPeer<&DeflectBulletsBehavior::Deflect>();
        // Taken once, so that the search and the strength of the push go by the same radius.
        float radius = CurrentRadius();
        for (Projectile* bullet : PlayersBulletsWithin(radius)) AdjustProjectileVelocity(bullet, Center(), radius);
    }

    // It turns away from the center and keeps its speed.
    void AdjustProjectileVelocity(Projectile* bullet, Vector2 deflectCenter, float deflectRadius) const {
        constexpr float kAtRest = 1e-5f;
        SpeculativeRigidbody* body = bullet->specRigidbody();
        Vector2 way = body->UnitCenter() - deflectCenter;
        float speed = body->Velocity.Magnitude();
        if (speed < kAtRest) return;
        float strength = Mathf::Lerp(1, 0.5f, way.Magnitude() / deflectRadius);
        Vector2 velocity =
            body->Velocity + way.Normalized() * (strength * strength * force * speed * OrvikTime::DeltaTime());
        // Push and flight can cancel each other out; without a direction left to normalize, the
        // bullet keeps its old one for this frame.
        if (velocity.Magnitude() < kAtRest) return;
        // The projectile and its body each hold the motion, so both are set to the same direction
        // and speed.
        bullet->Direction = velocity.Normalized();
        bullet->Speed = speed;
        body->Velocity = bullet->Direction * speed;
        if (bullet->shouldRotate) bullet->transform()->SetEulerAngles({0, 0, ToAngle(bullet->Direction)});
    }

protected:
    Looks GetLooks() const override {
        return {DeflectTime, DeflectAnimation, DeflectVfx, "deflect", "DeflectBulletsBehavior"};
    }
    void StartWard() override { StartDeflecting(); }
    void StandStill() override { UseSkill(); }
    void Ward() override { Deflect(); }
};
// Names BasicAttackBehavior as the base, so the fields of BulletWardBehavior are listed here and
// again for DestroyBulletsBehavior; a new one there belongs in both lists.
CLASS(DeflectBulletsBehavior, BasicAttackBehavior, Radius, DeflectTime, RadiusCurve, force, TellAnimation,
      DeflectAnimation, DeflectVfx);

// Destroys them. It can't wait to when one comes close.
class DestroyBulletsBehavior : public BulletWardBehavior {
public:
    float SkippableCooldown = 0;  // the rest of the cooldown that such a bullet spares it
    float SkippableRadius = 0;
    float BlankTime = 0;
    std::string BlankAnimation;
    std::string BlankVfx;
    Ref<GameObject> OverrideHitVfx;

    void Upkeep() override {
        BulletWardBehavior::Upkeep();
        // Only the last part of its own cooldown can be skipped: with SkippableCooldown at 3, a
        // bullet in reach ends a rest of 2 seconds but not one of 5. The other two cooldowns must
        // be over, and the bullets are searched only when all this holds.
        bool isWaiting = m_cooldownTimer > 0 && m_cooldownTimer < SkippableCooldown &&
                         m_behaviorSpeculator->AttackCooldown() <= 0 && m_behaviorSpeculator->GlobalCooldown() <= 0;
        if (isWaiting && !PlayersBulletsWithin(SkippableRadius).empty()) m_cooldownTimer = 0;
    }

    // The steps of an attack that the other peer repeats by their names.

    void StartBlanking() {
        TellPeer<&DestroyBulletsBehavior::StartBlanking>();
        BeginWard();
    }
    void UseSkill3() {
        TellPeer<&DestroyBulletsBehavior::UseSkill3>();
        StopMoving();
    }
    void Blanking() {
        TellPeer<&DestroyBulletsBehavior::Blanking>();
        for (Projectile* bullet : PlayersBulletsWithin(CurrentRadius())) {
            // Has to be set before DieInAir, so that it is in place when the bullet dies.
            if (OverrideHitVfx && bullet->hitEffects) bullet->hitEffects->overrideMidairDeathVFX = OverrideHitVfx;
            bullet->DieInAir();
        }
    }

protected:
    Looks GetLooks() const override { return {BlankTime, BlankAnimation, BlankVfx, "blank", "DestroyBulletsBehavior"}; }
    void StartWard() override { StartBlanking(); }
    void StandStill() override { UseSkill3(); }
    void Ward() override { Blanking(); }
};
CLASS(DestroyBulletsBehavior, BasicAttackBehavior, SkippableCooldown, SkippableRadius, Radius, BlankTime, RadiusCurve,
      TellAnimation, BlankAnimation, BlankVfx, OverrideHitVfx);
