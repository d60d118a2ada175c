#include "ai/DazedBehavior.h"

CLASS(DazedBehavior, OverrideBehaviorBase, PointReachedPauseTime, PathInterval);

void DazedBehavior::Upkeep() { NotBuiltYet(); }
BehaviorResult DazedBehavior::Update() { return NotBuiltYet(); }
