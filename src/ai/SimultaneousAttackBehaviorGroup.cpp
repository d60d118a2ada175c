/*
 * Runs a list of attacks as if they were one. Update calls every member in turn, ContinuousUpdate
 * keeps running those that have not finished, and the group is finished when its last member is.
 * The flags in m_finished tie this together: Start sizes them, Update clears them, and the two
 * continuous methods set them as members end.
 */
#include "ai/SimultaneousAttackBehaviorGroup.h"

CLASS(SimultaneousAttackBehaviorGroup, CompositeAttackBehavior, AttackBehaviors);

void SimultaneousAttackBehaviorGroup::Start() {
    CompositeAttackBehavior::Start();
    m_finished.assign(AttackBehaviors.size(), true);
}

BehaviorResult SimultaneousAttackBehaviorGroup::Update() {
    if (RepeatsHost()) return BehaviorResult::SkipRemainingClassBehaviors;
    if (!IsReady()) return BehaviorResult::Continue;
    std::optional<BehaviorResult> answer;
    for (int i = 0; i < Count(); ++i) {
        BehaviorResult result = AttackBehaviors[i]->Update();
        m_finished[i] = false;
        // Each answer is compared with the one before. A mismatch is only logged: the loop goes
        // on, and the last member's answer counts for the group.
        if (answer && answer != result)
            Log::Error("Mismatching result returned from a SimultaneousAttackBehaviorGroup: this is not supported!");
        answer = result;
    }
    return answer.value_or(BehaviorResult::Continue);
}

ContinuousBehaviorResult SimultaneousAttackBehaviorGroup::ContinuousUpdate() {
    bool isRunning = false;
    for (int i = 0; i < Count(); ++i) {
        if (m_finished[i]) continue;
        m_finished[i] = AttackBehaviors[i]->ContinuousUpdate() == ContinuousBehaviorResult::Finished;
        if (m_finished[i])
            AttackBehaviors[i]->EndContinuousUpdate();
        else
            isRunning = true;
    }
    return isRunning ? ContinuousBehaviorResult::Continue : ContinuousBehaviorResult::Finished;
}

void SimultaneousAttackBehaviorGroup::EndContinuousUpdate() {
    // The exchange marks a member as finished while asking, so one that ContinuousUpdate has
    // already ended is not ended twice.
    for (int i = 0; i < Count(); ++i)
        if (!std::exchange(m_finished[i], true)) AttackBehaviors[i]->EndContinuousUpdate();
}

bool SimultaneousAttackBehaviorGroup::OverrideOtherBehaviors() {
    return IsAny([](AttackBehaviorBase* member) { return member->OverrideOtherBehaviors(); });
}

bool SimultaneousAttackBehaviorGroup::UpdateEveryFrame() const {
    return IsAny([](const AttackBehaviorBase* member) { return member->UpdateEveryFrame(); });
}

// One member that refuses is enough to protect the whole group.
bool SimultaneousAttackBehaviorGroup::IsOverridable() const {
    return AreAll([](const AttackBehaviorBase* member) { return member->IsOverridable(); });
}
