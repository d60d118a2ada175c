/*
 * Turns a pair of colliders into a collision and decides whether a search has to include
 * projectiles. SingleCollision runs from cheap to costly: boxes and layers, then the sweep or the
 * overlap, then the handlers, which may still call the contact off. Its handlers talk to it
 * through the engine's SkipCollision and PendingCastResult, which are meaningful only while they
 * run.
 */
#include "physics/CollisionData.h"
#include "physics/LinearCastResult.h"
#include "physics/PhysicsEngine.h"
#include "physics/PhysicsEngineTile.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"

// Either rigidbody or tile is set and the other is null, which is how SingleCollision tells them
// apart.
PhysicsEngine::Obstacle::Obstacle(SpeculativeRigidbody& rigidbody)
    : rigidbody(&rigidbody), tile(nullptr), colliders(rigidbody.PixelColliders) {}
PhysicsEngine::Obstacle::Obstacle(Tile& tile) : rigidbody(nullptr), tile(&tile), colliders(tile.PixelColliders) {}

// Without a source layer the mask alone decides. With one, the layer matrix must allow projectiles
// as well.
bool PhysicsEngine::CollidesWithProjectiles(int mask, std::optional<CollisionLayer> sourceLayer) {
    if (!(mask & CollisionMask::LayerToMask(CollisionLayer::Projectile))) return false;
    return !sourceLayer || CollisionLayerMatrix::CanCollide(*sourceLayer, CollisionLayer::Projectile);
}

bool PhysicsEngine::CollidesWithProjectiles(const SpeculativeRigidbody* specRigidbody) {
    return std::ranges::any_of(specRigidbody->PixelColliders, [](const PixelCollider* collider) {
        int projectiles = CollisionMask::LayerToMask(CollisionLayer::Projectile);
        // A collider's own override can add projectiles that its layer doesn't collide with.
        return CollidesWithProjectiles(collider) || (collider->CollisionLayerCollidableOverride & projectiles);
    });
}

bool PhysicsEngine::CollidesWithProjectiles(const PixelCollider* pixelCollider) {
    return CollisionLayerMatrix::CanCollide(pixelCollider->CollisionLayer, CollisionLayer::Projectile);
}

namespace {
// The direction in which the other collider is out of the way soonest.
Vector2 FindWayOut(const SpeculativeRigidbody* rigidbody, const PixelCollider* collider, const PixelCollider* other,
                   const std::string& otherName) {
    constexpr int kFarAway = 100;
    // Tries all directions at 1 pixel, then at 2 and so on, so the first free one needs the fewest
    // steps. If up is first free at 3, the result is (0, 1). A tie goes to the direction listed
    // first.
    for (int distance = 1;; ++distance) {
        for (IntVector2 direction : IntVector2::CardinalsAndOrdinals())
            if (!collider->Overlaps(other, direction * distance)) return direction.ToVector2().Normalized();
        // The search goes on past this distance and logs at each one from 101 on.
        if (distance > kFarAway)
            Log::Error("FREEZE AVERTED!  TELL JORRICK!  (you're welcome) [{0}] & [{1}]", rigidbody->Name(), otherName);
    }
}
}  // namespace

// Returns null if there is no contact or a handler skipped it. Without a stepList the two
// colliders must already overlap, as that isn't checked here.
std::unique_ptr<CollisionData> PhysicsEngine::SingleCollision(SpeculativeRigidbody* rigidbody, PixelCollider* collider,
                                                              const Obstacle& obstacle, PixelCollider* otherCollider,
                                                              const StepList* stepList, bool doPreCollision) {
    SpeculativeRigidbody* other = obstacle.rigidbody;
    if (!collider->AABBOverlaps(otherCollider, rigidbody->PixelsToMove)) return nullptr;
    if (!otherCollider->CanCollideWith(collider)) return nullptr;
    if (other && !other->CanCollideWith(rigidbody)) return nullptr;

    std::unique_ptr<LinearCastResult> result;
    // A pair that overlaps from the start has no first moment of contact to sweep for. A collider
    // with a DirectionIgnorer is swept all the same.
    if (stepList && (otherCollider->DirectionIgnorer || !collider->Overlaps(otherCollider))) {
        if (!collider->LinearCast(otherCollider, rigidbody->PixelsToMove, *stepList, result)) {
            LinearCastResult::Pool.Free(result);
            return nullptr;
        }
    } else {
        result = LinearCastResult::Pool.Allocate();
        result->Contact = rigidbody->UnitCenter();
        result->MyPixelCollider = collider;
        result->OtherPixelCollider = otherCollider;
        result->CollidedX = result->CollidedY = result->Overlap = true;
        bool isTrigger = collider->IsTrigger || otherCollider->IsTrigger;
        // Triggers get a fixed normal, which saves the search for a way out.
        result->Normal =
            isTrigger ? Vector2::Up() : FindWayOut(rigidbody, collider, otherCollider, other ? other->Name() : "tile");
    }

    if (doPreCollision) {
        // Reset for each pair, as a handler sets it to call off this contact only.
        SkipCollision = false;
        PendingCastResult = result.get();
        if (other) {
            rigidbody->OnPreRigidbodyCollision(rigidbody, collider, other, otherCollider);
            other->OnPreRigidbodyCollision(other, otherCollider, rigidbody, collider);
        } else {
            rigidbody->OnPreTileCollision(rigidbody, collider, obstacle.tile, otherCollider);
        }
        // Must not outlast the handlers, since the result goes back to the pool below.
        PendingCastResult = nullptr;
    }
    std::unique_ptr<CollisionData> collision;
    // Without handlers SkipCollision may still hold the value of an earlier pair, so it is not
    // looked at.
    if (!doPreCollision || !SkipCollision) {
        collision = CollisionData::Pool.Allocate();
        collision->SetAll(*result);
        collision->MyRigidbody = rigidbody;
        collision->OtherRigidbody = other;
        if (obstacle.tile) collision->SetTile(*obstacle.tile);
    }
    LinearCastResult::Pool.Free(result);
    return collision;
}
