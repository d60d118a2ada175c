#pragma once
#include "engine/Core.h"

class DebrisObject;
class spkBaseSprite;

// How shards leave something that breaks. Angles are degrees from the direction.
struct ShardThrow {
    Vector3 origin;
    Vector2 direction;
    float minAngle, maxAngle;
    float verticalSpeed;
    float minMagnitude, maxMagnitude;
    float startingHeight;
    const spkBaseSprite* source;  // whose depth they take when it is attached to another sprite; may be null
};

// Pieces that fly off something that breaks.
class ShardCluster : public Object {
public:
    int minFromCluster = 1;
    int maxFromCluster = 3;
    float forceMultiplier = 1;
    Vector3 forceAxialMultiplier{1, 1, 1};
    float rotationMultiplier = 1;
    std::vector<Ref<DebrisObject>> clusterObjects;

    void SpawnShards(Vector2 position, Vector2 direction, float minAngle, float maxAngle, float verticalSpeed,
                     float minMagnitude, float maxMagnitude, spkBaseSprite* sourceSprite) const;
    // The angles are spread evenly over several clusters when each begins with the index that the last one gave back.
    int SpawnShards(const ShardThrow& shards, int angleIndex) const;

    // How many there are this time, and the first of the templates, which then follow each other.
    struct Choice {
        int count, first;
    };
    Choice Choose() const;
    DebrisObject* SpawnShard(int index, Vector3 position, const spkBaseSprite* source) const;
};
