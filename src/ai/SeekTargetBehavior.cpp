#include "ai/SeekTargetBehavior.h"

CLASS(SeekTargetBehavior, RangedMovementBehavior, StopWhenInRange, CustomRange, LineOfSight, ReturnToSpawn,
      SpawnTetherDistance, PathInterval, ExternalCooldownSource);

void SeekTargetBehavior::Upkeep() { NotBuiltYet(); }
BehaviorResult SeekTargetBehavior::Update() { return NotBuiltYet(); }
