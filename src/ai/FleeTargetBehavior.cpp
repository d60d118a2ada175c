#include "ai/FleeTargetBehavior.h"

CLASS(FleeTargetBehavior, MovementBehaviorBase, PathInterval, CloseDistance, CloseTime, TooCloseDistance, TooCloseLOS,
      DesiredDistance, PlayerPersonalSpace, CanAttackWhileMoving, ManuallyDefineRoom, roomMin, roomMax, ForceRun);

void FleeTargetBehavior::Start() { NotBuiltYet(); }
void FleeTargetBehavior::Upkeep() { NotBuiltYet(); }
bool FleeTargetBehavior::OverrideOtherBehaviors() { return NotBuiltYet(); }
BehaviorResult FleeTargetBehavior::Update() { return NotBuiltYet(); }
bool FleeTargetBehavior::ShouldRun() const { return NotBuiltYet(); }
