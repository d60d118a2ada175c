/*
 * Throws the pieces of a broken object. SpawnShards lets Choose fix the number and the first
 * template, then for each piece works out a force from the angle range, speed range and
 * multipliers, has SpawnShard create it, and triggers it. The angle index links successive
 * clusters, so callers should pass on the returned value.
 */
#include "world/breakables/ShardCluster.h"

#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "render/spkBaseSprite.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"

CLASS(ShardCluster, Object, minFromCluster, maxFromCluster, forceMultiplier, forceAxialMultiplier, rotationMultiplier,
      clusterObjects);

ShardCluster::Choice ShardCluster::Choose() const {
    // The upper bound is exclusive, hence the + 1: with 1 and 3 there are one to three shards.
    int count = Random::Range(minFromCluster, maxFromCluster + 1);
    bool canSpawn = !clusterObjects.empty() && SpawnManager::HasInstance();
    return {canSpawn ? count : 0, Random::Range(0, static_cast<int>(clusterObjects.size()))};
}

DebrisObject* ShardCluster::SpawnShard(int index, Vector3 position, const spkBaseSprite* source) const {
    // Wraps round the list, so with three templates and a first of 2 the order is 2, 0, 1. The
    // list must not be empty, which Choose ensures by a count of 0.
    const DebrisObject* original = clusterObjects[index % clusterObjects.size()];
    GameObject* object = original ? SpawnManager::SpawnDebris(original->gameObject(), position) : nullptr;
    if (!object) return nullptr;
    auto* shard = object->GetComponent<DebrisObject>();
    if (source && source->attachParent && shard->sprite()) {
        shard->sprite()->attachParent = source->attachParent;
        shard->sprite()->HeightOffGround = source->HeightOffGround;
    }
    return shard;
}

int ShardCluster::SpawnShards(const ShardThrow& shards, int angleIndex) const {
    Choice choice = Choose();
    for (int i = 0; i < choice.count; ++i) {
        float angle =
            Mathf::Lerp(shards.minAngle, shards.maxAngle, OrvikMathCollege::GetLowDiscrepancyRandom(angleIndex + i));
        float speed = Random::Range(shards.minMagnitude, shards.maxMagnitude);
        // Only the heading of direction counts, since its length is replaced by speed.
        Vector2 along = Rotate(shards.direction.Normalized() * speed, angle);
        Vector3 force = Vector3::Scale({along.x, along.y, shards.verticalSpeed}, forceAxialMultiplier);
        if (DebrisObject* shard = SpawnShard(choice.first + i, shards.origin, shards.source))
            shard->Trigger(forceMultiplier * force, shards.startingHeight, rotationMultiplier);
    }
    // Counts the pieces that could not be created too, so the sequence of angles does not depend
    // on them.
    return angleIndex + choice.count;
}

void ShardCluster::SpawnShards(Vector2 position, Vector2 direction, float minAngle, float maxAngle, float verticalSpeed,
                               float minMagnitude, float maxMagnitude, spkBaseSprite* sourceSprite) const {
    constexpr float kStartingHeight = 0.5f;
    SpawnShards({position, direction, minAngle, maxAngle, verticalSpeed, minMagnitude, maxMagnitude, kStartingHeight,
                 sourceSprite},
                0);
}
