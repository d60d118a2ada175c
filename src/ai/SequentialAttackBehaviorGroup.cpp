/*
 * Runs a list of attacks one after the other as a single attack. Update starts at the first, and
 * ContinuousUpdate then drives the same stepping function each frame until the last attack is
 * done. The index and the state are shared by both paths: an attack is started, continued while it
 * asks for it, then waited out before the index moves on.
 */
#include "ai/SequentialAttackBehaviorGroup.h"

CLASS(SequentialAttackBehaviorGroup, CompositeAttackBehavior, RunInClass, AttackBehaviors, OverrideCooldowns);

BehaviorResult SequentialAttackBehaviorGroup::Update() {
    if (RepeatsHost()) return BehaviorResult::SkipRemainingClassBehaviors;
    if (AttackBehaviors.empty() || !IsReady()) return BehaviorResult::Continue;
    m_currentIndex = 0;
    m_state = State::Update;
    // False here means that the whole sequence ran out within this one call, so there is nothing
    // to continue.
    if (!StepBehaviors()) return BehaviorResult::SkipAllRemainingBehaviors;
    return RunInClass ? BehaviorResult::RunContinuousInClass : BehaviorResult::RunContinuous;
}

ContinuousBehaviorResult SequentialAttackBehaviorGroup::ContinuousUpdate() {
    return StepBehaviors() ? ContinuousBehaviorResult::Continue : ContinuousBehaviorResult::Finished;
}

// Whether the sequence goes on. One that acts at once is followed by the next in the same call.
bool SequentialAttackBehaviorGroup::StepBehaviors() {
    AttackBehaviorBase* attack = CurrentBehavior();
    if (!attack) return false;
    if (m_state == State::Update) {
        BehaviorResult result = attack->Update();
        if (result == BehaviorResult::RunContinuous || result == BehaviorResult::RunContinuousInClass) {
            m_state = State::ContinuousUpdate;
            return true;
        }
    } else if (m_state == State::ContinuousUpdate) {
        if (attack->ContinuousUpdate() == ContinuousBehaviorResult::Continue) return true;
        attack->EndContinuousUpdate();
    }
    // The timer restarts only on entering the pause; later calls add to it. With a pause of 0.5
    // and frames of 0.25, the first call reaches 0.25 and waits, the second reaches 0.5 and moves
    // on.
    if (m_state != State::Cooldown) m_overrideCooldownTimer = 0;
    m_state = State::Cooldown;
    m_overrideCooldownTimer += m_deltaTime;
    if (m_currentIndex == Count() - 1) return false;
    if (IsPausing()) return true;
    m_state = State::Update;
    ++m_currentIndex;
    return StepBehaviors();
}

bool SequentialAttackBehaviorGroup::IsPausing() {
    if (OverrideCooldowns.empty()) return !CurrentBehavior()->IsReady();
    // The last attack returns before this is asked, so Count() - 1 entries are enough.
    return m_overrideCooldownTimer < OverrideCooldowns[m_currentIndex];
}

void SequentialAttackBehaviorGroup::EndContinuousUpdate() {
    if (AttackBehaviorBase* attack = CurrentBehavior()) attack->EndContinuousUpdate();
    m_currentIndex = -1;
}

AttackBehaviorBase* SequentialAttackBehaviorGroup::CurrentBehavior() const {
    return m_currentIndex >= 0 && m_currentIndex < Count() ? AttackBehaviors[m_currentIndex].Get() : nullptr;
}

bool SequentialAttackBehaviorGroup::OverrideOtherBehaviors() {
    return AreAll([](AttackBehaviorBase* member) { return member->OverrideOtherBehaviors(); });
}

bool SequentialAttackBehaviorGroup::UpdateEveryFrame() const {
    return CurrentBehavior() && CurrentBehavior()->UpdateEveryFrame();
}

bool SequentialAttackBehaviorGroup::IsOverridable() const {
    return !CurrentBehavior() || CurrentBehavior()->IsOverridable();
}
