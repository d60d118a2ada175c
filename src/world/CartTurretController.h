#pragma once
#include "core/OrvikBehaviour.h"

// The gun on a mine cart. It wakes when a player comes, and sleeps when the room's enemies are gone.
class CartTurretController : public OrvikBehaviour {
public:
    float AwakeTimer = 3;  // until the first shot
    float TimeBetweenShots = 0.2f;
    float ReacquisitonTimer = 1;  // until it looks for a nearer player
    float TrackingPercentage = 0;
    Ref<Transform> BarrelTransform;

    bool Inactive() const { return !m_active; }

private:
    bool m_active = false;
};
