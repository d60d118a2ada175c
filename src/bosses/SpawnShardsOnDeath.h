#pragma once
#include "bosses/OnDeathBehavior.h"

class ShardCluster;
enum class MinorBreakableBreakStyle : int;

// Throws shards. All from the direction to the magnitudes counts only for the style CUSTOM.
class SpawnShardsOnDeath : public OnDeathBehavior {
public:
    MinorBreakableBreakStyle breakStyle{};
    Vector2 direction;
    float minAngle = 0;
    float maxAngle = 0;
    float verticalSpeed = 0;
    float minMagnitude = 0;
    float maxMagnitude = 0;
    std::vector<Ref<ShardCluster>> shardClusters;
    float heightOffGround = 0.1f;

    // Without a velocity they fly to all sides. The place counts only for the style CUSTOM; else it is the hit box.
    void HandleShardSpawns(Vector2 sourceVelocity, std::optional<Vector2> spawnPos = {}) const;

protected:
    void OnTrigger(Vector2 dirVec) override { HandleShardSpawns(dirVec); }
};
