/*
 * Holds the actor back until Upkeep has run the delay down, then fixes one direction and drives
 * the velocity along it on each Update. In every case Update skips the remaining behaviors of its
 * class, so none of them moves the actor meanwhile.
 */
#include "ai/WaitThenChargeBehavior.h"

#include "actors/AIActor.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "physics/SpeculativeRigidbody.h"

CLASS(WaitThenChargeBehavior, MovementBehaviorBase, Delay);

void WaitThenChargeBehavior::Start() {
    MovementBehaviorBase::Start();
    m_delayTimer = Delay;
}

void WaitThenChargeBehavior::Upkeep() {
    MovementBehaviorBase::Upkeep();
    DecrementTimer(m_delayTimer);
}

BehaviorResult WaitThenChargeBehavior::Update() {
    if (!m_chargeDirection && m_delayTimer > 0) return BehaviorResult::SkipRemainingClassBehaviors;
    // Chosen once and then kept, so a target that moves away isn't followed. A target 3 to the
    // right and 3 above gives 45 degrees; without a target the angle is random.
    if (!m_chargeDirection) {
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        m_chargeDirection = target ? ToAngle(target->GetUnitCenter(ColliderType::HitBox) -
                                             m_aiActor->specRigidbody()->GetUnitCenter(ColliderType::HitBox))
                                   : OrvikUtility::RandomAngle();
    }
    m_aiActor->BehaviorOverridesVelocity = true;
    m_aiActor->BehaviorVelocity = OrvikMathCollege::DegreesToVector(*m_chargeDirection, m_aiActor->MovementSpeed);
    return BehaviorResult::SkipRemainingClassBehaviors;
}
