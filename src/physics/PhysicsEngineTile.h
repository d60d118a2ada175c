/*
 * Holds one floor cell with its grid position, layer name and colliders, and accepts any body, so
 * that its colliders' layers are left to decide about contacts.
 */
#pragma once
#include "core/IntVector2.h"
#include "physics/ICollidableObject.h"

// A cell of the floor that bodies run into.
class PhysicsEngineTile final : public Object, public ICollidableObject {
public:
    PhysicsEngineTile(std::vector<Ref<PixelCollider>> pixelColliders, int x, int y, std::string layerName);

    int X = 0, Y = 0;
    std::string LayerName;
    // May be empty. The order matters, as index 0 is the primary collider.
    std::vector<Ref<PixelCollider>> PixelColliders;

    IntVector2 Position() const { return {X, Y}; }
    PixelCollider* PrimaryPixelCollider() const override;
    bool CanCollideWith(SpeculativeRigidbody*) const override { return true; }
    const std::vector<Ref<PixelCollider>>& GetPixelColliders() const override { return PixelColliders; }
};
