/*
 * Holds three attack behaviors that control timing instead of doing harm themselves: one repeats a
 * nested attack for a set time, and two make the creature wait first. Each starts in Update, which
 * sets a timer that Upkeep counts down, and ContinuousUpdate reports the end once that timer has
 * run out. The two waiting behaviors remember that they are done, and from then on their Update
 * lets other behaviors go ahead.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "ai/BasicAttackBehavior.h"

// What shapes when a creature attacks.

// Makes one attack a series: starts it again and again for a while.
class TimedAttackBehavior : public BasicAttackBehavior {
public:
    float Duration = 0;
    // Must be set before Init, since the methods here use it without a null check.
    Ref<BasicAttackBehavior> AttackBehavior;

    void Init(GameObject* gameObject, AIActor* aiActor, AIShooter* aiShooter) override {
        BasicAttackBehavior::Init(gameObject, aiActor, aiShooter);
        AttackBehavior->Init(gameObject, aiActor, aiShooter);
    }
    void Start() override {
        BasicAttackBehavior::Start();
        AttackBehavior->Start();
    }
    void Upkeep() override {
        BasicAttackBehavior::Upkeep();
        DecrementTimer(m_runTimer);
        AttackBehavior->Upkeep();
    }
    void Destroy() override { AttackBehavior->Destroy(); }
    AttackBehaviorBase* Inner() const override { return AttackBehavior.Get(); }
    void SetDeltaTime(float deltaTime) override {
        BasicAttackBehavior::SetDeltaTime(deltaTime);
        AttackBehavior->SetDeltaTime(deltaTime);
    }
    bool OverrideOtherBehaviors() override { return AttackBehavior->OverrideOtherBehaviors(); }
    bool UpdateEveryFrame() const override { return AttackBehavior->UpdateEveryFrame(); }
    bool IsOverridable() const override { return AttackBehavior->IsOverridable(); }
    // The series has a cooldown of its own, and the nested attack must be ready as well.
    bool IsReady() override { return BasicAttackBehavior::IsReady() && AttackBehavior->IsReady(); }

    BehaviorResult Update() override {
        using enum BehaviorResult;
        if (BehaviorResult result = BasicAttackBehavior::Update(); result != Continue) return result;
        if (!IsReady()) return Continue;
        BehaviorResult result = AttackBehavior->Update();
        if (result == Continue) return Continue;
        // An attack that was over within its own Update also starts the series; it just has
        // nothing to continue.
        m_runChildContinuous = RunsOn(result);
        m_runTimer = Duration;
        // The series has to run on even if the nested attack didn't ask for it, so a skip result
        // becomes the continuous result of the same reach.
        return result == SkipRemainingClassBehaviors || result == RunContinuousInClass ? RunContinuousInClass
                                                                                       : RunContinuous;
    }

    // Alternates between continuing the nested attack and starting it again. After one attack
    // ends, the next starts on the following call, and a start that gives nothing to continue is
    // tried again on each call while time is left.
    ContinuousBehaviorResult ContinuousUpdate() override {
        if (m_runChildContinuous) {
            if (AttackBehavior->ContinuousUpdate() == ContinuousBehaviorResult::Finished) EndChild();
        } else if (m_runTimer > 0) {
            m_runChildContinuous = RunsOn(AttackBehavior->Update());
            return ContinuousBehaviorResult::Continue;
        }
        // The time limit also cuts an attack that is still running; EndContinuousUpdate then ends
        // it. With a Duration of 0 the nested attack is continued just once.
        return m_runTimer <= 0 ? ContinuousBehaviorResult::Finished : ContinuousBehaviorResult::Continue;
    }

    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        if (m_runChildContinuous) EndChild();
        UpdateCooldowns();
    }

private:
    static bool RunsOn(BehaviorResult result) {
        return result == BehaviorResult::RunContinuousInClass || result == BehaviorResult::RunContinuous;
    }
    void EndChild() {
        AttackBehavior->EndContinuousUpdate();
        // Cleared so that EndContinuousUpdate doesn't end the same attack a second time.
        m_runChildContinuous = false;
    }

    bool m_runChildContinuous = false;
    float m_runTimer = 0;
};
CLASS(TimedAttackBehavior, BasicAttackBehavior, Duration, AttackBehavior);

// Stands still for a while before its first attack.
class InitialAttackDelayBehavior : public AttackBehaviorBase {
public:
    float Time = 2;
    std::string PlayDirectionalAnimation;
    std::string SetDefaultDirectionalAnimation;
    bool EndOnDamage = false;

    // Ready until the delay has ended once, and not again after that.
    bool IsReady() override { return !m_done; }
    float GetMinReadyRange() override { return -1; }
    float GetMaxRange() override { return -1; }

    void Start() override {
        if (EndOnDamage && m_aiActor->healthHaver())
            m_aiActor->healthHaver()->OnDamaged.Add<&InitialAttackDelayBehavior::HandleDamaged>(this);
    }
    void Upkeep() override { DecrementTimer(m_timer); }

    BehaviorResult Update() override {
        if (m_done) return BehaviorResult::Continue;
        UseSkill();
        m_timer = Time;
        return BehaviorResult::RunContinuousInClass;
    }
    ContinuousBehaviorResult ContinuousUpdate() override {
        if (m_timer <= 0) return ContinuousBehaviorResult::Finished;
        // Repeated on each update, so that a path set in the meantime doesn't make the creature
        // walk.
        m_aiActor->ClearPath();
        return ContinuousBehaviorResult::Continue;
    }
    void EndContinuousUpdate() override {
        if (!PlayDirectionalAnimation.empty()) m_aiAnimator->EndAnimationIf(PlayDirectionalAnimation);
        // Set however the delay ended, so one that was cut short doesn't start over.
        m_done = true;
        // Uses the same condition as Start, so the handler is removed where it was added, and
        // later damage no longer calls it.
        if (EndOnDamage && m_aiActor->healthHaver())
            m_aiActor->healthHaver()->OnDamaged.Remove<&InitialAttackDelayBehavior::HandleDamaged>(this);
    }

    void UseSkill() {
        TellPeer<&InitialAttackDelayBehavior::UseSkill>();
        if (!PlayDirectionalAnimation.empty()) m_aiAnimator->PlayUntilFinished(PlayDirectionalAnimation, true);
        // Unlike the animation above, the new base animation isn't taken back when the delay ends.
        if (!SetDefaultDirectionalAnimation.empty()) m_aiAnimator->SetBaseAnim(SetDefaultDirectionalAnimation);
    }

private:
    // Doesn't end the delay itself; the next ContinuousUpdate sees the timer at 0 and finishes.
    // Damage before the delay begins doesn't shorten it, as Update then sets the full time.
    void HandleDamaged(float, float, CoreDamageTypes, DamageCategory, Vector2) { m_timer = 0; }

    float m_timer = 0;
    bool m_done = false;
};
CLASS(InitialAttackDelayBehavior, AttackBehaviorBase, Time, PlayDirectionalAnimation, SetDefaultDirectionalAnimation,
      EndOnDamage);

// Stands idle at first.
class DoNothingBehavior : public BasicAttackBehavior {
public:
    float DoNothingTimer = 2;

    void Upkeep() override {
        BasicAttackBehavior::Upkeep();
        DecrementTimer(m_doNothingTimer);
    }
    BehaviorResult Update() override {
        // Asks for neither readiness nor a target, so the wait begins at the first Update.
        if (m_hasDoneNothing) return BehaviorResult::Continue;
        UseSkill();
        return BehaviorResult::RunContinuous;
    }
    ContinuousBehaviorResult ContinuousUpdate() override {
        if (m_doNothingTimer > 0) return ContinuousBehaviorResult::Continue;
        // Set only when the time has run out. A wait that is ended earlier begins again at its
        // full length, unlike in InitialAttackDelayBehavior.
        m_hasDoneNothing = true;
        return ContinuousBehaviorResult::Finished;
    }

    void UseSkill() {
        TellPeer<&DoNothingBehavior::UseSkill>();
        m_doNothingTimer = DoNothingTimer;
        // Clears the path once, at the start of the wait, and not on each update.
        if (m_aiActor) m_aiActor->ClearPath();
    }

private:
    float m_doNothingTimer = 0;
    bool m_hasDoneNothing = false;
};
CLASS(DoNothingBehavior, BasicAttackBehavior, DoNothingTimer);
