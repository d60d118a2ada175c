#pragma once
#include "engine/Core.h"

class PixelCollider;
class SpeculativeRigidbody;

// What a body can run into: another body, or a tile of the floor.
class ICollidableObject {
public:
    virtual ~ICollidableObject() = default;
    // Null when it has none.
    virtual PixelCollider* PrimaryPixelCollider() const = 0;
    virtual bool CanCollideWith(SpeculativeRigidbody* rigidbody) const = 0;
    virtual const std::vector<Ref<PixelCollider>>& GetPixelColliders() const = 0;
};
