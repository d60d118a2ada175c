/*
 * Holds companion attacks that run as continuous behaviours: two shields that leap to the owner
 * and clear bullets, and one that keeps stunning a target within reach. A shield crouches in
 * Update when a bullet is near the owner, leaps in ContinuousUpdate if one is still there, and
 * sets off its blank in EndContinuousUpdate. The knight's shield reuses that flow and changes it
 * through the virtual hooks. Steps that call TellPeer are methods of their own because the other
 * peer repeats them by name.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/CompanionLeapBehavior.h"
#include "ai/SeekTargetBehavior.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "engine/audio/Audio.h"
#include "items/active/SilencerInstance.h"
#include "items/allies/SackKnightController.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/StaticReferenceManager.h"
#include "world/SpawnManager.h"

// How companions keep harm from their player.

// Leaps to its player when a bullet comes close to him, and clears the bullets around itself.
class ShieldPlayerBehavior : public CompanionLeapBehavior {
public:
    float BlankRadius = 5;
    float Cooldown = 10;
    std::string AnimationName = "block";
    float AnimationTime = 0.5f;  // until it has finished when not above 0
    Ref<GameObject> BlankVFXPrefab;

    bool IsReady() override { return true; }
    // These ranges set no real limit; Update decides by the cooldown, the target and the bullets.
    float GetMinReadyRange() override { return -1; }
    float GetMaxRange() override { return std::numeric_limits<float>::max(); }

    void Start() override {
        CompanionLeapBehavior::Start();
        // If there are several seek behaviours the last one is kept; with none, HoldBack does
        // nothing.
        for (MovementBehaviorBase* behavior : m_aiActor->behaviorSpeculator()->MovementBehaviors)
            if (auto* seek = As<SeekTargetBehavior>(behavior)) m_seekBehavior = seek;
    }

    BehaviorResult Update() override {
        DecrementTimer(m_cooldownTimer);
        // Runs before the early return, so that the seek behaviour hears both that the cooldown
        // has begun and that it is over.
        ShowReadiness();
        // The search walks through all projectiles, so it comes last, after the cheap tests.
        if (m_cooldownTimer > 0 || !m_aiActor->TargetRigidbody() || !CanShield() || !GetNearestEnemyProjectile())
            return BehaviorResult::Continue;
        Crouch();
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        constexpr float kLeapTime = 0.25f;
        if (m_state == State::Charging) {
            // The bullet may have gone since the crouch. The search also gives null without an
            // owner, so the leap below can use the owner without a test of its own.
            if (!GetNearestEnemyProjectile()) {
                m_state = State::Idle;
                return ContinuousBehaviorResult::Finished;
            }
            // The way is measured once, so it lands where the owner stood at the start of the
            // leap, even if he moves on meanwhile.
            Leap(m_aiActor->CompanionOwner->CenterPosition() - Center(), kLeapTime);
            BeginLeap();
            if (AnimationTime > 0)
                m_aiAnimator->PlayForDuration(AnimationName, AnimationTime, true);
            else
                m_aiAnimator->PlayUntilFinished(AnimationName, true);
        } else if (m_state == State::Leaping) {
            m_elapsed += m_deltaTime;
            // With updates of 0.1 seconds the leap ends in the third one, at 0.3. The cooldown
            // starts only here, when the leap is complete.
            if (m_elapsed < kLeapTime) return ContinuousBehaviorResult::Continue;
            m_cooldownTimer = CurrentCooldown();
            return ContinuousBehaviorResult::Finished;
        }
        return ContinuousBehaviorResult::Continue;
    }

    void EndContinuousUpdate() override {
        // The blank comes last, so it is centred on where the companion has ended up and not on
        // where it started.
        CompanionLeapBehavior::EndContinuousUpdate();
        DoMicroBlank();
    }

    // --- The steps that the other peer repeats by their names ---

    // Stays close while it is ready.
    void UseSkill() {
        TellPeer<&ShieldPlayerBehavior::UseSkill>();
        HoldBack();
    }
    void UseSkill2() {
        TellPeer<&ShieldPlayerBehavior::UseSkill2>();
        LeapOverPits();
    }

protected:
    // Hooks for derived classes. The two that call a step also choose the name under which the
    // other peer hears of it.
    virtual void ShowReadiness() { UseSkill(); }
    virtual void BeginLeap() { UseSkill2(); }
    virtual bool CanShield() const { return true; }
    virtual float CurrentCooldown() const { return Cooldown; }
    virtual void DoMicroBlank() {
        constexpr float kSpeed = 20, kDistortionRadius = 3, kPushForce = 3, kPushRadius = 3, kKnockbackForce = 30,
                        kKnockbackRadius = 3, kTimeAtMaxRadius = 0.25f;
        // Loaded at the first blank if no prefab was set, and kept for later ones.
        if (!BlankVFXPrefab) BlankVFXPrefab = OrvikResources::Load("Global VFX/BlankVFX_Ghost");
        Audio::Post("Play_OBJ_silenceblank_small_01", m_gameObject);
        GameObject::Create("silencer")
            ->AddComponent<SilencerInstance>()
            ->TriggerSilencer(Center(), kSpeed, BlankRadius, BlankVFXPrefab, 0, kDistortionRadius, kPushForce,
                              kPushRadius, kKnockbackForce, kKnockbackRadius, kTimeAtMaxRadius,
                              m_aiActor->CompanionOwner, false);
    }
    void HoldBack() const {
        if (m_seekBehavior) m_seekBehavior->ExternalCooldownSource = m_cooldownTimer <= 0;
    }

private:
    // Within reach of the player; null when there is none.
    Projectile* GetNearestEnemyProjectile() const {
        const PlayerController* owner = m_aiActor->CompanionOwner;
        if (!owner) return nullptr;
        Projectile* nearest = nullptr;
        // Distances are compared as squares: with a BlankRadius of 5 the limit is 25, so a bullet
        // 4 away counts with 16, while one exactly 5 away does not. Each hit lowers the limit for
        // the rest.
        float nearestDistance = BlankRadius * BlankRadius;
        for (Projectile* projectile : StaticReferenceManager::AllProjectiles()) {
            if (!projectile || !projectile->collidesWithPlayer || !projectile->specRigidbody()) continue;
            // A bullet owned by a player is no reason to shield, even if it can hit players.
            if (As<PlayerController>(projectile->Owner())) continue;
            float distance = SqrDistance(projectile->specRigidbody()->UnitCenter(), owner->CenterPosition());
            if (distance >= nearestDistance) continue;
            nearest = projectile;
            nearestDistance = distance;
        }
        return nearest;
    }

    Ref<SeekTargetBehavior> m_seekBehavior;
    float m_cooldownTimer = 0;
};
CLASS(ShieldPlayerBehavior, CompanionLeapBehavior, BlankRadius, Cooldown, AnimationName, AnimationTime, BlankVFXPrefab);

// The knight does so only in his holy form.
class SackKnightShieldBehavior : public ShieldPlayerBehavior {
public:
    using SackKnightPhase = SackKnightController::SackKnightPhase;

    float HolyKnightCooldownTime = 5;
    float AngelicKnightCooldownTime = 5;

    SackKnightShieldBehavior() { AnimationName = "shield"; }

    void Start() override {
        ShieldPlayerBehavior::Start();
        m_knight = m_aiActor->GetComponent<SackKnightController>();
    }

    // The step that the other peer repeats by its name.
    void UseSkill() {
        TellPeer<&SackKnightShieldBehavior::UseSkill>();
        LeapOverPits();
    }

private:
    // In this class UseSkill means the leap over pits, which the base calls UseSkill2. So
    // readiness must not go through the base's UseSkill, and is not told to the other peer.
    void ShowReadiness() override { HoldBack(); }
    void BeginLeap() override { UseSkill(); }
    bool CanShield() const override { return m_knight && m_knight->CurrentForm == SackKnightPhase::HOLY_KNIGHT; }
    float CurrentCooldown() const override {
        // CanShield lets only HOLY_KNIGHT begin, so the other two cooldowns apply when the form
        // changes during the leap. CanShield has also made sure that m_knight was there.
        if (m_knight->CurrentForm == SackKnightPhase::ANGELIC_KNIGHT) return AngelicKnightCooldownTime;
        return m_knight->CurrentForm == SackKnightPhase::HOLY_KNIGHT ? HolyKnightCooldownTime : 1;
    }
    void DoMicroBlank() override {
        spkSpriteAnimator* animator = m_aiActor->spriteAnimator();
        // The clip is looked up first, so a companion without it goes straight on to the blank.
        if (animator && animator->GetClipByName("owl_hoot")) animator->PlayForDuration("owl_hoot", -1, "owl_idle");
        ShieldPlayerBehavior::DoMicroBlank();
    }

    Ref<SackKnightController> m_knight;
};
CLASS(SackKnightShieldBehavior, ShieldPlayerBehavior, HolyKnightCooldownTime, AngelicKnightCooldownTime);

// Keeps its target dazed for as long as it is close.
class StunEnemiesBehavior : public CompanionLeapBehavior {
public:
    float StunDuration = 1;
    float Cooldown = 0;
    float maxAttackDistance = 1;
    std::string AnimationName;
    Ref<GameObject> StunVFX;

    bool IsReady() override { return true; }
    float GetMinReadyRange() override { return ReadyRange(); }
    float GetMaxRange() override { return ReadyRange(); }

    BehaviorResult Update() override {
        DecrementTimer(m_cooldownTimer);
        if (m_cooldownTimer > 0 || !m_aiActor->TargetRigidbody()) return BehaviorResult::Continue;
        return UseSkill();
    }

    ContinuousBehaviorResult ContinuousUpdate() override { return UseSkill2(); }

    // --- The steps that the other peer repeats by their names ---

    BehaviorResult UseSkill() {
        TellPeer<&StunEnemiesBehavior::UseSkill>();
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        if (!target) return BehaviorResult::Continue;
        // A target that is no AIActor passes over this test and can still be stunned if it has a
        // BehaviorSpeculator.
        if (const AIActor* enemy = target->aiActor())
            if (!enemy->IsNormalEnemy || !IsVulnerable(*enemy)) return BehaviorResult::Continue;
        if (!m_aiActor->HasLineOfSightToTarget() || Distance(*target) >= maxAttackDistance)
            return BehaviorResult::Continue;
        BehaviorSpeculator* mind = target->behaviorSpeculator();
        if (!mind) return BehaviorResult::Continue;
        PlayAnimation();
        mind->Stun(StunDuration);
        m_updateEveryFrame = true;
        m_cooldownTimer = Cooldown;
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult UseSkill2() {
        TellPeer<&StunEnemiesBehavior::UseSkill2>();
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        // The limits differ at the edge: at exactly maxAttackDistance a stun does not begin, but
        // one that is running goes on.
        if (!target || Distance(*target) > maxAttackDistance) return ContinuousBehaviorResult::Finished;
        m_aiActor->ClearPath();
        BehaviorSpeculator* mind = target->behaviorSpeculator();
        if (!mind) return ContinuousBehaviorResult::Continue;
        // A target that has become invulnerable ends the attack, whereas one without a
        // BehaviorSpeculator only leaves this update without effect.
        if (!IsVulnerable(*mind)) return ContinuousBehaviorResult::Finished;
        PlayAnimation();
        if (mind->IsStunned())
            mind->UpdateStun(StunDuration);
        else
            mind->Stun(StunDuration);
        // Set again in each update that stuns, so the cooldown counts from the last stun and not
        // from the first.
        m_cooldownTimer = Cooldown;
        return ContinuousBehaviorResult::Continue;
    }

private:
    static bool IsVulnerable(const OrvikBehaviour& enemy) {
        return !enemy.healthHaver() || enemy.healthHaver()->IsVulnerable();
    }
    float Distance(const SpeculativeRigidbody& target) const {
        return Vector2::Distance(Center(), GetTargetPoint(target));
    }
    // It comes closer to others than to a boss over a pit.
    float ReadyRange() const {
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        // Only the ready range grows, with the defaults from 1 to 2. The stun itself still needs
        // maxAttackDistance.
        bool isPitBoss = target && target->aiActor() && target->healthHaver() && target->healthHaver()->IsBoss() &&
                         GameManager::Instance()->Dungeon()->CellSupportsFalling(target->UnitCenter());
        return maxAttackDistance + (isPitBoss ? 1 : 0);
    }
    void PlayAnimation() {
        // ContinuousUpdate comes here again and again; the test for a running animation keeps it
        // from restarting and from ordering another effect each time. Without an animation name
        // there is no effect either.
        if (AnimationName.empty() || m_aiAnimator->IsPlaying(AnimationName)) return;
        m_aiAnimator->PlayUntilFinished(AnimationName);
        if (StunVFX) m_aiActor->StartRoutine(HandleDelayedSpawnStunVFX(m_aiActor, StunVFX));
    }
    static FreeRoutine HandleDelayedSpawnStunVFX(Ref<AIActor> companion, Ref<GameObject> effect) {
        constexpr Vector2 kHand(0.625f, -0.0625f);
        co_await Seconds(0.75f);
        // The facing is read after the wait, so the effect appears on the side to which the
        // companion has turned by then. At an angle of 120 the hand lies at -0.625 instead of
        // 0.625.
        bool facesRight = OrvikMathCollege::AbsAngleBetween(companion->aiAnimator()->FacingDirection(), 0) < 90;
        Vector2 place = companion->CenterPosition() + Vector2(facesRight ? kHand.x : -kHand.x, kHand.y);
        GameObject* spawned = SpawnManager::SpawnVFX(effect, place);
        if (spawned) spawned->transform()->SetParent(companion->transform());
    }

    float m_cooldownTimer = 0;
};
CLASS(StunEnemiesBehavior, CompanionLeapBehavior, StunDuration, Cooldown, maxAttackDistance, AnimationName, StunVFX);
