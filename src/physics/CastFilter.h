#pragma once
#include "physics/PhysicsEngine.h"

class PixelCollider;

// What a ray or a point can meet.
struct PhysicsEngine::CastFilter {
    int mask;
    std::optional<CollisionLayer> sourceLayer;  // on whose behalf it is cast
    bool collideWithTriggers;
    const Excluder& excluder;
    std::span<SpeculativeRigidbody* const> ignored;

    bool Admits(SpeculativeRigidbody* rigidbody) const;
    bool IsIgnored(const SpeculativeRigidbody* rigidbody) const;
    bool Admits(const PixelCollider* collider) const;
    bool IsAt(IntVector2 pixel, const std::vector<Ref<PixelCollider>>& colliders) const;
};
