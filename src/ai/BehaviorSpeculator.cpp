#include "ai/BehaviorSpeculator.h"

#include "actors/AIActor.h"
#include "ai/AttackBehaviorGroup.h"
#include "core/OrvikTime.h"
#include "physics/SpeculativeRigidbody.h"

CLASS(BehaviorSpeculator, OrvikBehaviour, InstantFirstTick, TickInterval, PostAwakenDelay, RemoveDelayOnReinforce,
      OverrideStartingFacingDirection, StartingFacingDirection, SkipTimingDifferentiator, OverrideBehaviors,
      TargetBehaviors, MovementBehaviors, AttackBehaviors, OtherBehaviors);

AttackBehaviorGroup* BehaviorSpeculator::AttackBehaviorGroup() const {
    for (AttackBehaviorBase* attack : AttackBehaviors)
        if (auto* group = As<::AttackBehaviorGroup>(attack)) return group;
    return nullptr;
}

GameActor* BehaviorSpeculator::PlayerTarget() const {
    return m_aiActor ? m_aiActor->PlayerTarget.Get() : m_playerTarget.Get();
}

void BehaviorSpeculator::SetPlayerTarget(GameActor* target) {
    if (m_aiActor)
        m_aiActor->PlayerTarget = target;
    else
        m_playerTarget = target;
}

SpeculativeRigidbody* BehaviorSpeculator::TargetRigidbody() const {
    if (m_aiActor) return m_aiActor->TargetRigidbody();
    return m_playerTarget ? m_playerTarget->specRigidbody() : nullptr;
}

Vector2 BehaviorSpeculator::TargetVelocity() const {
    if (m_aiActor) return m_aiActor->TargetVelocity();
    return m_playerTarget ? m_playerTarget->specRigidbody()->Velocity : Vector2();
}

float BehaviorSpeculator::LocalTimeScale() const { return m_aiActor ? m_aiActor->LocalTimeScale : m_localTimeScale; }

void BehaviorSpeculator::SetLocalTimeScale(float scale) {
    (m_aiActor ? m_aiActor->LocalTimeScale : m_localTimeScale) = scale;
}

float BehaviorSpeculator::LocalDeltaTime() const {
    return m_aiActor ? m_aiActor->LocalDeltaTime() : OrvikTime::DeltaTime() * m_localTimeScale;
}

float BehaviorSpeculator::GetGroupCooldownTimer(const std::string& groupName) const {
    float timer;
    m_groupCooldownTimers.TryGetValue(groupName, timer);
    return timer;
}

void BehaviorSpeculator::WhenStarted() { NotBuiltYet(); }
void BehaviorSpeculator::EachFrame() { NotBuiltYet(); }
void BehaviorSpeculator::WhenDestroyed() { NotBuiltYet(); }
void BehaviorSpeculator::RefreshBehaviors() { NotBuiltYet(); }
void BehaviorSpeculator::Interrupt() { NotBuiltYet(); }
void BehaviorSpeculator::InterruptAndDisable() { NotBuiltYet(); }
bool BehaviorSpeculator::IsInterruptable() const { return NotBuiltYet(); }
AttackBehaviorBase* BehaviorSpeculator::ActiveContinuousAttackBehavior() const { return NotBuiltYet(); }
void BehaviorSpeculator::ProcessAttacks(const std::function<void(AttackBehaviorBase*)>& func, bool skipSimultaneous) {
    NotBuiltYet();
}
float BehaviorSpeculator::GetDesiredCombatDistance() const { return NotBuiltYet(); }
void BehaviorSpeculator::SetGroupCooldown(const std::string& groupName, float newCooldown) { NotBuiltYet(); }
void BehaviorSpeculator::Stun(float duration, bool createVFX) { NotBuiltYet(); }
void BehaviorSpeculator::UpdateStun(float maxStunTime) { NotBuiltYet(); }
void BehaviorSpeculator::EndStun() { NotBuiltYet(); }
void BehaviorSpeculator::UpdateStunVFX() { NotBuiltYet(); }
void BehaviorSpeculator::FirstUpdate() { NotBuiltYet(); }
void BehaviorSpeculator::UpkeepBehaviors(bool isTick) { NotBuiltYet(); }
void BehaviorSpeculator::UpdateBehaviors(bool isTick, bool onGlobalCooldown) { NotBuiltYet(); }
void BehaviorSpeculator::EndContinuousBehavior() { NotBuiltYet(); }
