#pragma once
#include "core/IntVector2.h"
#include "core/ObjectPool.h"
#include "physics/CastResult.h"

class SpeculativeRigidbody;

// What a ray met first. It comes from the pool, and who asked for it gives it back:
//     std::unique_ptr<RaycastResult> result;
//     if (PhysicsEngine::Instance()->Raycast(origin, direction, 10, result)) ...
//     RaycastResult::Pool.Free(result);
struct RaycastResult : CastResult {
    IntVector2 HitPixel;
    IntVector2 LastRayPixel;                           // the one before
    float Distance = 0;                                // from the ray's origin, in units
    Ref<::SpeculativeRigidbody> SpeculativeRigidbody;  // null for a tile

    static ObjectPool<RaycastResult> Pool;
    static void Cleanup(RaycastResult& result) { result = {}; }
};
