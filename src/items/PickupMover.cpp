/*
 * Declares the path, speed and radius settings of PickupMover.
 */
#include "items/PickupMover.h"

CLASS(PickupMover, OrvikBehaviour, pathInterval, acceleration, maxSpeed, minRadius, moveIfRoomUnclear,
      stopPathingOnContact);
