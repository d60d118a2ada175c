/*
 * Sets up a pool of chain hits whose Cleanup returns the nested ray result first, then empties the
 * record for its next use.
 */
#include "physics/PointcastResult.h"

ObjectPool<PointcastResult> PointcastResult::Pool([] { return std::make_unique<PointcastResult>(); }, 10, &Cleanup);

void PointcastResult::Cleanup(PointcastResult& result) {
    // Has to come before the reset, which would destroy the ray result instead of returning it.
    RaycastResult::Pool.Free(result.hitResult);
    result = {};
}

void PointcastResult::SetAll(HitDirection newHitDirection, int newPointIndex, int newBoneIndex,
                             std::unique_ptr<RaycastResult> newHitResult) {
    hitDirection = newHitDirection;
    pointIndex = newPointIndex;
    boneIndex = newBoneIndex;
    hitResult = std::move(newHitResult);
}

int PointcastResult::CompareTo(const PointcastResult& other) const {
    return boneIndex != other.boneIndex ? boneIndex - other.boneIndex : pointIndex - other.pointIndex;
}
