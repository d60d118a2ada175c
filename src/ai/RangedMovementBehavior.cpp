/*
 * Tells whether the target's distance lies within the set limits, both included; without
 * SpecifyRange the answer is yes, even with no target.
 */
#include "ai/RangedMovementBehavior.h"

#include "actors/AIActor.h"

CLASS(RangedMovementBehavior, MovementBehaviorBase, SpecifyRange, MinActiveRange, MaxActiveRange);

bool RangedMovementBehavior::InRange() const {
    if (!SpecifyRange) return true;
    float distance = m_aiActor->DistanceToTarget();
    return m_aiActor->TargetRigidbody() && distance >= MinActiveRange && distance <= MaxActiveRange;
}
