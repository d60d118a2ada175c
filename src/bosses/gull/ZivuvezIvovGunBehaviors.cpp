/*
 * Three attacks of one boss: a gun sweep while standing, gunfire while walking, and a blow at
 * close range. In each, Update looks for a target and starts the attack, ContinuousUpdate carries
 * it on until it reports Finished, and EndContinuousUpdate starts the cooldowns and undoes changes
 * made for the attack. The UseSkill methods call TellPeer before their own work, so a step that
 * both sides have to show belongs in them.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "ai/BasicAttackBehavior.h"
#include "bosses/gull/ZivuvezIvovGun.h"
#include "combat/StickyFrictionManager.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "world/breakables/MajorBreakable.h"

using namespace OrvikMathCollege;

static Vector2 HitCenter(const SpeculativeRigidbody& body) { return body.GetUnitCenter(ColliderType::HitBox); }

void ZivuvezIvovGun::SetSpread(AIShooter& shooter, float angleVariance) {
    // Only the first module of the volley is changed, and the volley must have one.
    shooter.volley->projectiles.front()->angleVariance = angleVariance;
}

int ZivuvezIvovGun::FireAt(AIShooter& shooter, const SpeculativeRigidbody& target, float angleVariance,
                           const std::string& bulletName) {
    const Vector2 way = HitCenter(target) - shooter.specRigidbody()->UnitCenter();
    const int octant = VectorToOctant(way);
    // Stays set after the shot; ZivuvezIvovWalkAndShoot clears it when its attack ends.
    shooter.ManualGunAngle = true;
    shooter.GunAngle = Atan2Degrees(way);
    SetSpread(shooter, angleVariance);
    // The gun is turned to the true angle, but the shot leaves along the octant: 0 gives 90
    // degrees, straight up, 2 gives 0, to the right, and 4 gives -90, straight down.
    shooter.ShootInDirection(DegreesToVector(90 - 45.0f * octant), bulletName);
    return octant;
}

static void BeginGatling(GameObject* bird) {
    Audio::Post("Play_ANM_Gull_Loop_01", bird);
    Audio::Post("Play_ANM_Gull_Gatling_01", bird);
}

// Takes aim for a moment before the barrels turn.
class ZivuvezIvovGatlingBehavior : public BasicAttackBehavior {
public:
    void Upkeep() override {
        BasicAttackBehavior::Upkeep();
        // The aim runs out here, so a subclass that overrides Upkeep has to call this one, or
        // IsTakingAim stays true and no shot is fired.
        DecrementTimer(m_aimTimer);
    }

protected:
    void TakeAim() {
        constexpr float kAimTime = 0.4f;
        m_aimTimer = kAimTime;
    }
    bool IsTakingAim() const { return m_aimTimer > 0; }

private:
    float m_aimTimer = 0;
};
CLASS(ZivuvezIvovGatlingBehavior, BasicAttackBehavior);

// Stands still and sweeps its gun to and fro across the target.
class ZivuvezIvovFanSpray : public ZivuvezIvovGatlingBehavior {
public:
    float SprayAngle = 120;
    float SpraySpeed = 60;  // degrees a second
    int SprayIterations = 4;
    std::string OverrideBulletName;

    BehaviorResult Update() override {
        if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
        if (!m_aiActor->TargetRigidbody()) return BehaviorResult::Continue;
        TakeAim();
        UseSkill();
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        // The aim is no part of the spray: its duration begins to fall only once this lets
        // through.
        if (IsTakingAim()) return ContinuousBehaviorResult::Continue;
        UseSkillTemp();
        // Tested after the countdown, so the frame that uses up the time doesn't fire any more.
        if (m_remainingDuration <= 0 || !m_aiActor->TargetRigidbody()) return ContinuousBehaviorResult::Finished;
        UseSkill2();
        return ContinuousBehaviorResult::Continue;
    }

    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        UpdateCooldowns();
    }

    // The steps that the other peer repeats.

    void UseSkill() {
        TellPeer<&ZivuvezIvovFanSpray::UseSkill>();
        ZivuvezIvovGun::SetSpread(*m_aiShooter, 0);
        Audio::Post("Play_ANM_Gull_Shoot_01", m_gameObject);
        // 120 degrees at 60 a second take two seconds, and four such sweeps eight.
        m_remainingDuration = m_totalDuration = SprayAngle / SpraySpeed * static_cast<float>(SprayIterations);
        m_aiActor->ClearPath();
        BeginGatling(m_gameObject);
    }

    void UseSkillTemp() {
        TellPeer<&ZivuvezIvovFanSpray::UseSkillTemp>();
        // Runs on the peer as well, because UseSkill2 there works out the angle from this timer.
        DecrementTimer(m_remainingDuration);
    }

    void UseSkill2() {
        constexpr float kOctant = 45;
        TellPeer<&ZivuvezIvovFanSpray::UseSkill2>();
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        // The peer may be asked for a shot when it has no target, or before UseSkill has set the
        // duration, which is the divisor below.
        if (!target || m_totalDuration <= 0) return;
        const float sweeps = (1 - m_remainingDuration / m_totalDuration) * static_cast<float>(SprayIterations);
        const Vector2 way = HitCenter(*target) - Vector2(m_aiShooter->volleyShootPosition->Position());
        // Traced with the defaults: with 7 of 8 seconds left, sweeps is 0.5, PingPong gives 60 and
        // the offset is 0, the middle. With 6 left they are 1, 120 and +60; with 4 left fmod turns
        // 2 into 0 and the offset is -60. The middle is the aim snapped to steps of 45 and taken
        // anew for each shot, so the fan follows a target that moves.
        const float angle = QuantizeFloat(Atan2Degrees(way), kOctant) +
                            Mathf::PingPong(std::fmod(sweeps, 2.0f) * SprayAngle, SprayAngle) - SprayAngle / 2;
        m_aiShooter->ShootInDirection(DegreesToVector(angle), OverrideBulletName);
    }

private:
    float m_remainingDuration = 0, m_totalDuration = 0;
};
CLASS(ZivuvezIvovFanSpray, ZivuvezIvovGatlingBehavior, SprayAngle, SpraySpeed, SprayIterations, OverrideBulletName);

// Shoots while it walks.
class ZivuvezIvovWalkAndShoot : public ZivuvezIvovGatlingBehavior {
public:
    float Duration = 5;
    float AngleVariance = 20;
    bool ContinuesOnPathComplete = false;
    std::string OverrideBulletName;

    void Upkeep() override {
        ZivuvezIvovGatlingBehavior::Upkeep();
        // Set before the aim and counted all through it, so with the defaults 0.4 of the 5 seconds
        // pass without a shot.
        DecrementTimer(m_durationTimer);
    }

    BehaviorResult Update() override {
        if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
        if (!m_aiActor->TargetRigidbody()) return BehaviorResult::Continue;
        m_durationTimer = Duration;
        TakeAim();
        UseSkill();
        return BehaviorResult::RunContinuousInClass;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        // Comes before the aim check, so with ContinuesOnPathComplete the shooting pose is there
        // while the bird still aims.
        UseSkillTemp();
        if (IsTakingAim()) return ContinuousBehaviorResult::Continue;
        // Without ContinuesOnPathComplete, reaching the end of the path ends the attack before its
        // time is up.
        const bool hasArrived = !ContinuesOnPathComplete && m_aiActor->PathComplete();
        if (m_durationTimer <= 0 || !m_aiActor->TargetRigidbody() || hasArrived)
            return ContinuousBehaviorResult::Finished;
        UseSkill2();
        return ContinuousBehaviorResult::Continue;
    }

    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        // Under the same condition that set it; otherwise an override from elsewhere would be
        // wiped out.
        if (ContinuesOnPathComplete) m_aiAnimator->OverrideIdleAnimation.clear();
        m_aiShooter->ManualGunAngle = false;
        UpdateCooldowns();
        m_aiActor->SuppressTargetSwitch = false;
    }

    // The steps that the other peer repeats.

    void UseSkill() {
        TellPeer<&ZivuvezIvovWalkAndShoot::UseSkill>();
        // The path is left alone here, unlike in the fan, since the walk goes on.
        // EndContinuousUpdate allows target switches again.
        m_aiActor->SuppressTargetSwitch = true;
        BeginGatling(m_gameObject);
    }

    void UseSkillTemp() {
        TellPeer<&ZivuvezIvovWalkAndShoot::UseSkillTemp>();
        if (ContinuesOnPathComplete) m_aiAnimator->OverrideIdleAnimation = "idle_shoot";
    }

    void UseSkill2() {
        TellPeer<&ZivuvezIvovWalkAndShoot::UseSkill2>();
        if (const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody())
            ZivuvezIvovGun::FireAt(*m_aiShooter, *target, AngleVariance, OverrideBulletName);
    }

private:
    float m_durationTimer = 0;
};
CLASS(ZivuvezIvovWalkAndShoot, ZivuvezIvovGatlingBehavior, Duration, AngleVariance, ContinuesOnPathComplete,
      OverrideBulletName);

// Strikes who comes too near.
class ZivuvezIvovMelee : public BasicAttackBehavior {
public:
    // Measured from the body's centre to the middle of the target's hitbox; exactly this far is
    // already too far.
    float TriggerDistance = 4;
    float Damage = 1;
    float KnockbackForce = 30;
    Ref<GameObject> CenterPoint;
    // Has to be set above 0: no distance is below that, so with 0 the blow never lands.
    float DamageDistance = 0;  // from there
    float StickyFriction = 0.1f;

    BehaviorResult Update() override {
        if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        if (!IsReady() || !target) return BehaviorResult::Continue;
        if (Vector2::Distance(m_aiActor->specRigidbody()->UnitCenter(), HitCenter(*target)) >= TriggerDistance)
            return BehaviorResult::Continue;
        UseSkill5();
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        // The clip is the clock: when it ends or another replaces it, the attack is over.
        return m_aiActor->spriteAnimator()->IsPlaying("melee") ? ContinuousBehaviorResult::Continue
                                                               : ContinuousBehaviorResult::Finished;
    }

    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        UpdateCooldowns();
        // Pairs with the Add in UseSkill5. Left in, the handler would go on hearing events after
        // the blow, and the next Add could double it.
        m_aiActor->spriteAnimator()->AnimationEventTriggered.Remove<&ZivuvezIvovMelee::HandleAnimationEvent>(this);
    }

    bool IsOverridable() const override { return false; }

    // The steps that the other peer repeats.

    void UseSkill5() {
        TellPeer<&ZivuvezIvovMelee::UseSkill5>();
        m_aiAnimator->PlayUntilFinished("melee", true);
        m_aiActor->ClearPath();
        m_aiActor->spriteAnimator()->AnimationEventTriggered.Add<&ZivuvezIvovMelee::HandleAnimationEvent>(this);
    }

    // Called at the melee_hit frame, not at the start of the clip, so the distance is measured
    // anew and a target that has got away is spared. An invulnerable target or an ethereal player
    // takes no damage, while a breakable prop is hit whether it has health or not.
    void UseSkill11() {
        constexpr float kPropDamage = 1000;
        TellPeer<&ZivuvezIvovMelee::UseSkill11>();
        SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        if (!target) return;
        const Vector2 way = HitCenter(*target) - Vector2(CenterPoint->transform()->Position());
        if (way.Magnitude() >= DamageDistance) return;
        const auto* player = As<PlayerController>(target->gameActor());
        HealthHaver* health = target->healthHaver();
        if (health && health->IsVulnerable() && !(player && player->IsEthereal.Value()))
            Strike(*target, *health, way.Normalized());
        if (MajorBreakable* prop = target->majorBreakable()) prop->ApplyDamage(kPropDamage, way.Normalized(), true);
    }

private:
    void HandleAnimationEvent(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
        if (clip->GetFrame(frame).eventInfo == "melee_hit") UseSkill11();
    }

    void Strike(const SpeculativeRigidbody& target, HealthHaver& health, Vector2 direction) const {
        health.ApplyDamage(Damage, direction, m_aiActor.Get());
        if (KnockbackDoer* knockback = target.knockbackDoer()) knockback->ApplyKnockback(direction, KnockbackForce);
        StickyFrictionManager::Instance()->RegisterCustomStickyFriction(StickyFriction, 0, false);
    }
};
CLASS(ZivuvezIvovMelee, BasicAttackBehavior, TriggerDistance, Damage, KnockbackForce, CenterPoint, DamageDistance,
      StickyFriction);
