#pragma once
#include "engine/Core.h"

class DebrisObject;
class spkBaseSprite;

// Pieces that fly off something that breaks.
class ShardCluster : public Object {
public:
    int minFromCluster = 1;
    int maxFromCluster = 3;
    float forceMultiplier = 1;
    Vector3 forceAxialMultiplier{1, 1, 1};
    float rotationMultiplier = 1;
    std::vector<Ref<DebrisObject>> clusterObjects;

    // Angles are degrees from the direction.
    void SpawnShards(Vector2 position, Vector2 direction, float minAngle, float maxAngle, float verticalSpeed,
                     float minMagnitude, float maxMagnitude, spkBaseSprite* sourceSprite) const;
};
