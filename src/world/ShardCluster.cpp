/*
 * Registers ShardCluster as an Object rather than a Component, with its counts, its multipliers
 * and the list of pieces.
 */
#include "world/ShardCluster.h"

CLASS(ShardCluster, Object, minFromCluster, maxFromCluster, forceMultiplier, forceAxialMultiplier, rotationMultiplier,
      clusterObjects);

void ShardCluster::SpawnShards(Vector2 position, Vector2 direction, float minAngle, float maxAngle, float verticalSpeed,
                               float minMagnitude, float maxMagnitude, spkBaseSprite* sourceSprite) const {
    NotBuiltYet();
}
