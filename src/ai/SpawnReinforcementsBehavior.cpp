#include "ai/SpawnReinforcementsBehavior.h"

CLASS(SpawnReinforcementsBehavior, BasicAttackBehavior, MaxRoomOccupancy, OverrideMaxOccupancyToSpawn,
      ReinforcementIndices, indexType, StaggerSpawns, staggerMode, staggerDelay, StopDuringAnimation, DisableDrops,
      DelayAfterSpawn, DelayAfterSpawnMinOccupancy, DirectionalAnimation, HideGun, StaticCooldown);

void SpawnReinforcementsBehavior::Start() { NotBuiltYet(); }
void SpawnReinforcementsBehavior::Upkeep() { NotBuiltYet(); }
BehaviorResult SpawnReinforcementsBehavior::Update() { return NotBuiltYet(); }
ContinuousBehaviorResult SpawnReinforcementsBehavior::ContinuousUpdate() { return NotBuiltYet(); }
void SpawnReinforcementsBehavior::EndContinuousUpdate() { NotBuiltYet(); }
bool SpawnReinforcementsBehavior::IsReady() { return NotBuiltYet(); }
