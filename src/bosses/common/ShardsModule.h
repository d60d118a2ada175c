#pragma once
#include "engine/Core.h"

class ShardCluster;
class spkBaseSprite;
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

    // Without a velocity they fly to all sides. They take the depth of a source that is attached to another sprite.
    void HandleShardSpawns(Vector3 position, Vector2 sourceVelocity, const spkBaseSprite* source = nullptr) const;
};
