#pragma once
#include "physics/RaycastResult.h"

enum class HitDirection : int { Unknown = 0, Forward = 1, Backward = 2 };

// Where a chain of points, such as a beam's, enters something solid (Forward) or leaves it (Backward).
struct PointcastResult {
    std::unique_ptr<RaycastResult> hitResult;
    int pointIndex = 0;
    int boneIndex = 0;
    HitDirection hitDirection = HitDirection::Unknown;

    void SetAll(HitDirection newHitDirection, int newPointIndex, int newBoneIndex,
                std::unique_ptr<RaycastResult> newHitResult);
    // Below 0 when it stands before the other one: by bone, then by point.
    int CompareTo(const PointcastResult& other) const;

    static ObjectPool<PointcastResult> Pool;
    // Gives the hit back to its own pool.
    static void Cleanup(PointcastResult& result);
};
