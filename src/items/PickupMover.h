#pragma once
#include "core/OrvikBehaviour.h"

// Lets a pickup come to the nearest player.
class PickupMover : public OrvikBehaviour {
public:
    float pathInterval = 0.25f;
    float acceleration = 2.5f;
    float maxSpeed = 15;
    float minRadius = 0;  // from where it starts
    bool moveIfRoomUnclear = false;
    bool stopPathingOnContact = false;
};
