/*
 * Throws the creature a set distance along a picked direction, with an optional charge before and
 * bullet pattern during it. Update picks the direction and leaves Idle; ContinuousUpdate passes
 * from Charge to Dash and finishes when the timer that Upkeep counts down runs out;
 * EndContinuousUpdate returns to Idle and settles the cooldown and a possible second dash. State
 * changes go through SetState, which calls Charge, Dash and EndDash. These steps announce
 * themselves with TellPeer and leave m_state alone, so the flags they need, such as m_shouldFire,
 * are set inside the steps.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "ai/BasicAttackBehavior.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/ChangingLooks.h"
#include "ai/JumpWay.h"
#include "bulletscript/BulletScriptSource.h"
#include "combat/shots/AfterImageTrailController.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/TrailRenderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/CollisionData.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"

ENUM(DashBehaviorDashDirection, PerpendicularToTarget = 10, KindaTowardTarget = 20, TowardTarget = 25, Random = 30);
ENUM(DashBehaviorDashState, Idle = 0, Charge = 1, Dash = 2);

// Covers a short way in no time, and may fire a pattern meanwhile.
class DashBehavior : public BasicAttackBehavior {
public:
    using DashDirection = DashBehaviorDashDirection;
    using DashState = DashBehaviorDashState;

    DashDirection dashDirection = DashDirection::Random;
    float quantizeDirection = 0;  // degrees, above 0: only multiples of it
    float dashDistance = 0;
    float dashTime = 0;
    float postDashSpeed = 0;     // with which it slides on
    float doubleDashChance = 0;  // of another one at once
    bool avoidTarget = false;
    Ref<GameObject> ShootPoint;
    BulletScriptSelector bulletScript;
    bool fireAtDashStart = false;  // else when the animation says so, or at the end
    bool stopOnCollision = false;
    std::string chargeAnim;
    std::string dashAnim;
    bool doDodgeDustUp = false;
    bool warpDashAnimLength = true;
    bool hideShadow = false;
    bool hideGun = false;
    bool toggleTrailRenderer = false;
    bool enableShadowTrail = false;

    void Start() override {
        BasicAttackBehavior::Start();
        m_trailRenderer = m_aiActor->gameObject()->GetComponentInChildren<TrailRenderer>();
        if (toggleTrailRenderer && m_trailRenderer) m_trailRenderer->SetEnabled(false);
        m_shadowTrail = m_aiActor->GetComponent<AfterImageTrailController>();
        if (HasPattern())
            m_aiActor->spriteAnimator()->AnimationEventTriggered.Add<&DashBehavior::HandleAnimationEvent>(this);
        if (stopOnCollision) m_aiActor->specRigidbody()->OnCollision.Add<&DashBehavior::HandleCollision>(this);
    }

    void Upkeep() override {
        BasicAttackBehavior::Upkeep();
        DecrementTimer(m_dashTimer);
    }

    BehaviorResult Update() override {
        UseSkill4();
        BehaviorResult result = BasicAttackBehavior::Update();
        if (result != BehaviorResult::Continue || !IsReady() || !m_aiActor->TargetRigidbody()) return result;
        // Has to precede SetState, since Charge and Dash run inside that call and both face along
        // m_dashDirection.
        UseSkill5();
        SetState(chargeAnim.empty() ? DashState::Dash : DashState::Charge);
        m_updateEveryFrame = true;
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        // HandleCollision can set Idle between two updates; EndDash has then run already, and this
        // just ends the attack.
        if (m_state == DashState::Idle) return ContinuousBehaviorResult::Finished;
        if (m_state == DashState::Charge) {
            if (!m_aiAnimator->IsPlaying(chargeAnim)) SetState(DashState::Dash);
            return ContinuousBehaviorResult::Continue;
        }
        DashVFX();
        return m_dashTimer <= 0 ? ContinuousBehaviorResult::Finished : ContinuousBehaviorResult::Continue;
    }

    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        m_updateEveryFrame = false;
        // For a slide the velocity override and the facing lock stay on; otherwise both are handed
        // back here.
        if (postDashSpeed > 0) {
            m_aiActor->BehaviorVelocity = m_dashDirection * postDashSpeed;
        } else {
            m_aiActor->BehaviorOverridesVelocity = false;
            m_aiAnimator->LockFacingDirection = false;
        }
        // Runs EndDash if the dash is still on. After a collision the state is Idle already, so
        // nothing is done twice.
        SetState(DashState::Idle);
        UpdateCooldowns();
        // At most two dashes in a row: the flag set after the first makes the second return here
        // with its cooldown intact. With a chance of 0.25, a roll of 0.1 grants the second dash
        // and 0.25 does not.
        if (std::exchange(m_lastDashWasDouble, false) || doubleDashChance <= 0) return;
        if (::Random::Value() >= doubleDashChance) return;
        m_cooldownTimer = 0;
        m_lastDashWasDouble = true;
    }

    // The steps of an attack that the other peer repeats by their names.

    void UseSkill4() {
        TellPeer<&DashBehavior::UseSkill4>();
        m_shadow.Find(*m_aiActor);
    }

    void UseSkill5() {
        TellPeer<&DashBehavior::UseSkill5>();
        m_dashDirection = GetDashDirection();
    }

    void Charge() {
        TellPeer<&DashBehavior::Charge>();
        Face();
        m_aiAnimator->PlayUntilFinished(chargeAnim, true);
        m_aiActor->ClearPath();
        // If the velocity was overridden already, as in the slide of an earlier dash, it is kept
        // through the charge; otherwise the creature halts.
        if (std::exchange(m_aiActor->BehaviorOverridesVelocity, true)) return;
        m_aiActor->BehaviorVelocity = {};
    }

    void Dash() {
        TellPeer<&DashBehavior::Dash>();
        // Armed anew for each dash and cleared by StartPattern, so the start, the animation event
        // and EndDash share one shot of the pattern.
        m_shouldFire = HasPattern();
        Face();
        if (!dashAnim.empty()) m_aiAnimator->PlayUntilFinished(dashAnim, false, {}, warpDashAnimLength ? dashTime : -1);
        if (doDodgeDustUp) {
            m_cachedDoDustups = std::exchange(m_aiActor->DoDustUps, false);
            GameManager::Instance()->Dungeon()->dungeonDustups.InstantiateDodgeDustup(
                m_dashDirection, m_aiActor->specRigidbody()->UnitBottomCenter());
            // Counts as grounded at take-off, so an airborne frame has to be seen before a landing
            // can be.
            m_cachedGrounded = true;
        }
        ToggleLooks(true);
        if (enableShadowTrail) Audio::Post("Play_ENM_zovovidazi_dash_01", LeadingPlayer()->gameObject());
        m_dashTimer = dashTime;
        m_aiActor->ClearPath();
        m_aiActor->BehaviorOverridesVelocity = true;
        // A distance of 6 in 0.3 seconds makes a speed of 20. dashTime is the divisor and has to
        // be above 0.
        m_aiActor->BehaviorVelocity = m_dashDirection * (dashDistance / dashTime);
        if (HasPattern() && fireAtDashStart) Fire();
    }

    void DashVFX() {
        constexpr float kWithoutTrail = 0.1f;
        TellPeer<&DashBehavior::DashVFX>();
        if (doDodgeDustUp) {
            bool isGrounded = m_aiActor->spriteAnimator()->QueryGroundedFrame();
            // A landing is a change from airborne to grounded. The exchange stands first in the
            // condition because it must store this frame's state even when the other tests fail.
            if (!std::exchange(m_cachedGrounded, isGrounded) && isGrounded && !m_aiActor->IsFalling()) {
                GameManager::Instance()->Dungeon()->dungeonDustups.InstantiateLandDustup(
                    m_aiActor->specRigidbody()->UnitCenter());
                m_aiActor->DoDustUps = m_cachedDoDustups;
            }
        }
        // The trail stops 0.1 seconds early: a 0.5 second dash leaves shadows for the first 0.4.
        if (enableShadowTrail && m_dashTimer <= kWithoutTrail) m_shadowTrail->spawnShadows = false;
    }

    void Fire() {
        TellPeer<&DashBehavior::Fire>();
        StartPattern();
    }

    // Doesn't tell the peer, so that EndDash, which is itself repeated there, can call it without
    // starting the pattern twice.
    void StartPattern() {
        m_bulletSource = BulletScriptSource::Run(ShootPoint, m_aiActor->bulletBank(), bulletScript);
        m_shouldFire = false;
    }

    void EndDash() {
        TellPeer<&DashBehavior::EndDash>();
        if (!dashAnim.empty()) m_aiAnimator->EndAnimationIf(dashAnim);
        // Still armed means that neither the start nor a "fire" event shot the pattern. It begins
        // now and is stopped a few lines below, hence the forced first tick.
        if (HasPattern() && m_shouldFire) {
            StartPattern();                     // the peer does so by itself
            m_bulletSource->FinishFirstTick();  // what it fires at once still comes
        }
        if (doDodgeDustUp) m_aiActor->DoDustUps = m_cachedDoDustups;
        ToggleLooks(false);
        if (postDashSpeed <= 0) m_aiActor->BehaviorVelocity = {};
        if (m_bulletSource) m_bulletSource->ForceStop();
    }

private:
    bool HasPattern() const { return !bulletScript.IsNull(); }

    // m_state changes before any step runs, and EndDash comes before the next step. Asking for the
    // current state does nothing; going from Charge straight to Idle calls no step.
    void SetState(DashState state) {
        if (m_state == state) return;
        if (std::exchange(m_state, state) == DashState::Dash) EndDash();
        if (state == DashState::Charge) Charge();
        if (state == DashState::Dash) Dash();
    }

    void Face() const {
        m_aiAnimator->LockFacingDirection = true;
        m_aiAnimator->SetFacingDirection(ToAngle(m_dashDirection));
    }

    void ToggleLooks(bool isDashing) const {
        if (hideShadow) m_shadow.SetVisible(!isDashing);
        if (hideGun && m_aiShooter) m_aiShooter->ToggleGunAndHandRenderers(!isDashing, "DashBehavior");
        if (toggleTrailRenderer && m_trailRenderer) m_trailRenderer->SetEnabled(isDashing);
        if (enableShadowTrail) m_shadowTrail->spawnShadows = isDashing;
    }

    void HandleAnimationEvent(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
        if (m_state == DashState::Dash && m_shouldFire && clip->GetFrame(frame).eventInfo == "fire") Fire();
    }

    void HandleCollision(CollisionData* collision) {
        if (m_state != DashState::Dash || collision->IsTriggerCollision()) return;
        if (collision->OtherRigidbody && collision->OtherRigidbody->projectile()) return;
        SetState(DashState::Idle);
    }

    // --- Where to ---

    std::vector<float> GetDirections() const {
        Vector2 center = m_aiActor->specRigidbody()->UnitCenter();
        const SpeculativeRigidbody* body = m_aiActor->TargetRigidbody();  // the other peer's copy may have none
        float target =
            body ? ToAngle(body->GetUnitCenter(ColliderType::Ground) - center) : m_aiAnimator->FacingDirection();
        std::vector<float> angles;
        switch (dashDirection) {
            case DashDirection::PerpendicularToTarget:
                // A coin decides which side is tried first; the other is the fallback. A target at
                // 30 degrees gives 120 and -60.
                angles = {target + 90, target - 90};
                if (OrvikUtility::RandomBool()) std::swap(angles[0], angles[1]);
                break;
            case DashDirection::KindaTowardTarget:
                // Straight ahead first, then one step to either side in random order: a target at
                // 30 with a step of 45 gives 30, -15 and 75 before quantizing. With a step of 0
                // all three are the same.
                angles = {target, target - quantizeDirection, target + quantizeDirection};
                if (OrvikUtility::RandomBool()) std::swap(angles[1], angles[2]);
                break;
            case DashDirection::TowardTarget: angles = {target}; break;
            case DashDirection::Random: angles = GetRandomDirections(); break;
        }
        if (quantizeDirection > 0)
            for (float& angle : angles) angle = OrvikMathCollege::QuantizeFloat(angle, quantizeDirection);
        return angles;
    }

    std::vector<float> GetRandomDirections() const {
        constexpr int kTries = 16;
        bool isQuantized = quantizeDirection > 0;
        // A step of 45 gives 8 angles from 0 to 315, so each can be tried once; without a step 16
        // random ones are drawn.
        std::vector<float> angles(isQuantized ? Mathf::RoundToInt(360 / quantizeDirection) : kTries);
        for (size_t i = 0; i < angles.size(); ++i)
            angles[i] = isQuantized ? quantizeDirection * static_cast<float>(i) : OrvikUtility::RandomAngle();
        // A shuffle: each place swaps with itself or a later one. Unshuffled, a free way at 0
        // degrees would win every time.
        if (isQuantized)
            for (size_t i = 0; i + 1 < angles.size(); ++i)
                std::swap(angles[i], angles[::Random::Range(static_cast<int>(i), static_cast<int>(angles.size()))]);
        return angles;
    }

    // The first that is safe, else the last.
    Vector2 GetDashDirection() const {
        // Outlives the loop, so that if no angle passes, the last one tried is returned.
        // TowardTarget offers a single angle, which is therefore taken whatever the checks say.
        Vector2 direction;
        Vector2 origin = m_aiActor->specRigidbody()->GetUnitCenter(ColliderType::Ground);
        for (float angle : GetDirections()) {
            direction = OrvikMathCollege::DegreesToVector(angle);
            JumpWay way{origin, direction, dashDistance, dashDistance, true};
            if (way.IsFree(*m_aiActor) && !(avoidTarget && LeadsIntoPlayers(direction))) break;
        }
        return direction;
    }

    bool LeadsIntoPlayers(Vector2 direction) const {
        auto leadsInto = [&](const SpeculativeRigidbody* body) {
            // A body is in the way if it is nearer than the dash plus 2 and less than 80 degrees
            // off its line. For a dash of 5 and a player 6 away, a direction 70 degrees off is
            // refused, while one 90 degrees off passes.
            constexpr float kMargin = 2, kAngle = 80;
            Vector2 way = body->GetUnitCenter(ColliderType::HitBox) -
                          m_aiActor->specRigidbody()->GetUnitCenter(ColliderType::HitBox);
            return way.Magnitude() < dashDistance + kMargin &&
                   OrvikMathCollege::AbsAngleBetween(ToAngle(way), ToAngle(direction)) < kAngle;
        };
        if (!m_aiActor->TargetRigidbody()) return false;
        if (leadsInto(m_aiActor->TargetRigidbody())) return true;
        GameManager* game = GameManager::Instance();
        if (!game->Is2PlayerMode()) return false;
        // With two players the one not targeted is checked too, unless dead.
        const PlayerController* other = game->GetOtherPlayer(As<PlayerController>(m_aiActor->PlayerTarget.Get()));
        return other && other->healthHaver()->IsAlive() && leadsInto(other->specRigidbody());
    }

    DashState m_state = DashState::Idle;
    Vector2 m_dashDirection;
    float m_dashTimer = 0;
    bool m_shouldFire = false;
    bool m_lastDashWasDouble = false;
    bool m_cachedDoDustups = false;
    bool m_cachedGrounded = false;
    ActorShadow m_shadow;
    Ref<TrailRenderer> m_trailRenderer;
    Ref<AfterImageTrailController> m_shadowTrail;
    Ref<BulletScriptSource> m_bulletSource;
};
CLASS(DashBehavior, BasicAttackBehavior, dashDirection, quantizeDirection, dashDistance, dashTime, postDashSpeed,
      doubleDashChance, avoidTarget, ShootPoint, bulletScript, fireAtDashStart, stopOnCollision, chargeAnim, dashAnim,
      doDodgeDustUp, warpDashAnimLength, hideShadow, hideGun, toggleTrailRenderer, enableShadowTrail);
