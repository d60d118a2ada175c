/*
 * Moves a great ship sideways and fires groups of its guns. The movement behavior sets only a
 * velocity: back towards its home when it has drifted off, or at raised speed towards a target
 * that is beside it. The shooting behavior starts all its guns in UseSkill and keeps running until
 * they finish or the target leaves the area, and EndContinuousUpdate stops the guns and frees the
 * base guns again. Movement returns Continue, so it does not hold up other behaviors.
 */
#include "actors/AIActor.h"
#include "ai/BasicAttackBehavior.h"
#include "ai/MovementBehaviorBase.h"
#include "ai/ShootBehaviorFiringAreaStyle.h"
#include "bosses/pasts/BossFinalRogueController.h"
#include "bosses/pasts/BossFinalRogueGunController.h"
#include "engine/math/Mathf.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"

// The great ship hangs where it is, and rams whoever comes level with it.
class BossFinalRogueMoveBehavior : public MovementBehaviorBase {
public:
    Vector2 maxMoveSpeed{3, 0};
    Vector2 moveAcceleration{2, 0};
    float ramMultiplier = 3;
    float minPlayerDist = 5, maxPlayerDist = 12;

    void Start() override {
        MovementBehaviorBase::Start();
        m_updateEveryFrame = true;
    }
    void Upkeep() override {
        MovementBehaviorBase::Upkeep();
        m_aiActor->BehaviorOverridesVelocity = true;
    }

    BehaviorResult Update() override {
        constexpr float kFreedom = 2, kLevel = 1.5f;
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        if (!target) return BehaviorResult::Continue;
        const PixelCollider& hull = *m_aiActor->specRigidbody()->HitboxPixelCollider();
        const float x = hull.UnitCenter().x;
        // Home is where the hull stands at the first update that has a target, and it stays fixed
        // from then on.
        if (!m_centerX) m_centerX = x;
        // Within 2 units of home the ship just slows down. With home at 20 it steers right from
        // 17.5, left from 22.5 and not at all from 18.5.
        float way = x < *m_centerX - kFreedom ? 1.0f : x > *m_centerX + kFreedom ? -1.0f : 0.0f;
        const Vector2 place = target->UnitCenter();
        // Level means more than 1.5 units above the bottom of the hull: with the bottom at 30, a
        // target at 32 counts and one at 31 does not.
        const bool isLevel = hull.UnitBottom() - place.y < -kLevel;
        // A target between the two sides of the hull is not rammed, as there is no side to move
        // to.
        const bool rams = isLevel && (place.x < hull.UnitLeft() || place.x > hull.UnitRight());
        if (rams) way = place.x < hull.UnitLeft() ? -1.0f : 1.0f;
        // The velocity set last frame is the starting point for this one, so the speed builds up
        // gradually.
        m_aiActor->BehaviorVelocity = {
            RamMoveTowards(m_aiActor->BehaviorVelocity.x, way * maxMoveSpeed.x, moveAcceleration.x * m_deltaTime, rams),
            0};
        return BehaviorResult::Continue;
    }

private:
    // Turning round and slowing down are as fast as ramming.
    float RamMoveTowards(float current, float target, float maxDelta, bool useRamingSpeed) const {
        float step = maxDelta;
        if (useRamingSpeed) {
            // Ramming raises the top speed as well as the acceleration: with the defaults from 3
            // to 9 and from 2 to 6.
            target *= ramMultiplier;
            step *= ramMultiplier;
        }
        // Holds when the ship is at rest, moves the wrong way or is faster than the target speed,
        // as after a ram. A target speed of zero matches neither half, so coasting to a stop uses
        // the plain step unless the ship is ramming. The step is built from maxDelta, so the
        // multiplier is not applied twice.
        if ((target < 0 && (current >= 0 || current < target)) || (target > 0 && (current <= 0 || current > target)))
            step = maxDelta * ramMultiplier;
        return Mathf::MoveTowards(current, target, step);
    }

    std::optional<float> m_centerX;
};
CLASS(BossFinalRogueMoveBehavior, MovementBehaviorBase, maxMoveSpeed, moveAcceleration, ramMultiplier, minPlayerDist,
      maxPlayerDist);

// Some of its guns at once.
class BossFinalRogueShootBehavior : public BasicAttackBehavior {
public:
    bool SuppressBaseGuns = false;
    std::vector<Ref<BossFinalRogueGunController>> Guns;
    bool CheckPlayerInArea = false;
    Ref<ShootBehaviorFiringAreaStyle> playerArea;
    float playerAreaSetupTime = 0;
    bool EndIfAnyGunsFinish = false;

    void Start() override {
        BasicAttackBehavior::Start();
        m_ship = m_aiActor->GetComponent<BossFinalRogueController>();
    }
    void Upkeep() override {
        BasicAttackBehavior::Upkeep();
        if (CheckPlayerInArea) DecrementTimer(m_checkPlayerInAreaTimer);
    }

    BehaviorResult Update() override {
        if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
        if (!IsReady()) return BehaviorResult::Continue;
        UseSkill();
        // UseSkill has just set the flag. Guns that are finished at once, or an empty list, leave
        // nothing to wait for, so the cooldown is updated right here.
        if (m_isRunning) return BehaviorResult::RunContinuousInClass;
        UpdateCooldowns();
        return BehaviorResult::SkipRemainingClassBehaviors;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        using enum ContinuousBehaviorResult;
        // The area is checked only after the setup time, which gives the attack a start that the
        // target cannot cut short by stepping out.
        if (CheckPlayerInArea && m_checkPlayerInAreaTimer <= 0 && !TargetStillInFiringArea()) return Finished;
        // With three guns of which one is done, the attack ends now if EndIfAnyGunsFinish is set
        // and otherwise waits for the other two.
        return (EndIfAnyGunsFinish ? IsAnyFinished() : AreAllFinished()) ? Finished : Continue;
    }

    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        if (SuppressBaseGuns) m_ship->SetSuppressBaseGuns(false);
        // Reaches guns that are still firing when the attack ends early or is interrupted.
        for (BossFinalRogueGunController* gun : Guns) gun->CeaseFire();
        m_updateEveryFrame = false;
        UpdateCooldowns();
    }

    // The other peer repeats it by its name.
    void UseSkill() {
        TellPeer<&BossFinalRogueShootBehavior::UseSkill>();
        for (BossFinalRogueGunController* gun : Guns) gun->Fire();
        m_isRunning = !AreAllFinished();
        if (!m_isRunning) return;
        // Suppressed only once the attack is known to keep running, because only
        // EndContinuousUpdate lifts it again.
        if (SuppressBaseGuns) m_ship->SetSuppressBaseGuns(true);
        if (CheckPlayerInArea) m_checkPlayerInAreaTimer = playerAreaSetupTime;
        m_updateEveryFrame = true;
    }

private:
    static bool IsFinished(const Ref<BossFinalRogueGunController>& gun) { return gun->IsFinished(); }
    bool IsAnyFinished() const { return std::ranges::any_of(Guns, IsFinished); }
    bool AreAllFinished() const { return std::ranges::all_of(Guns, IsFinished); }

    bool TargetStillInFiringArea() const {
        // Without an area the target counts as inside; with one, a missing target counts as
        // outside and ends the attack.
        if (!playerArea) return true;
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        return target && playerArea->TargetInFiringArea(GetOrigin(playerArea->targetAreaOrigin),
                                                        target->HitboxPixelCollider()->UnitCenter());
    }

    Ref<BossFinalRogueController> m_ship;
    float m_checkPlayerInAreaTimer = 0;
    bool m_isRunning = false;
};
CLASS(BossFinalRogueShootBehavior, BasicAttackBehavior, SuppressBaseGuns, Guns, CheckPlayerInArea, playerArea,
      playerAreaSetupTime, EndIfAnyGunsFinish);
