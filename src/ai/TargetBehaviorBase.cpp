/*
 * Decides when a target must be dropped: it is falling, dead or immune to all damage, or is an
 * enemy that allies don't target.
 */
#include "ai/TargetBehaviorBase.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/TargetOfAllies.h"

CLASS(TargetBehaviorBase, BehaviorBase);

bool TargetBehaviorBase::IsBeyondReach(const GameActor& target) {
    const HealthHaver* health = target.healthHaver();
    const auto* enemy = As<AIActor>(&target);
    return target.IsFalling() || (health && (health->IsDead() || health->PreventAllDamage)) ||
           (enemy && !IsTargetOfAllies(*enemy));
}
