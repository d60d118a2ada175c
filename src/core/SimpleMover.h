#pragma once
#include "engine/Core.h"

// Moves its object with a constant acceleration.
class SimpleMover : public Component {
public:
    Vector3 velocity;
    Vector3 acceleration;

    void EachFrame() override;
    void OnDespawned() override;
};
