#pragma once
#include "engine/Core.h"

class ShardCluster;
enum class MinorBreakableBreakStyle : int;

// How shards fly off something that breaks. All from the direction on count only for the style CUSTOM.
struct ShardsModule {
    MinorBreakableBreakStyle breakStyle{};
    Vector2 direction;
    float minAngle = 0;
    float maxAngle = 0;
    float verticalSpeed = 0;
    float minMagnitude = 0;
    float maxMagnitude = 0;
    std::vector<Ref<ShardCluster>> shardClusters;
    float heightOffGround = 0.1f;

    void HandleShardSpawns(Vector2 position, Vector2 sourceVelocity) const;
};
