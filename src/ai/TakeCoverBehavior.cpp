#include "ai/TakeCoverBehavior.h"

CLASS(TakeCoverBehavior, MovementBehaviorBase, PathInterval, LineOfSightToLeaveCover, MaxCoverDistance,
      MaxCoverDistanceToTarget, FlipCoverDistance, InsideCoverTime, OutsideCoverTime, PopOutSpeedMultiplier,
      PopInSpeedMultiplier, InitialCoverChance, RepeatingCoverChance, RepeatingCoverInterval, coverAnimations,
      emergeAnimations);

void TakeCoverBehavior::ClearPerLevelData() { NotBuiltYet(); }
void TakeCoverBehavior::Start() { NotBuiltYet(); }
void TakeCoverBehavior::Upkeep() { NotBuiltYet(); }
BehaviorResult TakeCoverBehavior::Update() { return NotBuiltYet(); }
void TakeCoverBehavior::Destroy() { NotBuiltYet(); }
