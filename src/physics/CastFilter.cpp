/*
 * Answers whether a cast can meet a body, a collider or a pixel of one.
 */
#include "physics/CastFilter.h"

#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"

// IsAlive comes first because later tests dereference the pointer. The excluder is asked last, and
// an empty one excludes nobody.
bool PhysicsEngine::CastFilter::Admits(SpeculativeRigidbody* rigidbody) const {
    return IsAlive(rigidbody) && rigidbody->IsEnabled() && rigidbody->CollideWithOthers && !IsIgnored(rigidbody) &&
           !(excluder && excluder(rigidbody));
}

bool PhysicsEngine::CastFilter::IsIgnored(const SpeculativeRigidbody* rigidbody) const {
    return std::ranges::find(ignored, rigidbody) != ignored.end();
}

bool PhysicsEngine::CastFilter::Admits(const PixelCollider* collider) const {
    return (collideWithTriggers || !collider->IsTrigger) && collider->CanCollideWith(mask, sourceLayer);
}

// A collider that the filter turns down doesn't count, even at its own pixels.
bool PhysicsEngine::CastFilter::IsAt(IntVector2 pixel, const std::vector<Ref<PixelCollider>>& colliders) const {
    return std::ranges::any_of(
        colliders, [&](const PixelCollider* collider) { return Admits(collider) && collider->ContainsPixel(pixel); });
}
