#pragma once
#include "ai/BasicAttackBehavior.h"

ENUM(SpawnReinforcementsBehaviorIndexType, Random = 0, Ordered = 1);
// One enemy for each "spawn" event of the animation, or each staggerDelay.
ENUM(SpawnReinforcementsBehaviorStaggerMode, Animation = 0, Timer = 1);

// Calls in the reinforcements of its room.
class SpawnReinforcementsBehavior : public BasicAttackBehavior {
public:
    using IndexType = SpawnReinforcementsBehaviorIndexType;
    using StaggerMode = SpawnReinforcementsBehaviorStaggerMode;

    int MaxRoomOccupancy = -1;
    int OverrideMaxOccupancyToSpawn = -1;
    std::vector<int> ReinforcementIndices;  // among the layers that the room still has
    IndexType indexType = IndexType::Random;
    bool StaggerSpawns = false;
    StaggerMode staggerMode = StaggerMode::Animation;
    float staggerDelay = 1;
    bool StopDuringAnimation = true;
    bool DisableDrops = true;
    float DelayAfterSpawn = 0;
    int DelayAfterSpawnMinOccupancy = 0;
    std::string DirectionalAnimation;
    bool HideGun = false;
    float StaticCooldown = 0;  // for all creatures that call reinforcements

    void Start() override;
    void Upkeep() override;
    BehaviorResult Update() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;
    bool IsReady() override;
};
