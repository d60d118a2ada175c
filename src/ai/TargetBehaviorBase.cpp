#include "ai/TargetBehaviorBase.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/TargetOfAllies.h"

CLASS(TargetBehaviorBase, BehaviorBase);

bool TargetBehaviorBase::IsBeyondReach(const GameActor& target) {
    const auto* enemy = As<AIActor>(&target);
    return target.IsFalling() || (target.healthHaver() && target.healthHaver()->IsDead()) ||
           (enemy && !IsTargetOfAllies(*enemy));
}
