/*
 * Lists the turret's five public fields with its base class; m_active stays out of the list.
 */
#include "world/CartTurretController.h"

#include "engine/scene/Transform.h"

CLASS(CartTurretController, OrvikBehaviour, AwakeTimer, TimeBetweenShots, ReacquisitonTimer, TrackingPercentage,
      BarrelTransform);
