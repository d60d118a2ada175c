/*
 * Starts a ready attack through the derived BeginAttack and hands over to its continuous updates.
 */
#include "ai/LongAttack.h"

CLASS(LongAttack, BasicAttackBehavior);

BehaviorResult LongAttack::Update() {
    if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
    if (!IsReady()) return BehaviorResult::Continue;
    BeginAttack();
    m_updateEveryFrame = true;
    return BehaviorResult::RunContinuous;
}
