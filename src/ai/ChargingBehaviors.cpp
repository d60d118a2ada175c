/*
 * Two movement behaviors take over their actor's velocity for a while and then give it back. The
 * charge is a small state machine: Update acts on the current state, the collision callback can
 * cut a charge short, and both change state through SetState, which keeps animation, velocity
 * override and timer in step. The dash begins in Update, runs on through ContinuousUpdate and is
 * wound up in EndContinuousUpdate, which also starts its cooldown. Timers count down in Upkeep.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/ContactSettings.h"
#include "ai/JumpWay.h"
#include "ai/MovementBehaviorBase.h"
#include "combat/shots/AfterImageTrailController.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "physics/CollisionData.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"

ENUM(ChargeTargetBehaviorChargeState, Charging = 0, Waiting = 1, Bumped = 2);

// Rams its target: faster and faster to where that was, then slower beyond it. Who bumps into a player is dazed.
class ChargeTargetBehavior : public MovementBehaviorBase {
public:
    using ChargeState = ChargeTargetBehaviorChargeState;

    float ChargeCooldownTime = 1;
    float OvershootFactor = 3;
    float ChargeSpeed = 8;
    float ChargeAcceleration = 4;
    // What a touch does meanwhile.
    float ChargeKnockback = 50;
    float ChargeDamage = 0;
    bool ChargeDoDustUps = false;
    float ChargeDustUpInterval = 0;
    Ref<GameObject> ChargeHitVFX;
    float BumpTime = 1;
    float PlayMeleeAnimDistance = 2;

    void Start() override {
        MovementBehaviorBase::Start();
        // Taken before a charge has changed the contact settings. ChargeContact builds on this
        // copy and SetState puts it back, so reading it later could make the charge's values
        // permanent.
        m_usual = ContactSettings::Of(*m_aiActor);
        // From v² = 2as: the braking that takes ChargeSpeed to zero within OvershootFactor units.
        // With 8 and 3 that is 64 / 6, about 10.7, a stop in 0.75 seconds. Later changes to those
        // two fields don't reach it.
        m_deceleration = ChargeSpeed * ChargeSpeed / (2 * OvershootFactor);
        m_aiActor->specRigidbody()->OnRigidbodyCollision.Add<&ChargeTargetBehavior::HandleCollision>(this);
    }

    void Upkeep() override {
        MovementBehaviorBase::Upkeep();
        DecrementTimer(m_phaseTimer);
    }

    BehaviorResult Update() override {
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        if (!target) return BehaviorResult::Continue;
        switch (m_state) {
            case ChargeState::Waiting:
                if (m_phaseTimer <= 0 && IsWayFree(*target)) SetState(ChargeState::Charging);
                return BehaviorResult::Continue;
            case ChargeState::Charging: Charge(*target); return BehaviorResult::SkipRemainingClassBehaviors;
            case ChargeState::Bumped:
                // SetState doesn't put the usual contact back on entering this state, so the
                // charge's knockback and damage end here, on the first update after the bump.
                m_usual.ApplyTo(*m_aiActor);
                m_aiActor->ClearPath();
                if (m_phaseTimer <= 0) SetState(ChargeState::Waiting);
                return BehaviorResult::Continue;
        }
        return BehaviorResult::Continue;
    }

private:
    ContactSettings ChargeContact() const {
        ContactSettings contact = m_usual;
        contact.knockback = ChargeKnockback;
        contact.damage = ChargeDamage;
        contact.doDustUps = ChargeDoDustUps;
        contact.dustUpInterval = ChargeDustUpInterval;
        ContactSettings::Replace(contact.vfx, ChargeHitVFX);
        return contact;
    }

    bool IsWayFree(const SpeculativeRigidbody& target) const {
        return m_aiActor->HasLineOfSightToTarget() &&
               !GameManager::Instance()->Dungeon()->data->CheckLineForCellType(
                   m_aiActor->PathTile(), ToIntVector2(target.UnitCenter()), CellType::PIT);
    }

    void SetState(ChargeState state) {
        // m_state still holds the old state here, which tells the animation to end. Both shown
        // states lock the facing, so the lock goes too. This has to stay above the assignment.
        if (m_state != ChargeState::Waiting) {
            m_aiAnimator->EndAnimationIf(m_state == ChargeState::Charging ? "prebump" : "bump");
            m_aiAnimator->LockFacingDirection = false;
        }
        m_state = state;
        m_aiActor->BehaviorOverridesVelocity = state != ChargeState::Waiting;
        switch (state) {
            case ChargeState::Charging: {
                m_playedMelee = false;
                m_chargeElapsedDistance = 0;
                ChargeContact().ApplyTo(*m_aiActor);
                m_aiActor->ClearPath();
                // The aim is taken once. A target that moves afterwards doesn't bend the charge,
                // and the length from center to center marks where speeding up turns into braking.
                Vector2 way = m_aiActor->TargetRigidbody()->UnitCenter() - m_aiActor->specRigidbody()->UnitCenter();
                m_chargeTargetLength = way.Magnitude();
                m_chargeDirection = way.Normalized();
                break;
            }
            case ChargeState::Waiting:
                m_usual.ApplyTo(*m_aiActor);
                m_aiActor->BehaviorVelocity = {};
                // The next charge sets off at this speed, read now and not when the charge begins.
                m_currentMovementSpeed = m_aiActor->MovementSpeed;
                m_phaseTimer = ChargeCooldownTime;
                break;
            case ChargeState::Bumped:
                m_aiActor->BehaviorVelocity = {};
                m_currentMovementSpeed = 0;
                m_phaseTimer = BumpTime;
                break;
        }
    }

    void Charge(const SpeculativeRigidbody& target) {
        // Moves with the speed left by the previous update. With a target 6 away and an overshoot
        // of 3, it speeds up for 6 units, then brakes, and gives up once it has gone 9.
        m_aiActor->BehaviorVelocity = m_chargeDirection * m_currentMovementSpeed;
        m_chargeElapsedDistance += m_currentMovementSpeed * m_deltaTime;
        m_aiActor->ClearPath();
        // A charge that hasn't reached ChargeSpeed brakes to zero before the full overshoot:
        // entering it at 4, with a braking of 10.7, it stands after 16 / 21.3 = 0.75 units. The
        // second test ends it there.
        if (m_chargeElapsedDistance >= m_chargeTargetLength + OvershootFactor || m_currentMovementSpeed == 0)
            return SetState(ChargeState::Waiting);
        bool isNear =
            Vector2::Distance(m_aiActor->specRigidbody()->UnitCenter(), target.UnitCenter()) < PlayMeleeAnimDistance;
        if (m_chargeElapsedDistance > m_chargeTargetLength) {
            m_currentMovementSpeed = std::max(m_currentMovementSpeed - m_deceleration * m_deltaTime, 0.0f);
            if (m_playedMelee && !isNear) m_aiAnimator->EndAnimationIf("prebump");
        } else {
            m_currentMovementSpeed = std::min(m_currentMovementSpeed + ChargeAcceleration * m_deltaTime, ChargeSpeed);
            // std::exchange lets the animation start once a charge, and the flag stays set for
            // HandleCollision. During the overshoot it isn't started anew.
            if (isNear && !std::exchange(m_playedMelee, true)) Show("prebump", m_chargeDirection);
        }
    }

    void Show(const std::string& animation, Vector2 direction) const {
        m_aiAnimator->LockFacingDirection = true;
        m_aiAnimator->SetFacingDirection(ToAngle(direction));
        m_aiAnimator->PlayUntilCancelled(animation, true);
    }

    void HandleCollision(CollisionData* collision) {
        // Contacts count once the actor has come near its target on the way there; before that the
        // charge goes on.
        if (m_state != ChargeState::Charging || !m_playedMelee) return;
        const SpeculativeRigidbody* other = collision->OtherRigidbody;
        if (!other || !other->GetComponent<PlayerController>()) return;
        // Comes before Show, since it ends the first animation and unlocks the facing, which Show
        // then locks again towards the player.
        SetState(ChargeState::Bumped);
        Show("bump", other->UnitCenter() - collision->MyRigidbody->UnitCenter());
    }

    ChargeState m_state = ChargeState::Waiting;
    ContactSettings m_usual;
    bool m_playedMelee = false;
    float m_phaseTimer = 0;
    Vector2 m_chargeDirection;
    float m_chargeTargetLength = 0;  // to where the target was
    float m_chargeElapsedDistance = 0;
    float m_currentMovementSpeed = 0;
    float m_deceleration = 0;
};
CLASS(ChargeTargetBehavior, MovementBehaviorBase, ChargeCooldownTime, OvershootFactor, ChargeSpeed, ChargeAcceleration,
      ChargeKnockback, ChargeDamage, ChargeDoDustUps, ChargeDustUpInterval, ChargeHitVFX, BumpTime,
      PlayMeleeAnimDistance);

// Jumps aside now and then.
class DashMoveBehavior : public MovementBehaviorBase {
public:
    float Cooldown = 1;
    bool HealthModifiesCooldown = false;
    float NoHealthCooldown = 1;
    float FullHealthCooldown = 1;
    float InitialCooldown = 0;
    float GlobalCooldown = 0;
    float dashDistance = 0;
    float dashTime = 0;
    bool enableShadowTrail = false;

    void Start() override {
        MovementBehaviorBase::Start();
        m_cooldownTimer = InitialCooldown;
    }

    void Upkeep() override {
        MovementBehaviorBase::Upkeep();
        DecrementTimer(m_cooldownTimer, true);
        DecrementTimer(m_dashTimer);
    }

    BehaviorResult Update() override {
        if (BehaviorResult result = MovementBehaviorBase::Update(); result != BehaviorResult::Continue) return result;
        if (m_cooldownTimer > 0 || !m_aiActor->TargetRigidbody()) return BehaviorResult::Continue;
        m_aiActor->BehaviorOverridesVelocity = true;
        // Covers dashDistance in dashTime: 4 units in 0.5 seconds give a speed of 8. dashTime must
        // be above zero.
        m_aiActor->BehaviorVelocity = GetDashDirection() * (dashDistance / dashTime);
        m_updateEveryFrame = true;
        m_dashTimer = dashTime;
        ToggleTrail(true);
        Audio::Post("Play_ENM_zovovidazi_dash_01", LeadingPlayer()->gameObject());
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        constexpr float kWithoutTrail = 0.1f;
        // The trail stops 0.1 seconds before the dash does: one of 0.3 seconds leaves images for
        // 0.2. Repeated calls just set the same value.
        if (m_dashTimer <= kWithoutTrail) ToggleTrail(false);
        return m_dashTimer <= 0 ? ContinuousBehaviorResult::Finished : ContinuousBehaviorResult::Continue;
    }

    void EndContinuousUpdate() override {
        m_updateEveryFrame = false;
        m_aiActor->BehaviorOverridesVelocity = false;
        ToggleTrail(false);
        // Counted from the end of the dash. With HealthModifiesCooldown the plain Cooldown is
        // ignored: 1 without health and 3 at full health give 2 at half.
        m_cooldownTimer = HealthModifiesCooldown ? Mathf::Lerp(NoHealthCooldown, FullHealthCooldown,
                                                               m_aiActor->healthHaver()->GetCurrentHealthPercentage())
                                                 : Cooldown;
        if (GlobalCooldown > 0) m_behaviorSpeculator->SetGlobalCooldown(GlobalCooldown);
    }

private:
    void ToggleTrail(bool value) const {
        // Needs the component just when the trail is enabled; other actors can do without.
        if (enableShadowTrail) m_aiActor->GetComponent<AfterImageTrailController>()->spawnShadows = value;
    }

    // To a free side, if there is one.
    Vector2 GetDashDirection() const {
        Vector2 way = m_aiActor->TargetRigidbody()->GetUnitCenter(ColliderType::Ground) -
                      m_aiActor->specRigidbody()->UnitCenter();
        // The two sides lie at right angles to the way to the target, so a dash neither closes in
        // nor backs off at first.
        Vector2 left = Rotate(way.Normalized(), 90);
        std::vector<Vector2> directions;
        JumpWay jump{.origin = m_aiActor->specRigidbody()->UnitCenter(), .distance = dashDistance, .staysInRoom = true};
        for (Vector2 direction : {left, -left}) {
            jump.direction = direction;
            if (jump.IsFree(*m_aiActor)) directions.push_back(direction);
        }
        // With both sides blocked it dashes all the same, to a random one.
        if (directions.empty()) return left * static_cast<float>(OrvikUtility::RandomSign());
        return OrvikUtility::RandomElement(directions);
    }

    float m_cooldownTimer = 0;
    float m_dashTimer = 0;
};
CLASS(DashMoveBehavior, MovementBehaviorBase, Cooldown, HealthModifiesCooldown, NoHealthCooldown, FullHealthCooldown,
      InitialCooldown, GlobalCooldown, dashDistance, dashTime, enableShadowTrail);
