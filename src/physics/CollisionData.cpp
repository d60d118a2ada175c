/*
 * Fills contacts from cast results or tiles, and mirrors a contact so that it can be told from the
 * other body's side.
 */
#include "physics/CollisionData.h"

#include "physics/LinearCastResult.h"
#include "physics/PhysicsEngine.h"
#include "physics/PhysicsEngineTile.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"

ObjectPool<CollisionData> CollisionData::Pool([] { return std::make_unique<CollisionData>(); }, 10, &Cleanup);

bool CollisionData::IsTriggerCollision() const {
    return (MyPixelCollider && MyPixelCollider->IsTrigger) || (OtherPixelCollider && OtherPixelCollider->IsTrigger);
}

Vector2 CollisionData::PostCollisionUnitCenter() const {
    return MyRigidbody->UnitCenter() + PhysicsEngine::PixelToUnit(NewPixelsToMove);
}

void CollisionData::SetAll(const LinearCastResult& result) {
    // Assigns the CastResult part alone: contact, normal and the two colliders.
    static_cast<CastResult&>(*this) = result;
    TimeUsed = result.TimeUsed;
    CollidedX = result.CollidedX;
    CollidedY = result.CollidedY;
    NewPixelsToMove = result.NewPixelsToMove;
    Overlap = result.Overlap;
}

void CollisionData::SetTile(const PhysicsEngineTile& tile) {
    collisionType = CollisionType::TileMap;
    TileLayerName = tile.LayerName;
    TilePosition = tile.Position();
}

// What isn't turned round after the copy stays equal, such as TimeUsed and the contact point. A
// free way of (3, -1) becomes (-3, 1). The inverse of a tile contact has a null MyRigidbody, so
// PostCollisionUnitCenter can't be asked of it.
std::unique_ptr<CollisionData> CollisionData::GetInverse() const {
    std::unique_ptr<CollisionData> inverse = Pool.Allocate();
    *inverse = *this;
    inverse->Normal = -Normal;
    inverse->NewPixelsToMove = -NewPixelsToMove;
    std::swap(inverse->MyPixelCollider, inverse->OtherPixelCollider);
    std::swap(inverse->MyRigidbody, inverse->OtherRigidbody);
    inverse->IsInverse = true;
    return inverse;
}
