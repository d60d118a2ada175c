#include "ai/AttackBehaviorBase.h"

CLASS(AttackBehaviorBase, BehaviorBase);

void AttackBehaviorBase::EndContinuousUpdate() { NotBuiltYet(); }
