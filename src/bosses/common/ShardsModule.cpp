/*
 * Turns a break style and the velocity of the source into one ShardThrow and passes it to each
 * shard cluster in turn. The throw starts out as a cone around the velocity, and the other styles
 * overwrite parts of it.
 */
#include "bosses/common/ShardsModule.h"

#include "engine/math/Random.h"
#include "world/breakables/MinorBreakableBreakStyle.h"
#include "world/breakables/ShardCluster.h"

RECORD(ShardsModule, breakStyle, direction, minAngle, maxAngle, verticalSpeed, minMagnitude, maxMagnitude,
       shardClusters, heightOffGround);

void ShardsModule::HandleShardSpawns(Vector3 position, Vector2 sourceVelocity, const spkBaseSprite* source) const {
    using Style = MinorBreakableBreakStyle;
    float speed = sourceVelocity.Magnitude();
    // The style CONE uses these values as they stand: a source speed of 4 gives magnitudes from 2
    // to 6.
    ShardThrow shards{.origin = position,
                      .direction = sourceVelocity,
                      .minAngle = -45,
                      .maxAngle = 45,
                      .verticalSpeed = 1.5f,
                      .minMagnitude = speed * 0.5f,
                      .maxMagnitude = speed * 1.5f,
                      .startingHeight = heightOffGround,
                      .source = source};
    // A zero velocity has no direction and would give magnitudes of 0, so any style but CUSTOM
    // becomes BURST then.
    Style style = breakStyle != Style::CUSTOM && sourceVelocity == Vector2() ? Style::BURST : breakStyle;
    if (style == Style::JET) {
        shards.minAngle = -15;
        shards.maxAngle = 15;
    } else if (style == Style::BURST) {
        shards.direction = Vector2::Right();
        shards.minAngle = -180;
        shards.maxAngle = 180;
        shards.minMagnitude = 1;
        shards.maxMagnitude = 2;
    } else if (style == Style::CUSTOM) {
        shards.direction = direction;
        shards.minAngle = minAngle;
        shards.maxAngle = maxAngle;
        shards.verticalSpeed = verticalSpeed;
        shards.minMagnitude = minMagnitude;
        shards.maxMagnitude = maxMagnitude;
    } else if (style != Style::CONE) {
        return;
    }
    if (shardClusters.empty()) return;
    int angleIndex = Random::Range(0, 10);
    // Each cluster gets the index that the one before it returned; the first gets a random one.
    for (const ShardCluster* cluster : shardClusters) angleIndex = cluster->SpawnShards(shards, angleIndex);
}
