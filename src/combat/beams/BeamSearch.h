#pragma once
#include "combat/beams/BasicBeamController.h"
#include "core/OrvikMathCollege.h"
#include "engine/math/Mathf.h"
#include "physics/PointcastResult.h"

class UltraFortunesFavor;

// The first thing along a beam.
struct BasicBeamController::Target {
    bool isFound = false;
    Vector2 point{-1, -1};
    Vector2 normal;
    SpeculativeRigidbody* body = nullptr;  // null for a wall
    PixelCollider* collider = nullptr;
    std::vector<std::unique_ptr<PointcastResult>> boneCollisions;  // of a beam that uses bones

    void Clear() {
        for (std::unique_ptr<PointcastResult>& result : boneCollisions) PointcastResult::Pool.Free(result);
        boneCollisions.clear();
        *this = {};
    }
    Target() = default;
    Target& operator=(Target&&) = default;
    ~Target() {
        for (std::unique_ptr<PointcastResult>& result : boneCollisions) PointcastResult::Pool.Free(result);
    }
};

// What a beam has met in one frame.
struct BasicBeamController::Search {
    Bodies ignored;
    int penetration = 0;  // that is left
    int mask = 0;
    Target target;  // the last one
    std::vector<Ref<SpeculativeRigidbody>> hits;
    UltraFortunesFavor* fortune = nullptr;
    SpeculativeRigidbody* reflector = nullptr;
    bool hasImpact = false;
    bool isHit = false;                                 // it ends at a surface that it may leave again
    std::optional<std::pair<Vector2, Vector2>> exit{};  // place and normal where it leaves what it began in
};

template <class Callback>
void BasicBeamController::ForEachPointAcross(Callback&& callback) const {
    const float radius = CastRadius();
    const int count = CastPoints();
    for (const BeamBone& bone : m_bones) {
        Vector2 position = GetBonePosition(bone), across = OrvikMathCollege::DegreesToVector(bone.RotationAngle + 90);
        for (int i = 0; i < count; ++i)
            callback(bone, position + across * Mathf::Lerp(-radius, radius,
                                                           static_cast<float>(i) / static_cast<float>(count - 1)));
    }
}
