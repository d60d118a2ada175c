/*
 * Builds a floor cell from its colliders and gives out the first one as primary, unless there is
 * none or it is on the EnemyBlocker layer.
 */
#include "physics/PhysicsEngineTile.h"

#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"

CLASS(PhysicsEngineTile, Object);

PhysicsEngineTile::PhysicsEngineTile(std::vector<Ref<PixelCollider>> pixelColliders, int x, int y,
                                     std::string layerName)
    : X(x), Y(y), LayerName(std::move(layerName)), PixelColliders(std::move(pixelColliders)) {}

// Tops of walls, which only enemies run into, have none.
PixelCollider* PhysicsEngineTile::PrimaryPixelCollider() const {
    // Only the first collider's layer counts. Callers must expect null.
    if (PixelColliders.empty() || PixelColliders[0]->CollisionLayer == CollisionLayer::EnemyBlocker) return nullptr;
    return PixelColliders[0];
}
