/*
 * Holds two behaviours that make a pair of brothers work around one target. The first is a charge
 * in states: priming, charging and, after a hit, bouncing. The host makes the decisions, and
 * TellPeer passes its steps on; a static cooldown shared by the brothers keeps them from charging
 * one after the other too soon. The second is a movement that sends each brother to his own side
 * of the target. Both look up the other brother once in Start and must allow for his being gone
 * later.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "ai/AttackSign.h"
#include "ai/MovementBehaviorBase.h"
#include "ai/RushBehavior.h"
#include "bosses/brothers/BroController.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "engine/scene/WorldStatic.h"
#include "physics/CollisionData.h"
#include "physics/SpeculativeRigidbody.h"

using namespace OrvikMathCollege;

// Null when there is no other brother; the callers keep the result and test it before use.
static AIActor* OtherBro(GameObject* me) {
    const BroController* other = BroController::GetOtherBro(me);
    return other ? other->aiActor() : nullptr;
}

static Vector2 HitCenter(const SpeculativeRigidbody& body) { return body.GetUnitCenter(ColliderType::HitBox); }

ENUM(BulletBroRepositionBehaviorFireState, Idle = 0, Priming = 1, Charging = 2, Bouncing = 3);

// When both brothers stand on the same side of the target, one charges past it to the other side. Whoever is left alone
// charges wherever it stands.
class BulletBroRepositionBehavior : public RushBehavior {
public:
    using FireState = BulletBroRepositionBehaviorFireState;

    float triggerAngle = 30;
    std::string primeAnim;
    std::string primeVfx;  // of its animator
    bool HideGun = false;
    float StaticCooldown = 0;  // for both brothers
    bool ChargesAlone = false;

    static inline float s_staticCooldown = 0;
    // The frame in which the shared cooldown was last counted down, so that two brothers don't do
    // it twice.
    static inline int s_lastStaticUpdateFrameNum = -1;

    void Start() override {
        RushBehavior::Start();
        m_aiActor->specRigidbody()->OnCollision.Add<&BulletBroRepositionBehavior::HandleCollision>(this);
        m_otherBro = OtherBro(m_gameObject);
    }

    void Upkeep() override {
        RushBehavior::Upkeep();
        // The first brother to come here in a frame stores its number and counts down; the second
        // finds the same number and returns. With 2 seconds left and a frame of 0.1, both together
        // leave 1.9 and not 1.8.
        if (s_staticCooldown <= 0 ||
            std::exchange(s_lastStaticUpdateFrameNum, Time::FrameCount()) == Time::FrameCount())
            return;
        s_staticCooldown = std::max(0.0f, s_staticCooldown - m_deltaTime);
    }

    bool IsReady() override { return RushBehavior::IsReady() && s_staticCooldown <= 0; }

    BehaviorResult Update() override {
        if (BehaviorResult result = RushBehavior::Update(); result != BehaviorResult::Continue) return result;
        // True only in the update in which he turns from paired to alone, so the cooldown is
        // started once. That also happens in the first update if he never had a brother.
        if (!std::exchange(m_isAlone, IsAlone()) && m_isAlone) UpdateCooldowns();  // it rages first
        if ((m_isAlone && !ChargesAlone) || !IsReady() || !m_aiActor->TargetRigidbody())
            return BehaviorResult::Continue;
        // When UseSkill refuses, the result is Continue, so other behaviours get their turn and no
        // cooldown is spent.
        return UseSkill() ? BehaviorResult::RunContinuous : BehaviorResult::Continue;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        switch (m_state) {
            case FireState::Idle: break;
            case FireState::Priming:
                if (m_aiAnimator->IsPlaying(primeAnim)) break;
                // The target may be lost during the priming animation; then the attack ends before
                // any charge.
                if (!m_aiActor->TargetRigidbody()) return ContinuousBehaviorResult::Finished;
                SetState(FireState::Charging);
                break;
            case FireState::Charging:
                // This call steers as well as tests, so it has to be made on each update of the
                // charge.
                if (UseSkill2()) return ContinuousBehaviorResult::Finished;
                break;
            case FireState::Bouncing:
                if (!m_aiAnimator->IsPlaying(hitAnim)) return ContinuousBehaviorResult::Finished;
                break;
        }
        return ContinuousBehaviorResult::Continue;
    }

    void EndContinuousUpdate() override {
        RushBehavior::EndContinuousUpdate();
        m_updateEveryFrame = false;
        // Also the way out when the attack is broken off: if he is still charging, SetState ends
        // the rush first, and StartIdle gives back gun, velocity and facing.
        SetState(FireState::Idle);
        UpdateCooldowns();
    }

    // The steps of an attack that the other peer repeats by their names.

    // Whether the charge begins.
    bool UseSkill() {
        TellPeer<&BulletBroRepositionBehavior::UseSkill>();
        const SpeculativeRigidbody* body = m_aiActor->TargetRigidbody();
        if (!body) return false;
        const Vector2 target = HitCenter(*body);
        m_cachedTargetCenter = target;
        ChooseGoal(target);
        // The peer stops here with its goal set, as the states reach it as steps of their own. For
        // the host the angle between the brothers, seen from the target, decides: at 10 and 30
        // degrees they are 20 apart, less than the default 30, so he charges; at 10 and 60 he
        // doesn't. Alone, the angle isn't asked for.
        if (RepeatsHost() || (!IsAlone() && AbsAngleBetween(ToAngle(Center() - target),
                                                            ToAngle(OtherCenter() - target)) >= triggerAngle))
            return false;
        // Gives UseSkill2 a first angle to compare with; an old one could end the charge at its
        // first step.
        m_lastAngleToTarget = ToAngle(m_targetCenter - Center());
        SetState(FireState::Priming);
        // Added to the shared value, so the other brother's IsReady fails too until it has run
        // out.
        s_staticCooldown += StaticCooldown;
        m_updateEveryFrame = true;
        return true;
    }

    // True when it has passed its goal.
    bool UseSkill2() {
        constexpr float kTurn = 135;
        TellPeer<&BulletBroRepositionBehavior::UseSkill2>();
        const SpeculativeRigidbody* body = m_aiActor->TargetRigidbody();
        // While the brother lives, the goal follows the target. Alone, it is measured from his own
        // centre and would swing to the other side once he passed the target, so the first goal is
        // kept.
        if (!IsAlone()) ChooseGoal(body ? HitCenter(*body) : m_cachedTargetCenter);
        const Vector2 way = m_targetCenter - Center();
        const float angle = ToAngle(way);
        // Passing the goal turns the direction to it around: from 0 to 180 degrees is more than
        // 135 and ends the charge, while a shift from 0 to 20 as the target moves only steers it.
        if (AbsAngleBetween(angle, m_lastAngleToTarget) > kTurn) return true;
        m_aiActor->BehaviorVelocity = way.Normalized() * chargeSpeed;
        m_aiAnimator->SetFacingDirection(angle);
        m_lastAngleToTarget = angle;
        return false;
    }

    void StartIdle() {
        TellPeer<&BulletBroRepositionBehavior::StartIdle>();
        // Set here although SetState has done it, because the peer runs this step directly. The
        // other steps do the same.
        m_state = FireState::Idle;
        ToggleGun(true);
        m_aiActor->BehaviorOverridesVelocity = false;
        m_aiAnimator->LockFacingDirection = false;
    }

    void StartPriming() {
        TellPeer<&BulletBroRepositionBehavior::StartPriming>();
        m_state = FireState::Priming;
        ToggleGun(false);
        m_aiAnimator->PlayUntilFinished(primeAnim, true);
        if (!primeVfx.empty()) m_aiAnimator->PlayVfx(primeVfx);
        AttackSign::Sound(*m_aiActor, AttackKind::Rush);
        m_aiActor->ClearPath();
        // Overriding with a zero velocity holds him in place while he primes.
        m_aiActor->BehaviorOverridesVelocity = true;
        m_aiActor->BehaviorVelocity = {};
    }

    void StartCharging() {
        TellPeer<&BulletBroRepositionBehavior::StartCharging>();
        m_state = FireState::Charging;
        ToggleGun(false);
        m_aiActor->ClearPath();
        m_aiActor->BehaviorOverridesVelocity = true;
        const Vector2 way = m_targetCenter - Center();
        m_aiActor->BehaviorVelocity = way.Normalized() * chargeSpeed;
        m_aiAnimator->LockFacingDirection = true;
        m_aiAnimator->SetFacingDirection(ToAngle(way));
        BeginRush(ToAngle(way), true);
    }

    void EndCharging() {
        TellPeer<&BulletBroRepositionBehavior::EndCharging>();
        // Leaves Bouncing as the state, which the peer keeps until a StartIdle reaches it. On the
        // host, SetState then puts in the state that was asked for.
        m_state = FireState::Bouncing;
        m_aiAnimator->PlayUntilFinished(hitAnim, true);
        EndRush();
        m_aiAnimator->EndAnimationIf(chargeAnim);
    }

private:
    Vector2 OtherCenter() const { return m_otherBro->specRigidbody()->UnitCenter(); }

    // Tests the reference first, since the brother may be destroyed and not just dead.
    bool IsAlone() const { return !m_otherBro || m_otherBro->healthHaver()->IsDead(); }

    // Beyond the target, away from the other brother.
    void ChooseGoal(Vector2 target) {
        constexpr float kDistance = 7;
        const Vector2 from = IsAlone() ? Center() : OtherCenter();
        // With the other brother at (4, 0) and the target at (10, 0), the goal is (17, 0): 7 units
        // beyond the target on the same line.
        m_targetCenter = target + (target - from).Normalized() * kDistance;
    }

    void SetState(FireState state) {
        // Asking for the current state does nothing, so no animation or sound starts twice.
        if (m_state == state) return;
        // Every way out of Charging goes through EndCharging, which ends the rush. Bouncing has no
        // start step below because this call has already done its work.
        if (m_state == FireState::Charging) EndCharging();
        m_state = state;
        if (state == FireState::Idle) StartIdle();
        if (state == FireState::Priming) StartPriming();
        if (state == FireState::Charging) StartCharging();
    }

    void HandleCollision(CollisionData*) {
        // Only a living brother on the host bounces, and only from a charge; the peer is told
        // through EndCharging.
        if (m_state == FireState::Charging && !RepeatsHost() && m_aiActor->healthHaver()->IsAlive())
            SetState(FireState::Bouncing);
    }

    void ToggleGun(bool value) const {
        if (HideGun && m_aiShooter) m_aiShooter->ToggleGunAndHandRenderers(value, "BulletBroRepositionBehavior");
    }

    FireState m_state = FireState::Idle;
    Ref<AIActor> m_otherBro;
    bool m_isAlone = false;
    Vector2 m_targetCenter;         // where the charge goes
    float m_lastAngleToTarget = 0;  // degrees
    // Where the target was when the attack began; used if it vanishes during the charge.
    Vector2 m_cachedTargetCenter;
};
CLASS(BulletBroRepositionBehavior, RushBehavior, triggerAngle, primeAnim, primeVfx, HideGun, StaticCooldown,
      ChargesAlone);
WORLD_STATIC(BulletBroRepositionBehavior::s_staticCooldown);
WORLD_STATIC(BulletBroRepositionBehavior::s_lastStaticUpdateFrameNum);

// The brothers take their target between them.
class RizozaRudUeekTargetBehavior : public MovementBehaviorBase {
public:
    bool StopWhenInRange = true;
    float CustomRange = -1;
    float PathInterval = 0.25f;

    void Start() override {
        MovementBehaviorBase::Start();
        m_otherBro = OtherBro(m_gameObject);
    }

    void Upkeep() override {
        MovementBehaviorBase::Upkeep();
        DecrementTimer(m_repathTimer);
    }

    BehaviorResult Update() override {
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        if (!target) return BehaviorResult::Continue;
        // He stops only if he is in range, can hit the target and isn't too close to his brother.
        // Otherwise he keeps moving, even when near enough to shoot.
        if (StopWhenInRange && !IsInHisWay() && m_aiActor->DesiredCombatDistance() >= m_aiActor->DistanceToTarget() &&
            CanHit()) {
            m_aiActor->ClearPath();
            return BehaviorResult::Continue;
        }
        if (m_repathTimer <= 0) {
            // Flanks only with a brother and a free line of fire; else he goes straight for the
            // target. Flank uses m_otherBro untested, so the check here has to stay.
            m_aiActor->PathfindToPosition(m_otherBro && CanHit() ? Flank(HitCenter(*target)) : target->UnitCenter());
            m_repathTimer = PathInterval;
        }
        // Returned between two searches as well, so he keeps to his path until the next one is
        // due.
        return BehaviorResult::SkipRemainingClassBehaviors;
    }

    float DesiredCombatDistance() const override { return CustomRange; }

private:
    // Whoever hides behind a table is looked for: beside it, his gun would only hit the table.
    bool CanHit() const {
        return !m_aiShooter ||
               m_aiActor->HasLineOfSightToTargetFromPosition(m_aiShooter->BulletSourceTransform()->Position());
    }

    // One wouldn't see who of the two does what.
    bool IsInHisWay() const {
        constexpr float kElbowRoom = 5;
        return m_otherBro && Vector2::Distance(m_aiActor->specRigidbody()->UnitCenter(),
                                               m_otherBro->specRigidbody()->UnitCenter()) < kElbowRoom;
    }

    // Across the middle between the two, on its own side.
    Vector2 Flank(Vector2 target) const {
        // With himself at 60 degrees and the other at 20, the middle is 40 and he is 20 aside, so
        // he goes to 40 + 90 = 130. The other gets -20 and goes to 40 - 90 = -50, which is just
        // opposite.
        const float mine = ToAngle(m_aiActor->specRigidbody()->UnitCenter() - target);
        const float middle = (mine + ToAngle(m_otherBro->specRigidbody()->UnitCenter() - target)) / 2;
        const float aside = ClampAngle180(mine - middle);
        // Within one degree of the middle the sign could flip back and forth. Comparing the guids
        // gives two brothers with different ones opposite sides, and the same sides each time.
        const bool isLeft = std::abs(aside) > 1 ? aside > 0 : m_aiActor->EnemyGuid < m_otherBro->EnemyGuid;
        const float side = isLeft ? 90 : -90;
        return target + DegreesToVector(middle + side, CustomRange);
    }

    float m_repathTimer = 0;
    Ref<AIActor> m_otherBro;
};
CLASS(RizozaRudUeekTargetBehavior, MovementBehaviorBase, StopWhenInRange, CustomRange, PathInterval);
