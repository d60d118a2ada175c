/*
 * Attacks of companions, which look to CompanionOwner for the room, the blank, the synergy or the
 * shooter of a volley. The bursts share one base: its Update looks for a close enemy and starts a
 * routine, which calls Announce, waits, and calls LetGo in the derived class. The others decide in
 * Update whether to begin, do their work over time in ContinuousUpdate and tidy up in
 * EndContinuousUpdate. Steps that both peers carry out call TellPeer with themselves first.
 */
#include "actors/AIActor.h"
#include "actors/AIActorBuffEffect.h"
#include "actors/AIAnimator.h"
#include "actors/AIShooter.h"
#include "actors/GameActorFireEffect.h"
#include "actors/GameActorFreezeEffect.h"
#include "actors/HealthHaver.h"
#include "ai/BasicAttackBehavior.h"
#include "ai/CompanionLeapBehavior.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/guns/VolleyUtility.h"
#include "combat/modifiers/RadialBurstInterface.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "world/effects/VFXPool.h"
#include "world/explosions/Exploder.h"

// How companions fight for their player.

// Does something to all around when an enemy comes close.
class CompanionBurstBehavior : public AttackBehaviorBase {
public:
    std::string BurstAnimation;
    float AnimationDelay = 0.125f;  // from its beginning to the burst
    float DetectRadius = 8;
    // Isn't used for detecting: a derived class takes it as the range of its fire.
    float WaveRadius = 15;
    float Cooldown = 15;

    bool IsReady() override { return m_cooldownTimer <= 0; }
    float GetMinReadyRange() override { return 0; }
    float GetMaxRange() override { return DetectRadius; }

    BehaviorResult Update() override {
        DecrementTimer(m_cooldownTimer);
        return m_cooldownTimer > 0 || !Room() ? BehaviorResult::Continue : UseSkill();
    }

    // A step that the other peer repeats by its name.
    BehaviorResult UseSkill() {
        // Sent before the search, so the peer is told whether or not an enemy is near and searches
        // for itself. The room is tested again below because a repeated step doesn't come through
        // Update.
        TellPeer<&CompanionBurstBehavior::UseSkill>();
        if (!Room()) return BehaviorResult::Continue;
        for (AIActor* enemy : Room()->GetActiveEnemies(RoomHandlerActiveEnemyType::RoomClear)) {
            // Compares squares to save the root: 8 becomes 64, and an enemy exactly 8 away is
            // still too far. The first one near enough is sufficient, as the return below keeps it
            // to one burst.
            if (SqrDistance(enemy->CenterPosition(), m_aiActor->CenterPosition()) >= DetectRadius * DetectRadius)
                continue;
            m_aiActor->StartRoutine(DoRadialBurst(this));
            // Runs from the start of the animation, so AnimationDelay is part of the cooldown.
            m_cooldownTimer = Cooldown;
            return BehaviorResult::SkipRemainingClassBehaviors;
        }
        return BehaviorResult::Continue;
    }

protected:
    // Called before the animation starts; a derived class with nothing to add leaves it out, while
    // LetGo has to be written.
    virtual void Announce() {}
    virtual void LetGo() = 0;

private:
    RoomHandler* Room() const { return m_aiActor->CompanionOwner ? m_aiActor->CompanionOwner->CurrentRoom() : nullptr; }
    // A coroutine that outlives the call which started it. It is static and takes the behavior as
    // a parameter, because parameters are kept in its frame.
    static FreeRoutine DoRadialBurst(Ref<CompanionBurstBehavior> behavior) {
        behavior->Announce();
        if (!behavior->BurstAnimation.empty()) behavior->m_aiAnimator->PlayUntilFinished(behavior->BurstAnimation);
        co_await Seconds(behavior->AnimationDelay);
        // Enemies aren't looked at again: once begun, the burst goes off even if the one that set
        // it off has left.
        behavior->LetGo();
    }

    float m_cooldownTimer = 0;
};
CLASS(CompanionBurstBehavior, AttackBehaviorBase, BurstAnimation, AnimationDelay, DetectRadius, WaveRadius, Cooldown);

// Clears all bullets, and may set the enemies on fire.
class CompanionRadialBurstBehavior : public CompanionBurstBehavior {
public:
    bool IgnitesEnemies = false;
    Ref<GameActorFireEffect> IgnitionEffect;

private:
    void LetGo() override {
        constexpr float kBlankRadius = 25, kTimeAtMaxRadius = 0.5f;
        const Vector2 center = m_aiActor->CenterPosition();
        // The fire needs no owner, but the blank is the owner's own and is left out without one.
        // Its radius of 25 doesn't depend on WaveRadius.
        if (IgnitesEnemies) Exploder::DoRadialIgnite(IgnitionEffect, center, WaveRadius);
        if (PlayerController* owner = m_aiActor->CompanionOwner)
            owner->ForceBlank(kBlankRadius, kTimeAtMaxRadius, false, true, center);
    }
};
CLASS(CompanionRadialBurstBehavior, CompanionBurstBehavior, IgnitesEnemies, IgnitionEffect);

// Fires its burst in the owner's name from the companion's center. The sound comes with the start
// of the animation, the shots AnimationDelay later.
class CompanionShootsRadialBurstBehavior : public CompanionBurstBehavior {
public:
    RadialBurstInterface Burst;
    std::string BurstAudioEvent;

private:
    void Announce() override {
        if (!BurstAudioEvent.empty()) Audio::Post(BurstAudioEvent, m_gameObject);
    }
    void LetGo() override { Burst.DoBurst(m_aiActor->CompanionOwner, m_aiActor->CenterPosition()); }
};
CLASS(CompanionShootsRadialBurstBehavior, CompanionBurstBehavior, Burst, BurstAudioEvent);

// Crouches, leaps at its target, and bites.
class VareCompanionAttackBehavior : public CompanionLeapBehavior {
public:
    float minLeapDistance = 1;
    float leapDistance = 4;
    float maxTravelDistance = 5;
    float leadAmount = 0;  // how far it looks ahead, up to 1
    float leapTime = 0.75f;
    float maximumChargeTime = 0.25f;
    std::string chargeAnim;
    std::string leapAnim;
    CustomSynergyType DebuffSynergy{};
    Ref<AIActorDebuffEffect> EnemyDebuff;  // for players with the synergy

    bool IsReady() override { return true; }
    float GetMinReadyRange() override { return leapDistance; }
    float GetMaxRange() override { return leapDistance; }

    BehaviorResult Update() override {
        if (!m_aiActor->TargetRigidbody()) return BehaviorResult::Continue;
        // Measured to the place the target is expected at, not where it is. Both limits are
        // excluded: with the defaults a leap starts between 1 and 4 units.
        float distance = WayToTarget().Magnitude();
        if (distance <= minLeapDistance || distance >= leapDistance) return BehaviorResult::Continue;
        m_aiAnimator->PlayForDuration(chargeAnim, maximumChargeTime, true);
        Crouch();
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        if (m_state == State::Leaping) {
            m_elapsed += m_deltaTime;
            // A leap ends by time, not on arrival or touch; the bite then comes from
            // EndContinuousUpdate.
            if (m_elapsed >= leapTime) return ContinuousBehaviorResult::Finished;
        } else if (m_state == State::Charging && !m_aiAnimator->IsPlaying(chargeAnim)) {
            // The target may have gone during the crouch. Resetting the state here ends the attack
            // without a leap.
            const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
            if (!target || !target->IsEnabled()) {
                m_state = State::Idle;
                return ContinuousBehaviorResult::Finished;
            }
            // Aims anew after the crouch, as the target may have moved on. A way of 7 units is cut
            // to 5 in the same direction.
            Vector2 way = WayToTarget();
            if (way.Magnitude() > maxTravelDistance) way = way.Normalized() * maxTravelDistance;
            Leap(way, leapTime);
            UseSkill();
            m_aiAnimator->PlayUntilFinished(leapAnim, true);
        }
        return ContinuousBehaviorResult::Continue;
    }

    void EndContinuousUpdate() override {
        Bite();
        CompanionLeapBehavior::EndContinuousUpdate();
    }

    // A step that the other peer repeats by its name: it leaps over pits.
    void UseSkill() {
        TellPeer<&VareCompanionAttackBehavior::UseSkill>();
        LeapOverPits();
    }

private:
    Vector2 WayToTarget() const {
        constexpr float kLeadTime = 0.75f;
        const SpeculativeRigidbody& target = *m_aiActor->TargetRigidbody();
        // With leadAmount 0.5 and a target moving at 4, the aim is 4 * 0.75 * 0.5 = 1.5 units
        // ahead. kLeadTime matches the default leapTime but doesn't follow it. The target must
        // exist, which both callers test first.
        Vector2 ahead = target.Velocity * (kLeadTime * Mathf::Clamp01(leadAmount));
        return target.GetUnitCenter(ColliderType::HitBox) + ahead - m_aiActor->specRigidbody()->UnitCenter();
    }
    void Bite() const {
        constexpr float kDamage = 5;
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        if (!target || !target->healthHaver()) return;
        target->healthHaver()->ApplyDamage(kDamage, m_aiActor->specRigidbody()->Velocity, "Vare");
        const PlayerController* owner = m_aiActor->CompanionOwner;
        // The damage above doesn't depend on the synergy. The debuff needs an owner who has it, a
        // target that is an AIActor and an effect that is set.
        if (owner && target->aiActor() && EnemyDebuff && owner->HasActiveBonusSynergy(DebuffSynergy))
            target->aiActor()->ApplyEffect(EnemyDebuff);
    }
};
CLASS(VareCompanionAttackBehavior, CompanionLeapBehavior, minLeapDistance, leapDistance, maxTravelDistance, leadAmount,
      leapTime, maximumChargeTime, chargeAnim, leapAnim, DebuffSynergy, EnemyDebuff);

// Can't be hurt, and shoots in all directions when somebody tries.
class BabyGoodMimicAttackBehavior : public BasicAttackBehavior {
public:
    std::string AttackAnimationName = "attack";
    Ref<ProjectileVolleyData> Volley;
    float TimeBetweenAttacks = 0.25f;
    int NumberOfAttacks = 10;
    VFXPool ShootVFX;

    void Start() override {
        BasicAttackBehavior::Start();
        m_aiActor->healthHaver()->ModifyDamage.Add<&BabyGoodMimicAttackBehavior::ModifyIncomingDamage>(this);
    }

    BehaviorResult Update() override {
        // Comes before the early returns, so the disguise follows the fight even when no attack is
        // possible.
        UseSkill8();
        if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
        // A hit taken before the attack is ready isn't lost: the flag stays set until it can
        // answer. Several hits still lead to one answer, and a hit during the volleys asks for
        // another.
        if (!IsReady() || !m_wasDamaged) return BehaviorResult::Continue;
        m_wasDamaged = false;
        UpdateCooldowns();
        m_continuousShotTimer = m_continuousElapsed = 0;
        m_updateEveryFrame = true;
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        if (m_continuousElapsed > TimeBetweenAttacks * static_cast<float>(NumberOfAttacks))
            return ContinuousBehaviorResult::Finished;
        m_continuousShotTimer -= OrvikTime::DeltaTime();
        if (m_continuousShotTimer <= 0) {
            FireVolley();
            // Adding keeps what the frame overshot, so the rhythm doesn't drift: a timer at -0.05
            // becomes 0.2, not 0.25. One call fires one volley at most.
            m_continuousShotTimer += TimeBetweenAttacks;
        }
        m_continuousElapsed += OrvikTime::DeltaTime();
        return BasicAttackBehavior::ContinuousUpdate();
    }

    void EndContinuousUpdate() override {
        m_updateEveryFrame = false;
        m_continuousShotTimer = m_continuousElapsed = 0;
        if (m_aiAnimator) m_aiAnimator->EndAnimationIf(AttackAnimationName);
        BasicAttackBehavior::EndContinuousUpdate();
    }

    // --- The steps that the other peer repeats by their names ---

    // Hides as a chest while its player fights.
    void UseSkill8() {
        TellPeer<&BabyGoodMimicAttackBehavior::UseSkill8>();
        const PlayerController* owner = m_aiActor->CompanionOwner;
        if (m_aiAnimator) m_aiAnimator->OverrideIdleAnimation = owner && owner->IsInCombat() ? "mimic" : "";
    }

    void FireVolley() {
        TellPeer<&BabyGoodMimicAttackBehavior::FireVolley>();
        const Vector2 direction = Random::InsideUnitCircle().Normalized();
        // Facing, effect and volley share this one random direction, so they agree.
        const float angle = ToAngle(direction);
        if (m_aiAnimator) {
            m_aiAnimator->SetFacingDirection(angle);
            m_aiAnimator->PlayUntilFinished(AttackAnimationName, true);
        }
        ShootVFX.SpawnAtPosition(m_aiActor->CenterPosition(), angle);
        VolleyUtility::FireVolley(Volley, m_aiActor->CenterPosition(), direction, m_aiActor->CompanionOwner, true);
    }

private:
    void ModifyIncomingDamage(HealthHaver*, HealthHaver::ModifyDamageEventArgs& args) {
        // Hooked up in Start. The hit is remembered before its damage is set to zero, whatever its
        // size or source.
        m_wasDamaged = true;
        args.ModifiedDamage = 0;
    }

    bool m_wasDamaged = false;
    float m_continuousShotTimer = 0, m_continuousElapsed = 0;
};
CLASS(BabyGoodMimicAttackBehavior, BasicAttackBehavior, AttackAnimationName, Volley, TimeBetweenAttacks,
      NumberOfAttacks, ShootVFX);

// "Freeze!"
class CopFreezeTargetBehavior : public BasicAttackBehavior {
public:
    float FreezeRadius = 7;
    float FreezeDelayTime = 2;  // for how long it keeps its target frozen
    Ref<GameActorFreezeEffect> FreezeEffect;

    BehaviorResult Update() override {
        constexpr float kMinDistance = 2;
        if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        if (!IsReady() || !target) return BehaviorResult::Continue;
        float distance = Vector2::Distance(m_aiActor->CenterPosition(), target->UnitCenter());
        if (distance < kMinDistance || distance > FreezeRadius) return BehaviorResult::Continue;
        DoFreeze();
        m_aiAnimator->SetFacingDirection(ToAngle(target->GetUnitCenter(ColliderType::HitBox) -
                                                 m_aiActor->specRigidbody()->GetUnitCenter(ColliderType::HitBox)));
        // Locked after turning to the target, so it keeps that facing until EndContinuousUpdate
        // unlocks it.
        m_aiAnimator->LockFacingDirection = true;
        if (!m_aiAnimator->IsPlaying(kAnimation)) m_aiAnimator->PlayUntilCancelled(kAnimation);
        m_aiActor->ClearPath();
        m_freezeTimer = FreezeDelayTime;
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        BasicAttackBehavior::ContinuousUpdate();
        DecrementTimer(m_freezeTimer);
        // Tested before DoFreeze, so the last update doesn't freeze once more.
        if (m_freezeTimer <= 0 || !m_aiActor->TargetRigidbody()) {
            m_aiAnimator->EndAnimationIf(kAnimation);
            return ContinuousBehaviorResult::Finished;
        }
        // Repeated on each update, but DoFreeze skips an enemy that is still frozen, so the effect
        // is renewed just when it has worn off during FreezeDelayTime.
        DoFreeze();
        return ContinuousBehaviorResult::Continue;
    }

    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        if (m_aiShooter) m_aiShooter->ToggleGunRenderers(true, "ShootBulletScript");
        m_aiAnimator->LockFacingDirection = false;
        m_aiAnimator->EndAnimation();
        // The cooldown starts after the freeze, not with it.
        UpdateCooldowns();
    }

    // A step that the other peer repeats by its name.
    void DoFreeze() {
        TellPeer<&CopFreezeTargetBehavior::DoFreeze>();
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        AIActor* enemy = target ? target->aiActor() : nullptr;
        if (enemy && !enemy->IsFrozen && FreezeEffect) enemy->ApplyEffect(FreezeEffect);
    }

private:
    static inline const std::string kAnimation = "freeze";

    float m_freezeTimer = 0;
};
CLASS(CopFreezeTargetBehavior, BasicAttackBehavior, FreezeRadius, FreezeDelayTime, FreezeEffect);
