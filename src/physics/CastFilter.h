#pragma once
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"

// What a ray or a point can meet.
struct PhysicsEngine::CastFilter {
    int mask;
    std::optional<CollisionLayer> sourceLayer;  // on whose behalf it is cast
    bool collideWithTriggers;
    const Excluder& excluder;
    std::span<SpeculativeRigidbody* const> ignored;

    bool Admits(SpeculativeRigidbody* rigidbody) const {
        return IsAlive(rigidbody) && rigidbody->IsEnabled() && rigidbody->CollideWithOthers && !IsIgnored(rigidbody) &&
               !(excluder && excluder(rigidbody));
    }
    bool IsIgnored(const SpeculativeRigidbody* rigidbody) const {
        return std::ranges::find(ignored, rigidbody) != ignored.end();
    }
    bool Admits(const PixelCollider* collider) const {
        return (collideWithTriggers || !collider->IsTrigger) && collider->CanCollideWith(mask, sourceLayer);
    }
    bool IsAt(IntVector2 pixel, const std::vector<Ref<PixelCollider>>& colliders) const {
        return std::ranges::any_of(colliders, [&](const PixelCollider* collider) {
            return Admits(collider) && collider->ContainsPixel(pixel);
        });
    }
};
