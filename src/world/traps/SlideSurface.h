#pragma once
#include "engine/Core.h"

class FlippableCover;
class PixelCollider;
class PlayerController;
class SpeculativeRigidbody;
class SurfaceDecorator;

// Lets players who jump slide over it: a standing table, whose clutter they knock off.
class SlideSurface : public Component {
public:
    bool IsAccessible(const PlayerController* collidingPlayer) const;

    void WhenCreated() override;

private:
    void OnPreRigidbodyCollision(SpeculativeRigidbody* myBody, PixelCollider* myCollider,
                                 SpeculativeRigidbody* otherBody, PixelCollider* otherCollider);

    Ref<FlippableCover> m_table;
    Ref<SurfaceDecorator> m_surface;
};
